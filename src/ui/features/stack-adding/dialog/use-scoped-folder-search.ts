import { useQuery } from '@tanstack/react-query';
import { openFolder } from '#ui/page/folders/folders.ts';
import { type ContentItem, entryToItem, type FolderPlace } from '../content/content-item.ts';

export interface FolderContent {
  items: readonly ContentItem[];
  status: 'searching' | 'done' | 'failed';
}

const nothing: readonly ContentItem[] = [];

/** What is in a folder that the user looks into. */
export function useScopedFolderSearch(folder: FolderPlace | undefined): FolderContent {
  const { data, isError } = useQuery({
    queryKey: ['filesListFolder', folder?.sharedFolderUrl, folder?.fileId],
    queryFn: () => (folder ? loadFolder(folder) : nothing),
    enabled: folder !== undefined,
  });
  if (data) return { items: data, status: 'done' };
  return { items: nothing, status: isError ? 'failed' : 'searching' };
}

async function loadFolder(folder: FolderPlace): Promise<readonly ContentItem[]> {
  const { entries } = await openFolder(folder);
  return entries.flatMap((entry) => {
    const item = entryToItem(entry);
    // A file without an address can't be opened from a stack.
    return entry['.tag'] === 'file' && !entry.preview_url ? [] : { ...item, parentId: folder.id };
  });
}
