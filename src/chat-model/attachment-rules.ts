import { fileExtension } from '#runtime/text/file-name.ts';

export const attachmentLimits = {
  /** Files that are attached at a time. */
  files: 10,
  /** Size of one file. */
  bytes: 26_214_400,
  /** Images in one conversation, like the pages and characters of all its files. */
  images: 50,
  pages: 500,
  characters: 1_000_000,
} as const;

/** What the user may attach: more when the cloud reads the files, and videos by a switch of their own. */
export interface AttachmentSwitches {
  isServerExtractionOn?: boolean;
  areVideosOn?: boolean;
}

/** Media types by the ending of a file's name. */
const documentTypes: Readonly<Record<string, readonly string[]>> = {
  pdf: ['application/pdf'],
  doc: ['application/msword'],
  docx: ['application/vnd.openxmlformats-officedocument.wordprocessingml.document'],
  xls: ['application/vnd.ms-excel'],
  xlsx: ['application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
  csv: ['text/csv'],
  txt: ['text/plain'],
  md: ['text/markdown', 'text/x-markdown'],
};

const imageTypes: typeof documentTypes = {
  bmp: ['image/bmp', 'image/x-ms-bmp'],
  gif: ['image/gif'],
  jpg: ['image/jpeg'],
  png: ['image/png'],
  tiff: ['image/tiff'],
  webp: ['image/webp'],
};

const extractedTypes: typeof documentTypes = {
  ppt: ['application/vnd.ms-powerpoint'],
  pptx: ['application/vnd.openxmlformats-officedocument.presentationml.presentation'],
  rtf: ['application/rtf', 'text/rtf'],
  ...imageTypes,
};

const videoTypes: typeof documentTypes = {
  mp4: ['video/mp4'],
  mov: ['video/quicktime'],
  avi: ['video/x-msvideo', 'video/avi'],
  mkv: ['video/x-matroska', 'video/matroska'],
};

export const videoExtensions: readonly string[] = Object.keys(videoTypes);

/** Other endings of the same types. */
const sameEndings: Readonly<Record<string, string>> = { jpeg: 'jpg', tif: 'tiff', markdown: 'md' };

/** The media types that can be read without the cloud. */
export const READABLE_ATTACHMENT_TYPES: ReadonlySet<string> = new Set(
  Object.values(documentTypes).flat(),
);

/** For the file picker: endings with their dots, then media types. */
export function acceptedAttachmentTypes(switches: AttachmentSwitches = {}): string[] {
  const types = typesFor(switches);
  const others = Object.keys(sameEndings).filter((ending) => (sameEndings[ending] ?? '') in types);
  return [
    ...[...Object.keys(types), ...others].map((ending) => `.${ending}`),
    ...Object.values(types).flat(),
  ];
}

export type UploadErrorCode =
  | 'count'
  | 'size'
  | 'type'
  | 'duplicate'
  | 'image_upload_limit'
  | 'too_many_pages'
  | 'text_size_limit'
  | 'video_no_content'
  | 'chunk_load'
  | 'generic';

/** What the rules read of a file. */
export type PickedFile = Pick<File, 'name' | 'size' | 'type'> & Partial<Pick<File, 'lastModified'>>;

/** A file that is attached already. When it was last changed isn't known of all. */
interface KnownFile {
  fileName: string;
  fileSize?: number | undefined;
  /** Milliseconds since 1970. */
  lastModified?: number | undefined;
}

export interface UploadError<Picked extends PickedFile = File> {
  /** The first file, when there are too many. */
  file: Picked;
  error: UploadErrorCode;
}

export interface PendingUpload {
  id: string;
  file: File;
  /** 0 to 100. */
  progress: number;
  controller: AbortController;
}

export interface BatchOptions extends AttachmentSwitches {
  /** Files that the conversation has already. */
  existing?: readonly KnownFile[];
  /** Images that it has or is getting. */
  imageCount?: number;
}

/**
 * Sorts out what can't be attached, before anything is read. Too many files at a time are refused
 * together; every other fault costs only its own file.
 */
export function checkAttachmentBatch<Picked extends PickedFile>(
  files: readonly Picked[],
  { existing = [], imageCount = 0, ...switches }: BatchOptions = {},
): { accepted: Picked[]; errors: UploadError<Picked>[] } {
  const [first] = files;
  if (first && files.length > attachmentLimits.files) {
    return { accepted: [], errors: [{ file: first, error: 'count' }] };
  }
  const accepted: Picked[] = [];
  const errors: UploadError<Picked>[] = [];
  const known = [...existing];
  let images = imageCount;
  for (const file of files) {
    const isNewImage = isImageFile(file);
    let error: UploadErrorCode | undefined;
    if (!isReadable(file, switches)) error = 'type';
    else if (file.size > attachmentLimits.bytes) error = 'size';
    else if (known.some((one) => isSameFile(one, file))) error = 'duplicate';
    else if (isNewImage && images >= attachmentLimits.images) error = 'image_upload_limit';
    if (error) {
      errors.push({ file, error });
      continue;
    }
    known.push({ fileName: file.name, fileSize: file.size, lastModified: file.lastModified });
    if (isNewImage) images += 1;
    accepted.push(file);
  }
  return { accepted, errors };
}

export function countPendingImageUploads(uploads: readonly { file: PickedFile }[]): number {
  return uploads.filter(({ file }) => isImageFile(file)).length;
}

/**
 * The kind of a document for product analytics, by the id that its app or the search has for its type,
 * such as "google_sheet". "other" when it belongs to none.
 */
export function fileTypeCategoryOf(fileTypeId: string | undefined): string {
  const id = fileTypeId?.toLowerCase() ?? '';
  return categories.find(([, pattern]) => pattern.test(id))?.[0] ?? 'other';
}

const categories: readonly (readonly [string, RegExp])[] = [
  ['pdf', /pdf/],
  ['spreadsheet', /sheet|excel|xls|csv/],
  ['presentation', /presentation|slide|powerpoint|ppt|keynote/],
  ['image', /image|photo|picture|png|jpe?g|gif|webp|tiff?|bmp/],
  ['video', /video|movie|mp4|mov|avi|mkv/],
  ['audio', /audio|mp3|wav/],
  ['email', /e?mail/],
  ['messages', /chat|message|thread|channel/],
  ['event', /event|meeting/],
  ['folder', /folder/],
  ['stack', /stack/],
  ['document', /doc|word|text|page|paper|txt|rtf|markdown/],
];

function typesFor({ isServerExtractionOn, areVideosOn }: AttachmentSwitches): typeof documentTypes {
  if (!isServerExtractionOn) return documentTypes;
  return { ...documentTypes, ...extractedTypes, ...(areVideosOn && videoTypes) };
}

/** By its ending: systems without an office suite name no media type for most of these files. */
function isReadable({ name, type }: PickedFile, switches: AttachmentSwitches): boolean {
  const types = typesFor(switches);
  const ending = endingOf(name);
  return ending ? Object.hasOwn(types, ending) : Object.values(types).flat().includes(type);
}

function isImageFile({ name, type }: PickedFile): boolean {
  return type.startsWith('image/') || Object.hasOwn(imageTypes, endingOf(name));
}

function endingOf(name: string): string {
  const ending = fileExtension(name).toLowerCase();
  return Object.hasOwn(sameEndings, ending) ? (sameEndings[ending] ?? '') : ending;
}

/** A corrected digit changes neither the name nor the size. */
function isSameFile({ fileName, fileSize, lastModified }: KnownFile, file: PickedFile): boolean {
  const isChanged =
    lastModified !== undefined &&
    file.lastModified !== undefined &&
    lastModified !== file.lastModified;
  return fileName === file.name && fileSize === file.size && !isChanged;
}
