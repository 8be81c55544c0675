/** Media types of each kind that a search can be narrowed to. Folders have none. */
export const contentTypeQueryMap: ReadonlyMap<string, readonly string[]> = new Map([
  [
    'document',
    [
      'application/msword',
      'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
      'text/plain',
      'application/rtf',
      'application/vnd.apple.pages',
      'application/havlund.scrivo',
    ],
  ],
  [
    'presentation',
    [
      'application/vnd.ms-powerpoint',
      'application/vnd.openxmlformats-officedocument.presentationml.presentation',
      'application/vnd.apple.keynote',
    ],
  ],
  [
    'spreadsheet',
    [
      'application/vnd.ms-excel',
      'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
      'text/csv',
      'application/vnd.oasis.opendocument.spreadsheet',
      'application/vnd.apple.numbers',
    ],
  ],
  ['pdf', ['application/pdf']],
  ['video', ['video/mp4', 'video/x-msvideo', 'video/x-matroska', 'video/quicktime']],
  [
    'image',
    [
      'image/jpeg',
      'image/png',
      'image/gif',
      'image/bmp',
      'image/svg+xml',
      'image/webp',
      'image/tiff',
      'image/x-icon',
      'image/heif',
      'image/heic',
      'image/jp2',
      'image/x-photoshop',
      'image/x-adobe-dng',
      'image/x-portable-pixmap',
      'image/x-exr',
    ],
  ],
  ['audio', ['audio/mpeg', 'audio/wav', 'audio/x-flac', 'audio/ogg']],
  ['email', ['message/rfc822']],
  ['event', ['text/calendar']],
  ['chat', ['text/x-chat']],
]);
