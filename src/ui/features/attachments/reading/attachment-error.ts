import type { UploadErrorCode } from '#chat-model/attachment-rules.ts';

/** A file that can't be attached, for a reason that the user can do something about. */
export class AttachmentError extends Error {
  readonly code: UploadErrorCode;

  constructor(code: UploadErrorCode, options?: ErrorOptions) {
    super(`A file can't be attached: ${code}`, options);
    this.name = 'AttachmentError';
    this.code = code;
  }
}
