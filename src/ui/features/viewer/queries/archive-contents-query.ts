import { isRecord } from '#mesh/is-record.ts';
import { contentFetcher } from './content-fetcher.ts';
import { dataOf } from './fetch-outcome.ts';
import { createPreviewContentQuery } from './preview-content-query.ts';

export interface ArchiveContents {
  /** By path, with a slash before each name. The archive itself is "". */
  entries: ReadonlyMap<string, ArchiveEntry>;
  isPasswordProtected: boolean;
}

export type ArchiveEntry =
  | { isDir: true; name: string /** Names, not paths. */; children: readonly string[] }
  | { isDir: false; name: string /** Bytes. */; size: number };

/** What is in an archive. */
export const archiveContentsQuery = createPreviewContentQuery<ArchiveContents>({
  name: 'archive_contents',
  async read({ previewMetadata: { content, preview_url } }) {
    if (content?.['.tag'] !== 'archive' || !preview_url) {
      throw new Error('Invalid preview metadata provided for archive preview');
    }
    const root = dataOf(await contentFetcher.fetchArchiveTopLevelData(preview_url));
    return { entries: flattenArchiveTree(root), isPasswordProtected: root.isEncrypted === true };
  },
});

/** All entries of a tree as the cloud sends it, by their paths. */
export function flattenArchiveTree(root: unknown): Map<string, ArchiveEntry> {
  const entries = new Map<string, ArchiveEntry>();
  // Archives may be nested deeper than calls can be.
  const open = [{ node: root, parent: undefined as string | undefined }];
  for (let next = open.pop(); next; next = open.pop()) {
    const { node, parent } = next;
    if (!isRecord(node)) continue;
    const name = parent === undefined ? '' : String(node.name ?? '');
    const path = parent === undefined ? '' : `${parent}/${name}`;
    if (node.isDir !== true) {
      entries.set(path, { isDir: false, name, size: Number(node.size) || 0 });
      continue;
    }
    const children = Array.isArray(node.children) ? node.children.filter(isRecord) : [];
    entries.set(path, { isDir: true, name, children: children.map((child) => String(child.name)) });
    // The first one is taken next, so that later ones replace earlier ones.
    for (const child of children.toReversed()) open.push({ node: child, parent: path });
  }
  return entries;
}

/** Entries of a folder in the archive's order. */
export function listArchiveEntries(
  entries: ArchiveContents['entries'],
  folder: string,
): { path: string; entry: ArchiveEntry }[] {
  const parent = entries.get(folder);
  if (!parent?.isDir) return [];
  return parent.children.flatMap((name) => {
    const path = `${folder}/${name}`;
    const entry = entries.get(path);
    return entry ? [{ path, entry }] : [];
  });
}
