/**
 * Tells from the ending of a file's name which media type to send with it, and whether it is a
 * picture, a sound or a film. Names pass through extensionOf, which gives small letters, so a key
 * with a capital would never be found.
 */
const mediaTypes: Readonly<Record<string, string>> = {
  pdf: 'application/pdf',
  zip: 'application/zip',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  webp: 'image/webp',
  avif: 'image/avif',
  bmp: 'image/bmp',
  heic: 'image/heic',
  heif: 'image/heif',
  ico: 'image/x-icon',
  jfif: 'image/jpeg',
  tif: 'image/tiff',
  tiff: 'image/tiff',
  svg: 'image/svg+xml',
  wav: 'audio/wav',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  aac: 'audio/aac',
  flac: 'audio/flac',
  oga: 'audio/ogg',
  ogg: 'audio/ogg',
  opus: 'audio/ogg',
  mp4: 'video/mp4',
  m4v: 'video/mp4',
  mov: 'video/quicktime',
  mkv: 'video/x-matroska',
  ogv: 'video/ogg',
  m4s: 'video/mp4',
  webm: 'video/webm',
  m3u8: 'application/vnd.apple.mpegurl',
  vtt: 'text/vtt',
  csv: 'text/csv',
  tsv: 'text/tab-separated-values',
  htm: 'text/html',
  html: 'text/html',
  md: 'text/markdown',
  txt: 'text/plain',
  log: 'text/plain',
  css: 'text/css',
  js: 'text/javascript',
  ts: 'text/plain',
  json: 'application/json',
  glb: 'model/gltf-binary',
  obj: 'model/obj',
  ply: 'model/ply',
  stl: 'model/stl',
};

export function mediaTypeOf(name: string): string {
  // "Photo.JPG" gives image/jpeg. A name without a dot, or with an unlisted ending, becomes plain
  // bytes.
  return mediaTypes[extensionOf(name)] ?? 'application/octet-stream';
}

/** The ending of a name, in small letters and without the dot. */
export function extensionOf(name: string): string {
  // Without the test for a dot, lastIndexOf would give -1 and "README" would end in "readme".
  return name.includes('.') ? name.slice(name.lastIndexOf('.') + 1).toLowerCase() : '';
}
