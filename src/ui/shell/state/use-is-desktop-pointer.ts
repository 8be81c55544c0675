import { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';

/** Whether things may wait for the pointer to hover: not on touch screens, nor where space is short. */
export function useIsDesktopPointer(): boolean {
  const isCoarse = useMediaQuery('(pointer: coarse)');
  const isWide = useMediaQuery('(min-width: 800px)');
  return !isCoarse && isWide;
}
