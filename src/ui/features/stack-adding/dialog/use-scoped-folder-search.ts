import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { smallPictureOf } from '#api/preview-pictures.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { openFolder } from '#ui/page/folders/folders.ts';
import { type ContentItem, entryToItem, type FolderPlace } from '../content/content-item.ts';

export interface FolderContent {
  items: readonly ContentItem[];
  status: 'searching' | 'done' | 'failed';
}

const nothing: readonly ContentItem[] = [];
const noPictures: ReadonlyMap<string, string> = new Map();

/** Pixels, on the finest screens. */
const pictureWidth = 64;
/** Files that the cloud is asked about at once. */
const lot = 50;

/** What is in a folder that the user looks into. Pictures of its files follow. */
export function useScopedFolderSearch(folder: FolderPlace | undefined): FolderContent {
  const { data, isError } = useQuery({
    queryKey: ['filesListFolder', folder?.sharedFolderUrl, folder?.fileId],
    queryFn: () => (folder ? loadFolder(folder) : nothing),
    enabled: folder !== undefined,
  });
  const { data: pictures = noPictures } = useQuery({
    queryKey: ['folderPictures', folder?.sharedFolderUrl, folder?.fileId],
    queryFn: () => loadPictures(data ?? nothing),
    enabled: data !== undefined,
  });
  const items = useMemo(
    () => data?.map((item) => ({ ...item, picture: pictures.get(item.id) })),
    [data, pictures],
  );
  if (items) return { items, status: 'done' };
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

/** By the ids of the files. Never fails: a file has its sign at least. */
async function loadPictures(items: readonly ContentItem[]): Promise<ReadonlyMap<string, string>> {
  const ids = items.filter(({ url }) => url).map(({ id }) => id);
  const pictures = new Map<string, string>();
  try {
    for (let start = 0; start < ids.length; start += lot) {
      const asked = ids.slice(start, start + lot);
      const { results = [] } = await getp('hvk-api').callApiV2('previewsGetPreviewDataBatch', {
        files: asked.map((file_id) => ({ file_id })),
      });
      // The answers stand in the order of the questions.
      for (const [place, id] of asked.entries()) {
        const picture = smallPictureOf(results[place]?.preview?.content, pictureWidth);
        if (picture) pictures.set(id, picture);
      }
    }
  } catch (error) {
    reportLogOnlyError(ensureErrorObject(error), 'Failed to load pictures of a folder');
  }
  return pictures;
}
