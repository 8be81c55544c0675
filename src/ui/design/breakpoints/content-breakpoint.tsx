import { atom, getDefaultStore, Provider, useAtomValue, useSetAtom } from 'jotai';
import { useLayoutEffect } from 'react';
import { createRoot } from 'react-dom/client';
import { breakpoints } from '../tokens/responsive-value.ts';
import { useWindowWidth } from './window-size.ts';

const names = [
  'tvmBreakpointXsmall',
  'tvmBreakpointSmall',
  'tvmBreakpointMedium',
  'tvmBreakpointLarge',
  'tvmBreakpointXlarge',
] as const;

/** How much room the content has, as a value and as a class of the page body. */
export type ContentBreakpoint = (typeof names)[number];

const breakpointAtom = atom<ContentBreakpoint>('tvmBreakpointXlarge');
/** Pixels that panels beside the content take. */
const panelWidths = { left: atom(0), right: atom(0) };

/** The breakpoint of the window without the panels beside the content. */
export function useBreakpoint(): ContentBreakpoint {
  return useAtomValue(breakpointAtom);
}

export function useIsXsmallBreakpoint(): boolean {
  return useBreakpoint() === 'tvmBreakpointXsmall';
}

/** Takes `width` pixels from the content for as long as the calling panel is drawn. */
export function useReservePanelWidth({
  width,
  side,
}: {
  width: number;
  side: 'left' | 'right';
}): void {
  const setWidth = useSetAtom(side === 'left' ? panelWidths.left : panelWidths.right);
  useLayoutEffect(() => {
    setWidth(width);
    return () => setWidth(0);
  }, [width, setWidth]);
}

/** Pixels that a panel takes on the left. */
export function useLeftPanelWidth(): number {
  return useAtomValue(panelWidths.left);
}

export function breakpointOfWidth(width: number): ContentBreakpoint {
  if (width < breakpoints.small) return 'tvmBreakpointXsmall';
  if (width < breakpoints.medium) return 'tvmBreakpointSmall';
  if (width < breakpoints.large) return 'tvmBreakpointMedium';
  return width < breakpoints.xlarge ? 'tvmBreakpointLarge' : 'tvmBreakpointXlarge';
}

function BreakpointTracker() {
  const left = useAtomValue(panelWidths.left);
  const right = useAtomValue(panelWidths.right);
  const setBreakpoint = useSetAtom(breakpointAtom);
  const breakpoint = breakpointOfWidth(useWindowWidth() - left - right);

  useLayoutEffect(() => {
    document.body.classList.remove(...names);
    document.body.classList.add(breakpoint);
    setBreakpoint(breakpoint);
  }, [breakpoint, setBreakpoint]);
  return null;
}

/** In a root of its own, so that it follows the window whichever screen is shown. */
function startTracking() {
  const host = document.createElement('div');
  host.id = 'veskBreakpointsHook';
  host.style.display = 'none';
  document.body.append(host);
  createRoot(host).render(
    <Provider store={getDefaultStore()}>
      <BreakpointTracker />
    </Provider>,
  );
}

startTracking();
