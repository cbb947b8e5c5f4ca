const messages = {
  otherTab: 'Another tab has this database',
  notKept: 'The browser could not store the change',
};

/**
 * "otherTab": nothing that is written here lasts; opening with `takeOver` changes that.
 * "notKept": the change stands in the open database only, and is stored with the next one that succeeds.
 */
export class DatabaseError extends Error {
  readonly code: keyof typeof messages;

  constructor(code: keyof typeof messages, options?: ErrorOptions) {
    super(messages[code], options);
    this.code = code;
  }
}
