import { useQuery } from '@tanstack/react-query';
import type { FileEntry } from '#api/records/file.ts';
import { getUiLocale } from '#i18n/i18n.ts';
import { listEntries } from '#ui/page/folders/folders.ts';
import type { CoworkFileTarget } from '../page/open-session.ts';
import { noted } from '../page/report.ts';

/** Nobody reads through more in a menu. */
const mostPages = 10;

export interface FolderEntry extends CoworkFileTarget {
  /** Milliseconds since the epoch; absent for folders. */
  modifiedAt?: number;
}

/** What is in a folder of the user's cloud: the files that changed last, then the folders by name. */
export function useDirectoryFiles(path: string) {
  return useQuery({
    queryKey: ['cowork-folder-entries', path],
    async queryFn() {
      const entries = await noted(
        listEntries(path, { mostPages }),
        'Failed to list directory files',
      );
      const { compare } = new Intl.Collator(getUiLocale(), { numeric: true });
      return entries
        .flatMap((entry) => toEntry(path, entry) ?? [])
        .sort(
          (a, b) =>
            Number(a.isDirectory) - Number(b.isDirectory) ||
            (b.modifiedAt ?? 0) - (a.modifiedAt ?? 0) ||
            compare(a.fileName, b.fileName),
        );
    },
    staleTime: 0,
    retry: false,
  });
}

function toEntry(parent: string, entry: FileEntry): FolderEntry | undefined {
  const { '.tag': tag, name = '', path_display, server_modified } = entry;
  if (tag === 'deleted') return undefined;
  const modifiedAt = Date.parse(server_modified ?? '');
  return {
    fileName: name,
    filePath: path_display ?? `${parent}/${name}`,
    isDirectory: tag === 'folder',
    ...(modifiedAt && { modifiedAt }),
  };
}
