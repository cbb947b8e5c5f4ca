/** What the learner wants to save would not fit into a sync. Nothing of it is stored. */
export class OverLimitError extends Error {
  constructor(
    readonly limit: 'text' | 'ownCards',
    /** A text's length in characters, or the bytes of all own cards. */
    readonly found: number,
    /** The text that is too long. */
    readonly text = '',
  ) {
    super(`Over the limit: ${limit}`);
  }
}
