/**
 * "badPath": it would lead out of the app's folder. "missing": no such file, here or on the server. "refused": the server
 * answered with another error. "unreachable": it did not answer to the end. "damaged": no archive. "storage": the device failed.
 */
export type FileErrorCode = 'badPath' | 'missing' | 'refused' | 'unreachable' | 'aborted' | 'damaged' | 'storage';

export class FileError extends Error {
  readonly code: FileErrorCode;
  constructor(code: FileErrorCode, cause?: unknown) {
    super(`File error: ${code}`, { cause });
    this.code = code;
  }

  static ofStatus = (httpStatus: number) => new FileError(httpStatus === 404 ? 'missing' : 'refused', `Status ${httpStatus}`);
}
