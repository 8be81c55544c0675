/*
 * Tells by the ending of a file's name what kind of file it is and which media type it has,
 * without looking at its content. A table grouped by kind is the source of both: when the module
 * loads, it is turned round into a map by ending, which serves lookups by name, while wanted kinds
 * are checked against the table itself. Folders have a kind outside of the table, since no ending
 * leads to it.
 */
import { fileExtension } from '#runtime/text/file-name.ts';

/** Media types by the endings of file names, for each kind that a search can be narrowed to. */
const mediaTypes: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  document: {
    doc: 'application/msword',
    docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    odt: 'application/vnd.oasis.opendocument.text',
    pages: 'application/vnd.apple.pages',
    rtf: 'application/rtf',
    scrivo: 'application/havlund.scrivo',
    epub: 'application/epub+zip',
    txt: 'text/plain',
    md: 'text/markdown',
    org: 'text/org',
    rst: 'text/x-rst',
    tex: 'text/x-tex',
    log: 'text/plain',
    html: 'text/html',
    htm: 'text/html',
    xml: 'application/xml',
    json: 'application/json',
    yaml: 'application/yaml',
    yml: 'application/yaml',
    css: 'text/css',
    c: 'text/x-csrc',
    h: 'text/x-chdr',
    cpp: 'text/x-c++src',
    go: 'text/x-go',
    java: 'text/x-java',
    js: 'text/javascript',
    kt: 'text/x-kotlin',
    php: 'application/x-php',
    pl: 'application/x-perl',
    py: 'text/x-python',
    rb: 'application/x-ruby',
    rs: 'text/rust',
    sh: 'application/x-shellscript',
    sql: 'application/sql',
    swift: 'text/x-swift',
    ts: 'text/x-typescript',
    tsx: 'text/x-typescript',
  },
  presentation: {
    ppt: 'application/vnd.ms-powerpoint',
    pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
    odp: 'application/vnd.oasis.opendocument.presentation',
    key: 'application/vnd.apple.keynote',
  },
  spreadsheet: {
    xls: 'application/vnd.ms-excel',
    xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    ods: 'application/vnd.oasis.opendocument.spreadsheet',
    numbers: 'application/vnd.apple.numbers',
    csv: 'text/csv',
    tsv: 'text/tab-separated-values',
  },
  pdf: { pdf: 'application/pdf' },
  video: {
    avi: 'video/x-msvideo',
    mkv: 'video/x-matroska',
    mov: 'video/quicktime',
    mp4: 'video/mp4',
    mpeg: 'video/mpeg',
    ogv: 'video/ogg',
    webm: 'video/webm',
  },
  image: {
    bmp: 'image/bmp',
    dng: 'image/x-adobe-dng',
    gif: 'image/gif',
    heic: 'image/heic',
    heif: 'image/heif',
    ico: 'image/x-icon',
    jpeg: 'image/jpeg',
    jpg: 'image/jpeg',
    png: 'image/png',
    psd: 'image/x-photoshop',
    svg: 'image/svg+xml',
    tif: 'image/tiff',
    tiff: 'image/tiff',
    webp: 'image/webp',
    xcf: 'image/x-xcf',
  },
  audio: {
    aac: 'audio/aac',
    flac: 'audio/flac',
    m4a: 'audio/mp4',
    mp3: 'audio/mpeg',
    oga: 'audio/ogg',
    ogg: 'audio/ogg',
    opus: 'audio/opus',
    wav: 'audio/wav',
  },
  email: { eml: 'message/rfc822', msg: 'application/vnd.ms-outlook' },
  event: { ics: 'text/calendar' },
  chat: { chat: 'text/x-chat' },
};

/** The kind of folders, which have no ending. */
export const folderKind = 'folder';

/**
 * What an ending says about a file. There is one object for each ending, shared by all files that
 * have it, so callers must not change it.
 */
interface FileKind {
  /**
   * A key of `mediaTypes`, so it is never `folderKind`: whoever describes a folder has to set that
   * kind without a lookup.
   */
  kind: string;
  mediaType: string;
}

/**
 * Turns the table round: `jpg` under `image` becomes the key `jpg` with the kind `image` and the
 * type `image/jpeg`. An ending may stand under one kind only, as a later entry would silently
 * replace the earlier one. New endings have to be in lower case and without a dot, or no lookup
 * finds them.
 */
const kindsByExtension: ReadonlyMap<string, FileKind> = new Map(
  Object.entries(mediaTypes).flatMap(([kind, types]) =>
    Object.entries(types).map(
      ([extension, mediaType]) => [extension, { kind, mediaType }] as const,
    ),
  ),
);

/** Undefined for files whose kind nobody searches for. */
export function fileKindOf(name: string): FileKind | undefined {
  // Case doesn't matter: `Photo.JPG` is looked up as `jpg`. A map has no inherited keys, so an
  // ending such as `constructor` finds nothing.
  return kindsByExtension.get(fileExtension(name).toLowerCase());
}

/** The wanted kinds that files here can have. */
export function knownKinds(kinds: readonly string[]): string[] {
  // Only the table's own keys count; `in` would also accept `toString`. Of `pdf` and `unknown`,
  // `pdf` is left. Of `unknown` alone nothing is left, which looks the same as if no kind had been
  // asked for.
  return kinds.filter((kind) => kind === folderKind || Object.hasOwn(mediaTypes, kind));
}
