import type { UnzipFileInfo } from 'fflate';
import { CloudError } from '../cloud-error.ts';
import { createNameReader } from './archive-names.ts';
import { unpack } from './unpack.ts';

/** What is in an archive, as clients get it. The root is called "/". */
export interface ArchiveNode {
  name: string;
  isDir: boolean;
  /** Bytes, of files. */
  size?: number;
  children?: ArchiveNode[];
  /** Told of the root alone: nothing in the archive can be read without a password. */
  isEncrypted?: boolean;
}

export function listArchive(archive: Uint8Array): ArchiveNode {
  const root: ArchiveNode = {
    name: '/',
    isDir: true,
    children: [],
    isEncrypted: isLocked(archive),
  };
  const folders = new Map([['', root]]);
  const openFolder = (path: string): ArchiveNode => {
    const present = folders.get(path);
    if (present) return present;
    const folder: ArchiveNode = { name: path.slice(path.lastIndexOf('/') + 1), isDir: true };
    folder.children = [];
    openFolder(path.slice(0, path.lastIndexOf('/'))).children?.push(folder);
    folders.set(path, folder);
    return folder;
  };
  for (const { name, originalSize } of filesIn(archive)) {
    const path = `/${name.replace(/^\/+/, '')}`;
    if (path.endsWith('/')) {
      openFolder(path.slice(0, -1));
      continue;
    }
    const cut = path.lastIndexOf('/');
    const file = { name: path.slice(cut + 1), isDir: false, size: originalSize };
    openFolder(path.slice(0, cut)).children?.push(file);
  }
  return root;
}

/** @param subpath with a slash before each name */
export function readFromArchive(archive: Uint8Array, subpath: string): Uint8Array<ArrayBuffer> {
  if (isLocked(archive)) throw new CloudError('not_found', 404);
  const readName = createNameReader(archive);
  const isWanted = ({ name }: UnzipFileInfo) =>
    `/${readName(name).replace(/^\/+/, '')}` === subpath;
  const [content] = Object.values(unpack(archive, isWanted));
  if (!content) throw new CloudError('not_found', 404);
  return content;
}

function filesIn(archive: Uint8Array): UnzipFileInfo[] {
  const files: UnzipFileInfo[] = [];
  const readName = createNameReader(archive);
  unpack(archive, (file) => {
    files.push({ ...file, name: readName(file.name) });
    return false;
  });
  return files;
}

/** The list at the end of the file has a sign for each entry that needs a password. */
function isLocked(archive: Uint8Array): boolean {
  const bytes = Buffer.from(archive.buffer, archive.byteOffset, archive.byteLength);
  const entry = bytes.indexOf('PK\x01\x02', bytes.length > 1e6 ? bytes.length - 1e6 : 0, 'latin1');
  return entry >= 0 && (bytes.readUInt16LE(entry + 8) & 1) === 1;
}
