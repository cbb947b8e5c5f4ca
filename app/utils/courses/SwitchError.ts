/** "offline": what the course needs is not on the device. "download": its content did not come. */
export type SwitchErrorCode = 'offline' | 'download';

/** The reasons for a failed course switch that the learner can do something about. */
export class SwitchError extends Error {
  constructor(
    readonly code: SwitchErrorCode,
    cause?: unknown,
  ) {
    super(cause ? `${code}: ${cause}` : code, { cause });
  }

  static has = (error: unknown, code: SwitchErrorCode): boolean => error instanceof SwitchError && error.code === code;
}
