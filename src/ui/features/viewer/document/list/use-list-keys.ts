import { type RefObject, useMemo } from 'react';
import type { KeyBinding } from '../../keys/key-binding.ts';

/** Pixels, of an arrow key. */
const lineStep = 60;

/** Where the host leaves the keys to the viewer, they turn pages wherever the keyboard is. */
export function useListKeys(
  viewport: RefObject<HTMLElement | null>,
  current: number,
  pageCount: number,
  goToPage: (pageIndex: number) => void,
): readonly KeyBinding[] {
  return useMemo(() => {
    const toPage = (key: string, page: number): KeyBinding => ({
      key,
      callback() {
        if (pageCount === 0) return false;
        goToPage(Math.min(Math.max(0, page), pageCount - 1));
        return true;
      },
    });
    const scroll = (key: string, top: number): KeyBinding => ({
      key,
      callback() {
        viewport.current?.scrollBy({ top });
        return true;
      },
    });
    return [
      toPage('PageUp', current - 1),
      toPage('PageDown', current + 1),
      toPage('Home', 0),
      toPage('End', pageCount - 1),
      scroll('ArrowUp', -lineStep),
      scroll('ArrowDown', lineStep),
    ];
  }, [viewport, current, pageCount, goToPage]);
}
