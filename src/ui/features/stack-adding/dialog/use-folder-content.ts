/*
 * Turns the folder that the user looks into into rows, with a status for the view. The query runs
 * once a folder is given and is cached by the folder's link and file id; loadFolder makes the rows
 * from the folder's entries.
 */
import { useQuery } from '@tanstack/react-query';
import { type ContentItem, entryToItem, type FolderPlace } from '../content/content-item.ts';
import { findSharedFolder, listFolder } from '../links/folders.ts';

export interface FolderContent {
  items: readonly ContentItem[];
  status: 'searching' | 'done' | 'failed';
}

const nothing: readonly ContentItem[] = [];

/** What is in a folder that the user looks into. */
export function useFolderContent(folder: FolderPlace | undefined): FolderContent {
  const { data, isError } = useQuery({
    queryKey: ['filesListFolder', folder?.sharedFolderUrl, folder?.fileId],
    queryFn: () => (folder ? loadFolder(folder) : nothing),
    enabled: folder !== undefined,
  });
  // Rows that were loaded win over an error, so a failed reload leaves them in view.
  if (data) return { items: data, status: 'done' };
  return { items: nothing, status: isError ? 'failed' : 'searching' };
}

async function loadFolder(folder: FolderPlace): Promise<readonly ContentItem[]> {
  const { sharedFolderUrl, fileId } = folder;
  const shared = sharedFolderUrl && (await findSharedFolder(sharedFolderUrl));
  // A shared folder that was found goes first. Without one the file id is listed, and having
  // neither makes the query fail.
  const id = shared ? shared.id : fileId;
  if (!id) throw new Error('The link leads to no folder');
  const entries = await listFolder(id);
  return entries.flatMap((entry) => {
    const item = entryToItem(entry);
    // A file without an address can't be opened from a stack.
    return entry['.tag'] === 'file' && !entry.preview_url ? [] : { ...item, parentId: folder.id };
  });
}
