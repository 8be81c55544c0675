import { CloudFiles } from '../files/cloud-files.ts';
import { chosenPictures } from '../files/recordings/film-picture.ts';
import type { RequestContext } from '../request-context.ts';
import { ServerKey } from '../server-key.ts';
import type { Store } from '../store/store.ts';
import type { WorkspaceItem } from './generate-items.ts';

/** Of an image that shows the item, if there is one. Signed, as pages draw it without a token. */
export function previewAddress(
  { id, mimeType, path }: WorkspaceItem,
  { origin, store }: Pick<RequestContext, 'origin' | 'store'>,
): string | undefined {
  if (!/^(image|video)\//.test(mimeType ?? '')) return undefined;
  const signature = new ServerKey(store).sign(signedText(id));
  const address = `${origin}/previews/${id}?signature=${signature}`;
  const film =
    mimeType?.startsWith('video/') && path ? new CloudFiles(store).find(path) : undefined;
  const time = film && chosenPictures(store).get(film.id)?.value;
  // Clients keep the picture of an address: another picture needs another one.
  return time === undefined ? address : `${address}&at=${time}`;
}

/** Whether `previewAddress` has given the address. */
export function isSignedPreview(id: string, address: URL, store: Store): boolean {
  const signature = address.searchParams.get('signature') ?? '';
  return new ServerKey(store).hasSigned(signedText(id), signature);
}

const signedText = (id: string) => `preview ${id}`;
