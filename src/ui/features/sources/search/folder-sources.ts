/*
 * Turns a shared folder into a list of sources to choose from. `toExploredFolder` decides by the
 * address whether a source is such a folder, `useFolderSources` loads its entries through a query
 * cached by that address, and `toSource` maps each entry or drops it.
 */
import { useQuery } from '@tanstack/react-query';
import type { FileEntry } from '#api/records/file.ts';
import { type ChatSource, getChatSourceUrl } from '#chat-model/chat-source.ts';
import { isHavlundFolderLink } from '#stack-model/link-titles.ts';
import { openFolder } from '#ui/page/folders/folders.ts';
import { nameOfSource } from '../rows/shown-source.ts';

/** A shared folder that the user looks into. */
export interface ExploredFolder {
  url: string;
  name: string;
}

/** Undefined for sources that are no folder. */
export function toExploredFolder(source: ChatSource): ExploredFolder | undefined {
  const url = getChatSourceUrl(source);
  return isHavlundFolderLink(url) ? { url, name: nameOfSource(source) } : undefined;
}

export interface FolderSources {
  name: string;
  sources: readonly ChatSource[];
  status: 'loading' | 'done' | 'failed';
}

/** What lies in the folder and can be added as a source. */
export function useFolderSources(folder: ExploredFolder | undefined): FolderSources {
  const { data, isError } = useQuery({
    queryKey: ['folder-sources', folder?.url],
    async queryFn() {
      const { name, entries } = await openFolder({ sharedFolderUrl: folder?.url });
      return { name, sources: entries.flatMap(toSource) };
    },
    enabled: folder !== undefined,
    staleTime: 60_000,
    retry: false,
  });
  // The name known from the source stands in until the folder has answered. Data is checked before
  // the error, so a failed refetch keeps what was loaded earlier. Without a folder the query is
  // off and the status stays 'loading'.
  return {
    name: data?.name ?? folder?.name ?? '',
    sources: data?.sources ?? [],
    status: data ? 'done' : isError ? 'failed' : 'loading',
  };
}

/**
 * Gives one source or none, so that `flatMap` drops the unfit entries.
 */
function toSource({ '.tag': tag, id, name, preview_url, size }: FileEntry): ChatSource[] {
  if (!id || !name || tag === 'deleted') return [];
  if (tag === 'folder') return [{ type: 'kqz_folder', fileId: id, name }];
  return [
    {
      type: 'kqz_file',
      fileId: id,
      name,
      ...(preview_url && { url: preview_url }),
      ...(size !== undefined && { fileSize: size }),
    },
  ];
}
