import { isUtf8 } from 'node:buffer';
import { decodeText } from '#runtime/text/decode-text.ts';
import { CloudFiles, type StoredEntry } from '../files/cloud-files.ts';
import type { Store } from '../store/store.ts';

export function isText({ name }: StoredEntry): boolean {
  return /\.(?:csv|md|txt)$/i.test(name);
}

/** Also those in its folders. */
export function filesIn(folder: string, files: CloudFiles): StoredEntry[] {
  return (files.list(folder) ?? []).flatMap((entry) =>
    entry['.tag'] === 'folder' ? filesIn(entry.path_display, files) : entry,
  );
}

/** Undefined when there is no such file, or no text in it. */
export function readText(path: string, store: Store): string | undefined {
  const files = new CloudFiles(store);
  const entry = files.find(path);
  if (entry?.['.tag'] !== 'file' || !isText(entry)) return undefined;
  const bytes = files.read(entry);
  return isUtf8(bytes) ? Buffer.from(bytes).toString() : decodeText(bytes);
}

/** Texts in old encodings can be read, but not written as they were. */
export function isRewritable(entry: StoredEntry, store: Store): boolean {
  return isText(entry) && isUtf8(new CloudFiles(store).read(entry));
}

/** A line for each entry: size in bytes, day of the last change and name. */
export function listLines(folder: string, store: Store): string {
  const entries = new CloudFiles(store).list(folder) ?? [];
  const lines = entries.map(({ '.tag': kind, name, size = 0, server_modified = '' }) =>
    kind === 'folder'
      ? `${'-'.padStart(9)}  ${' '.repeat(10)}  ${name}/\n`
      : `${String(size).padStart(9)}  ${server_modified.slice(0, 10)}  ${name}\n`,
  );
  return lines.join('') || 'total 0\n';
}
