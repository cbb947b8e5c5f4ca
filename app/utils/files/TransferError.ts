/*
 * Gives whatever goes wrong in a transfer one error type with a numeric code, and keeps the
 * original error as its cause.
 */
import { FileError, type FileErrorCode } from '../../platform/files/FileError';

export const TRANSFER_ERROR = { FILE: 1, SERVER: 2, CONNECTION: 3, ABORTED: 4, STORAGE: 5 } as const;

type Code = (typeof TRANSFER_ERROR)[keyof typeof TRANSFER_ERROR];

const codes: Partial<Record<FileErrorCode, Code>> = {
  missing: TRANSFER_ERROR.FILE,
  refused: TRANSFER_ERROR.SERVER,
  unreachable: TRANSFER_ERROR.CONNECTION,
  aborted: TRANSFER_ERROR.ABORTED,
};

/** Why a file did not come from a server to the device. */
export class TransferError extends Error {
  constructor(
    readonly code: Code,
    cause?: unknown,
  ) {
    super(`Transfer error ${code}: ${cause}`, { cause });
  }

  /**
   * A `TransferError` passes unchanged, so a code chosen earlier survives. Codes missing from the
   * table and foreign errors become `STORAGE`; a code of 0 would too, because of the `||`.
   */
  static of(error: unknown): TransferError {
    if (error instanceof TransferError) return error;
    return new TransferError((error instanceof FileError && codes[error.code]) || TRANSFER_ERROR.STORAGE, error);
  }
}
