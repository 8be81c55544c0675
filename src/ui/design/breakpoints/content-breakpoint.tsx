import { type Atom, atom, getDefaultStore, Provider, useAtomValue, useSetAtom } from 'jotai';
import { useId, useLayoutEffect } from 'react';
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
/** Pixels that each panel beside the content takes, by its id. */
const panels = {
  left: atom<Readonly<Record<string, number>>>({}),
  right: atom<Readonly<Record<string, number>>>({}),
};
/** What those of a side take together. */
const panelWidths = { left: sumOf(panels.left), right: sumOf(panels.right) };

function sumOf(widths: Atom<Readonly<Record<string, number>>>): Atom<number> {
  return atom((get) => Object.values(get(widths)).reduce((sum, width) => sum + width, 0));
}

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
  const id = useId();
  const setWidths = useSetAtom(panels[side]);
  useLayoutEffect(() => {
    setWidths((widths) => ({ ...widths, [id]: width }));
    return () => setWidths(({ [id]: _, ...others }) => others);
  }, [id, width, setWidths]);
}

/** Pixels that panels take on the left. */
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
