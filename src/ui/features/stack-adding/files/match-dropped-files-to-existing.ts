import PQueue from 'p-queue';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { type ContentItem, folderExploreTarget } from '../content/content-item.ts';
import { toWebLink } from '../links/web-link.ts';
import type { DroppedFiles, LocalFile } from './dropped-files.ts';

/** Something local of which the user's cloud storage seems to have copies. */
export interface FoundCopies {
  name: string;
  isFolder: boolean;
  /** What the answer is for: the file itself, or all files of the folder. */
  files: readonly LocalFile[];
  copies: readonly ContentItem[];
}

export interface CopySearch {
  /** The files of which no copy was found. */
  fresh: LocalFile[];
  found: FoundCopies[];
}

/** Searches at a time. */
const concurrency = 8;
/** More copies are no help. */
const mostCopies = 10;

/**
 * Looks for dropped things among what the user has already, by their names. Of a folder that is known as
 * a whole, the files aren't looked for. Never fails: what can't be looked for is new.
 */
export async function matchDroppedFilesToExisting(
  { folders, files }: DroppedFiles,
  signal: AbortSignal,
): Promise<CopySearch> {
  const queue = new PQueue({ concurrency });
  const errors: Error[] = [];
  const search = async (name: string, isFolder: boolean): Promise<ContentItem[]> => {
    if (!name.trim() || signal.aborted) return [];
    try {
      return (await queue.add(() => searchByName(name, isFolder), { signal })) ?? [];
    } catch (error) {
      if (!signal.aborted) errors.push(ensureErrorObject(error));
      return [];
    }
  };
  const searchFile = async (local: LocalFile): Promise<FoundCopies> => {
    const { name } = local.file;
    return { name, isFolder: false, files: [local], copies: await search(name, false) };
  };

  const found = await Promise.all([
    ...folders.map(async (folder) => {
      const copies = await search(folder.name, true);
      return copies.length > 0
        ? [{ ...folder, isFolder: true, copies }]
        : Promise.all(folder.files.map(searchFile));
    }),
    Promise.all(files.map(searchFile)),
  ]);
  const [firstError] = errors;
  if (firstError) {
    reportLogOnlyError(firstError, 'NZQ search failed. Reporting first rejection.');
  }
  const all = found.flat();
  return {
    fresh: all.flatMap((one) => (one.copies.length > 0 ? [] : one.files)),
    found: all.filter(({ copies }) => copies.length > 0),
  };
}

async function searchByName(name: string, isFolder: boolean): Promise<ContentItem[]> {
  const { results } = await getp('hvk-api').fetchSearchResults(name);
  const wanted = name.toLowerCase();
  return results
    .map((result): ContentItem => {
      const { uuid: id, title, url } = result;
      return { id, title, url: url ?? undefined, origin: { type: 'result', result } };
    })
    .filter(
      (item) =>
        item.title.toLowerCase() === wanted &&
        toWebLink(item.url ?? '') !== undefined &&
        isFolder === (folderExploreTarget(item) !== undefined),
    )
    .slice(0, mostCopies);
}
