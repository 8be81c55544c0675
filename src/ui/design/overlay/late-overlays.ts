import {
  type ComponentType,
  createElement,
  type ReactNode,
  useLayoutEffect,
  useState,
  useSyncExternalStore,
} from 'react';
import { loadOnce } from '#runtime/load-once.ts';
import { holdKeys } from './hold-keys.ts';

type OverlayParts = typeof import('./overlay-parts.ts');

let parts: OverlayParts | undefined;
const waiting = new Set<() => void>();

/**
 * Gets what menus, popovers, tooltips and drawers are drawn with. A window starts without it: with its
 * triggers alone.
 */
export const prepareOverlays = loadOnce(async () => {
  parts = await import('./overlay-parts.ts');
  for (const draw of waiting) draw();
});

/** Has them ready when the user comes to the first trigger. */
export function prepareOverlaysAtFirstSign(): void {
  const signs = ['pointermove', 'pointerdown', 'keydown'];
  const prepare = () => {
    for (const sign of signs) removeEventListener(sign, prepare, true);
    void prepareOverlays();
  };
  for (const sign of signs) addEventListener(sign, prepare, true);
}

export interface OverlayOpening {
  isOpen: boolean;
  /** The keyboard goes to it, with all keys that are pressed before it is there. */
  takesFocus?: boolean;
  /** Gets what the overlay shows, where that comes late as well. */
  prepare?: (() => Promise<void>) | undefined;
}

/** What an overlay is drawn with, from its first opening on. Most are never opened. */
export function useOverlayParts({
  isOpen,
  takesFocus = false,
  prepare,
}: OverlayOpening): OverlayParts | undefined {
  const [hasBeenOpen, setHasBeenOpen] = useState(isOpen);
  if (isOpen && !hasBeenOpen) setHasBeenOpen(true);
  const [hasContents, setHasContents] = useState(prepare === undefined);

  // In every render: where a file has failed to come, another click asks for it again.
  useLayoutEffect(() => {
    if (!isOpen || (parts && hasContents)) return;
    const coming = Promise.all([prepareOverlays(), prepare?.()]).then(() => setHasContents(true));
    if (takesFocus) void holdKeys(coming);
  });

  return useSyncExternalStore(follow, () => (hasBeenOpen && hasContents ? parts : undefined));
}

type FindPart<Props> = (parts: OverlayParts) => ComponentType<Props>;

/** A component that is only seen inside an overlay, and comes with what that is drawn with. */
export function overlayPart<Props extends object>(
  displayName: string,
  find: FindPart<Props>,
): ((props: Props) => ReactNode) & { displayName: string } {
  const draw = (props: Props) => createElement(LatePart<Props>, { find, props });
  return Object.assign(draw, { displayName });
}

function LatePart<Props extends object>({ find, props }: { find: FindPart<Props>; props: Props }) {
  const parts = useOverlayParts({ isOpen: true });
  return parts && createElement(find(parts), props);
}

function follow(draw: () => void): () => void {
  if (parts) return () => {};
  waiting.add(draw);
  return () => waiting.delete(draw);
}
