import { PNG } from 'pngjs';
import type { SearchHitFilter } from '#api/records/search-hit.ts';
import { readPictureSize } from '../assistant/uploads/picture-size.ts';
import { CloudError } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import { drawPicture } from '../files/documents/draw-picture.ts';
import type { RequestContext } from '../request-context.ts';
import { contentTypeOf, type WorkspaceItem } from '../workspace/generate-items.ts';
import { contentsOf } from '../workspace/sample-files.ts';
import type { SearchOptions } from '../workspace/search-query.ts';
import { type Found, Workspace } from '../workspace/workspace.ts';

/** Along each side of the image. */
const fields = 4;

const largestUpload = 20 * 1024 * 1024;

/** A picture of a megabyte may hold more of them than this machine has memory for. */
const mostPixels = 50_000_000;

/** Searching with a picture instead of words. */
export const imageRoutes: RouteHandlers = {
  async nzqUploadQueryImage({ image_data }, { store, user }) {
    const image = Buffer.from(String(image_data), 'base64');
    if (image.length === 0) throw new CloudError('missing_field', 400, { field: 'image_data' });
    if (image.length > largestUpload) throw new CloudError('too_large');
    const id = crypto.randomUUID();
    const embedding = describeImage(await toPng(image));
    store.records('query-image', user.accountId).put(id, embedding);
    return { query_image_id: id, query_image_embedding: embedding };
  },
};

/** Pixels across. Only colours are compared. */
const seenWidth = 256;

/** Photos are JPEG files, which can't be compared as they are. What can't be drawn stays as it is. */
async function toPng(image: Uint8Array): Promise<Uint8Array> {
  const size = readPictureSize(image);
  if (!size || size.width * size.height > mostPixels) return image;
  const seen = await drawPicture(image, seenWidth).catch(() => undefined);
  return seen?.toBuffer('image/png') ?? image;
}

const ofImages: SearchHitFilter = { filter: { '.tag': 'file_type_filter', file_type: 'image' } };

/** Images of the workspace, the most similar first. */
export function findLikeImages(
  query: { query_image_id?: string; query_image_embedding?: unknown },
  { filters = [], apps }: Pick<SearchOptions, 'filters' | 'apps'>,
  { store, user }: RequestContext,
): Found[] {
  const workspace = new Workspace(store);
  const { query_image_id: id = '', query_image_embedding: given } = query;
  const uploaded = store.records<number[]>('query-image', user.accountId).get(id)?.value;
  const shown = workspace.find(id);
  const wanted = Array.isArray(given)
    ? given.map(Number)
    : (uploaded ?? (shown && descriptionOf(shown)));
  if (!wanted) throw new CloudError('unknown_query_image');
  return workspace
    .list({ filters: [...filters, ofImages], apps, limit: 1000 })
    .filter((item) => item.id !== id && contentTypeOf(item) === 'image')
    .map((item) => ({ item, score: likeness(wanted, descriptionOf(item)) }))
    .sort((one, other) => other.score - one.score);
}

const descriptions = new Map<string, number[]>();

function descriptionOf(item: WorkspaceItem): number[] {
  const description = descriptions.get(item.id) ?? describeImage(contentsOf(item));
  descriptions.set(item.id, description);
  return description;
}

/** The mean colours of its fields. What can't be drawn here is told by how often each byte occurs. */
function describeImage(bytes: Uint8Array): number[] {
  const sums = Array<number>(fields * fields * 3).fill(0);
  try {
    const size = readPictureSize(bytes);
    if (size && size.width * size.height > mostPixels) throw new Error('The picture is too large');
    const { width, height, data } = PNG.sync.read(Buffer.from(bytes));
    for (let y = 0; y < height; y += 2) {
      for (let x = 0; x < width; x += 2) {
        const row = Math.floor((y / height) * fields);
        const field = row * fields + Math.floor((x / width) * fields);
        for (const channel of [0, 1, 2]) {
          const at = field * 3 + channel;
          sums[at] = (sums[at] ?? 0) + (data[(y * width + x) * 4 + channel] ?? 0);
        }
      }
    }
  } catch {
    for (const byte of bytes) sums[byte % sums.length] = (sums[byte % sums.length] ?? 0) + 1;
  }
  const mean = sums.reduce((total, value) => total + value, 0) / sums.length;
  const centred = sums.map((value) => value - mean);
  const length = Math.hypot(...centred) || 1;
  return centred.map((value) => Math.round((value / length) * 10_000) / 10_000);
}

/** 1 for the same picture, 0 for nothing in common. */
function likeness(one: readonly number[], other: readonly number[]): number {
  const product = one.reduce((sum, value, at) => sum + value * (other[at] ?? 0), 0);
  return Math.max(0, Math.min(1, product));
}
