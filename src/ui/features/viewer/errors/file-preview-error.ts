/** What went wrong. The texts stand in logs, and hosts compare some of them. */
export const PreviewErrorType = {
  CalveroDataFetchFailure: 'calvero_data_fetch_failure',
  FileDamaged: 'file_damaged',
  FileEncrypted: 'file_encrypted',
  FileNotProvided: 'file_not_provided',
  FileSwitched: 'file_switched',
  FileTooLarge: 'file_too_large',
  FileUploading: 'file_uploading',
  InvalidFileInfo: 'invalid_file_info',
  InvalidLoggingSession: 'invalid_logging_session',
  MalformedCalveroData: 'malformed_calvero_data',
  MalformedPreviewsDataApiResponse: 'malformed_previews_data_api_response',
  MissingContentMetadata: 'missing_content_metadata',
  NestedFiletypeNotSupported: 'nested_filetype_not_supported',
  NoExtension: 'no_extension',
  OfficeFilePasswordProtected: 'office_file_password_protected',
  PasswordProtected: 'password_protected',
  PasswordProtectedArchivesNotSupported: 'password_protected_archives_not_supported',
  PreviewsDataApiFailure: 'previews_data_api_failure',
  Unknown: 'unknown',
  UnsupportedPreviewType: 'unsupported_preview_type',
  UserOffline: 'user_offline',
} as const;

export type PreviewErrorType = (typeof PreviewErrorType)[keyof typeof PreviewErrorType];

/** What was being done. */
export const PreviewErrorCategory = {
  /** Getting the file's data. */
  Download: 'download',
  /** Drawing the file's data. */
  Render: 'render',
  /** Finding out whether it can be shown at all. */
  Support: 'support',
  Unknown: 'unknown',
} as const;

export type PreviewErrorCategory = (typeof PreviewErrorCategory)[keyof typeof PreviewErrorCategory];

/** Why a file isn't shown. The message is for developers. */
export class FilePreviewError extends Error {
  override readonly name = 'FilePreviewError';
  readonly type: PreviewErrorType;
  readonly lifecycle: PreviewErrorCategory;

  constructor(type: PreviewErrorType, lifecycle: PreviewErrorCategory, message?: string) {
    super(message);
    this.type = type;
    this.lifecycle = lifecycle;
  }
}
