import type { WorkspaceItem } from './generate-items.ts';

/** Of an image that shows the item, if there is one. */
export function previewAddress(
  { id, mimeType }: WorkspaceItem,
  origin: string,
): string | undefined {
  return /^(image|video)\//.test(mimeType ?? '') ? `${origin}/previews/${id}` : undefined;
}
