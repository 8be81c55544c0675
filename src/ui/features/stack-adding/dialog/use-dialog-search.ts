import { useCallback, useState } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import {
  addressToItem,
  type ContentItem,
  type FolderPlace,
  folderExploreTarget,
} from '../content/content-item.ts';
import { useContentSearch } from './use-content-search.ts';
import { useScopedFolderSearch } from './use-scoped-folder-search.ts';

const noFilters: readonly SearchFilter[] = [];

/** What the user looks for and what was found: everywhere, or in the folder that they look into. */
export function useDialogSearch() {
  const [text, setText] = useState('');
  const [filters, setFilters] = useState(noFilters);
  const [folders, setFolders] = useState<readonly FolderPlace[]>([]);
  const folder = folders.at(-1);
  /** Within a folder: what its entries are narrowed to. What was searched for stays. */
  const [nameText, setNameText] = useState('');
  const everywhere = useContentSearch(text, filters, !folder);
  const inFolder = useScopedFolderSearch(folder);
  const address = folder ? undefined : addressToItem(text);

  const listFound = (): readonly ContentItem[] | undefined => {
    if (folder) return inFolder.items.filter(({ title }) => hasText(title, nameText));
    if (!text.trim()) return undefined;
    const { results } = everywhere;
    return address ? [address, ...results.filter(({ url }) => url !== address.url)] : results;
  };

  return {
    text,
    filters,
    setFilters,
    folders,
    everywhere,
    /** A link that was typed. */
    address,
    /** What stands in the field. */
    typed: folder ? nameText : text,
    setTyped: folder ? setNameText : setText,
    /** Undefined while nothing is looked for. */
    found: listFound(),
    status: folder ? inFolder.status : everywhere.status,
    /** Goes to the last of these folders, or out of all. */
    goTo: useCallback((next: readonly FolderPlace[]) => {
      setNameText('');
      setFolders(next);
    }, []),
    /** Looks into an item, if it is a folder. */
    explore: useCallback((item: ContentItem) => {
      const place = folderExploreTarget(item);
      if (!place) return;
      setNameText('');
      setFolders((before) => [...before, place]);
    }, []),
    resetSearch: useCallback(() => {
      setText('');
      setFolders([]);
    }, []),
  };
}

function hasText(name: string, text: string): boolean {
  return name.toLowerCase().includes(text.trim().toLowerCase());
}
