const messages = {
  /** Nothing that is written here lasts; opening with `takeOver` changes that. */
  otherTab: 'Another tab has this database',
  /** The change stands in the open database only, and is stored as soon as the browser takes it. */
  notKept: 'The browser could not store the change',
  /** The change has not been made. */
  notWritten: 'The phone could not write to its file',
};

export type DatabaseErrorCode = keyof typeof messages;

/** The statement was sound, but the place where the database is stored has refused it. */
export class DatabaseError extends Error {
  readonly code: DatabaseErrorCode;

  constructor(code: DatabaseErrorCode, options?: ErrorOptions) {
    super(messages[code], options);
    this.code = code;
  }
}

export const isNotKept = (error: unknown): boolean => error instanceof DatabaseError && error.code === 'notKept';
