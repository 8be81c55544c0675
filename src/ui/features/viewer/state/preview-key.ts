import type { PreviewFileReference } from '#api/records/preview.ts';

/** Names what the viewer shows: a file, or one in an archive. */
export interface PreviewKey {
  type: 'File' | 'NestedArchiveFile';
  /** The same text for the same file. */
  serialized: string;
  /** How the cloud is asked about the file, or about the archive that holds it. */
  file: PreviewFileReference;
  /** The path in the archive, with a slash before each name. */
  subpath?: string;
}

export function createPreviewKey(file: PreviewFileReference, subpath?: string): PreviewKey {
  const name = 'url' in file ? `url:${file.url}` : `id:${file.file_id}`;
  if (subpath === undefined) return { type: 'File', serialized: name, file };
  return { type: 'NestedArchiveFile', serialized: `${name}#${subpath}`, file, subpath };
}

export function isArchiveEntryKey(
  key: PreviewKey | undefined,
): key is PreviewKey & { subpath: string } {
  return key?.subpath !== undefined;
}
