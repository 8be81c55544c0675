import type { Zoom } from '../controls/zoom.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import type { Anchor } from './list/page-places.ts';

/** Where somebody was in a document. */
interface Look {
  zoom: Zoom;
  page: number;
  /** What was at the upper edge of the screen, and at the left one, as a share of the widest page. */
  top: Anchor;
  left: number;
}

/** Of this window, until it closes: each look at a file has a viewer of its own. */
const looks = new Map<string, Partial<Look>>();

/** Who goes to another file and back goes on from there. */
export function lastLookAt({ serialized }: PreviewKey): Partial<Look> {
  return looks.get(serialized) ?? {};
}

export function keepLook(key: PreviewKey, parts: Partial<Look>): void {
  looks.set(key.serialized, { ...lastLookAt(key), ...parts });
}
