/*
 * Merges two sources: files that the index gives as the latest of the last 90 days, and those that
 * recently-used.xbel says were opened in that time. Both meet in a map by full path, so a file in
 * both appears once, with the later of its times. Without a readable list, only what the index
 * gives remains.
 */
import { readFile } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { dataFolders } from '#runtime/linux/standard-folders.ts';
import type { LocalFileEntry } from '../contract.ts';
import { isWithin } from '../search-folders.ts';
import type { FileIndexReader } from './file-index/file-index-reader.ts';

const daysBack = 90;
const fileLimit = 300;

/**
 * What was used last in these folders, the newest first. A changed file has been used; when others
 * were opened stands in the list that the desktop's programs share.
 */
export async function findRecentFiles(
  index: Pick<FileIndexReader, 'latest' | 'find'>,
  folders: readonly string[],
  environment: NodeJS.ProcessEnv = process.env,
): Promise<LocalFileEntry[]> {
  const since = new Date(Date.now() - daysBack * 86_400_000);
  const files = new Map(
    index.latest(folders, { since, limit: fileLimit }).map((file) => [pathOf(file), file]),
  );
  for (const [path, opened] of await readOpenedFiles(environment)) {
    if (opened < since.getTime() || !folders.some((folder) => isWithin(folder, path))) continue;
    // A file opened lately but changed long ago isn't among the latest, so it is looked up by
    // itself; what the index doesn't know is left out.
    const file = files.get(path) ?? index.find(dirname(path), basename(path));
    if (file) files.set(path, { ...file, lastUsed: Math.max(file.lastUsed, opened) });
  }
  // An opening can move a file up, and both sources together can exceed the limit, so the order
  // and the cut come last.
  return [...files.values()].sort((a, b) => b.lastUsed - a.lastUsed).slice(0, fileLimit);
}

const pathOf = ({ path, filename }: LocalFileEntry) => join(path, filename);

/** Milliseconds since the epoch by paths. */
async function readOpenedFiles(environment: NodeJS.ProcessEnv): Promise<Map<string, number>> {
  const [folder] = dataFolders(environment);
  const list = await readFile(join(folder, 'recently-used.xbel'), 'utf8').catch(() => '');
  const opened = new Map<string, number>();
  for (const [, attributes = ''] of list.matchAll(/<bookmark\s([^<>]*)>/g)) {
    const [, address = ''] = /\bhref="(file:\/\/[^"]*)"/.exec(attributes) ?? [];
    const [, visited = ''] = /\bvisited="([^"]*)"/.exec(attributes) ?? [];
    const time = Date.parse(visited);
    if (!address || Number.isNaN(time)) continue;
    try {
      // The ampersand is decoded last: &amp;apos; has to end as &apos;, not as an apostrophe.
      opened.set(fileURLToPath(address.replaceAll('&apos;', "'").replaceAll('&amp;', '&')), time);
    } catch {
      // On another machine.
    }
  }
  return opened;
}
