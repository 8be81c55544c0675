import { CloudFiles } from '../files/cloud-files.ts';
import { chosenPictures } from '../files/recordings/film-picture.ts';
import type { RequestContext } from '../request-context.ts';
import type { WorkspaceItem } from './generate-items.ts';

/** Of an image that shows the item, if there is one. */
export function previewAddress(
  { id, mimeType, path }: WorkspaceItem,
  { origin, store }: Pick<RequestContext, 'origin' | 'store'>,
): string | undefined {
  const address = `${origin}/previews/${id}`;
  if (mimeType?.startsWith('image/')) return address;
  if (!mimeType?.startsWith('video/')) return undefined;
  const film = path === undefined ? undefined : new CloudFiles(store).find(path);
  const time = film && chosenPictures(store).get(film.id)?.value;
  // Clients keep the picture of an address: another picture needs another one.
  return time === undefined ? address : `${address}?at=${time}`;
}
