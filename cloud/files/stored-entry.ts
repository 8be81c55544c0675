/*
 * Turns rows of the store into entries for files and folders, and keeps the rules for paths on
 * which these rest: the name follows the last slash, and paths are compared in lower case. It also
 * makes the errors for paths that lead nowhere or are taken.
 */
import type { FileRecord } from '#api/records/file.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';

export interface StoredEntry extends FileRecord {
  '.tag': 'file' | 'folder';
  id: string;
  name: string;
  path_display: string;
  path_lower: string;
  /** The state of a file. Folders have none. */
  rev?: string;
}

/** Reads a row of `CloudFiles`. */
export function toEntry(row: Record<string, unknown>): StoredEntry {
  const path = String(row.path);
  const place = {
    id: String(row.id),
    name: nameOf(path),
    path_display: path,
    path_lower: keyOf(path),
  };
  if (row.kind === 'folder') {
    return {
      '.tag': 'folder',
      ...place,
      ...(Number(row.is_shared) > 0 && { sharing_info: { shared_folder_id: place.id } }),
    };
  }
  // BigInt keeps large revisions exact; 255 becomes "ff". Both dates come from the one time in the
  // row.
  return {
    '.tag': 'file',
    ...place,
    rev: BigInt(String(row.revision)).toString(16),
    size: Number(row.size),
    server_modified: String(row.modified),
    client_modified: String(row.modified),
    sharing_info: { last_modifier: { display_name: String(row.author) } },
  };
}

export function nameOf(path: string): string {
  return path.slice(path.lastIndexOf('/') + 1);
}

/** Empty for what lies at the top. */
export function folderOf(path: string): string {
  return path.slice(0, path.lastIndexOf('/'));
}

/** Case makes no difference. */
export function keyOf(path: string): string {
  return path.toLowerCase();
}

/** The folder itself counts, too. */
export function isWithin(folder: string, path: string): boolean {
  // The slash at both ends keeps "/Plans 2" out of "/Plans". An empty folder or "/" contains every
  // path that begins with a slash.
  return `${keyOf(path)}/`.startsWith(`${keyOf(folder).replace(/\/+$/, '')}/`);
}

export function checkPath(path: string): void {
  // This refuses "", "/", "/a/" and "/a//b".
  const isGood = typeof path === 'string' && /^(\/[^/]+)+$/.test(path);
  checkArgument(isGood, 'A path is made of names, each with "/" before it');
}

export function fileNotFound(): CloudError {
  return new CloudError('path', 409, { path: { '.tag': 'not_found' } });
}

export function conflict(kind: 'file' | 'folder'): CloudError {
  const reason = { '.tag': 'conflict', conflict: { '.tag': kind } };
  return new CloudError('path', 409, { path: reason, reason });
}
