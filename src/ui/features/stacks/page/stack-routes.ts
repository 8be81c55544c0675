import { createContext, useContext, useMemo } from 'react';
import { useLocation } from 'react-router';
import { isEmbeddedDesktopExperience } from '#runtime/environment.ts';

/** Where the interface runs: in our own window, in a page that holds it, or in a partner's frame. */
export type StackRouteSurface = 'vesk' | 'orvell' | 'iframe';

export interface StackRouteContext {
  /** Replaces the path that the surface has for stacks. */
  routePrefix?: string | undefined;
  surface: StackRouteSurface;
}

export interface StackPathArguments extends Partial<StackRouteContext> {
  shareId: string;
}

/** Fixes the routes for everything below it. Without it they follow from the open page. */
export const StackRoutesContext = createContext<StackRouteContext | undefined>(undefined);

const basePaths: Record<StackRouteSurface, string> = {
  vesk: '/stacks',
  orvell: '/stacks',
  iframe: '/embed/stacks',
};

export function stacksPath({ routePrefix, surface }: StackRouteContext): string {
  const base = routePrefix || basePaths[surface];
  const path = base.startsWith('/') ? base : `/${base}`;
  return path.length > 1 ? path.replace(/\/$/, '') : path;
}

export function newStackPath(context: StackRouteContext): string {
  return `${stacksPath(context)}/new`;
}

export function stackPath(shareId: string, context: StackRouteContext): string {
  return `${stacksPath(context)}/${shareId}`;
}

/** The list of stacks, or a page below it. */
export function isStacksPath(path: string): boolean {
  return /^(?:\/embed|\/e)?\/stacks(?:\/|$)/.test(path);
}

export function routeContextOf(path: string): StackRouteContext {
  if (/^\/e\/stacks(?:\/|$)/.test(path)) return { routePrefix: '/e/stacks', surface: 'orvell' };
  const isInFrame = path.startsWith('/embed') && !isEmbeddedDesktopExperience();
  return { surface: isInFrame || isInsideHavlundDesktopShell() ? 'iframe' : 'vesk' };
}

/** The maker's other application for the desktop marks the pages that it holds. */
function isInsideHavlundDesktopShell(): boolean {
  return typeof window !== 'undefined' && '__havlundDesktopAppShell' in window;
}

/** Paths of the pages about stacks, as they are where the interface runs. */
export function useStackRoutes() {
  const { pathname } = useLocation();
  const fixed = useContext(StackRoutesContext);
  return useMemo(() => {
    const context = fixed ?? routeContextOf(pathname);
    const { surface, routePrefix } = context;
    const isEmbed = surface === 'iframe';
    return {
      isEmbed,
      /** The pages are in a partner's frame. */
      isKqzEmbed: isEmbed && !isInsideHavlundDesktopShell(),
      routePrefix,
      surface,
      stack: ({ shareId, ...others }: StackPathArguments) =>
        stackPath(shareId, { ...context, ...others }),
      stacks: () => stacksPath(context),
      newStack: () => newStackPath(context),
    };
  }, [fixed, pathname]);
}

/** Where to go when the stack on the page is gone. Undefined where the page shows more than that. */
export function useStacksListReturnPath(): string | undefined {
  const { pathname } = useLocation();
  const { surface, stacks } = useStackRoutes();
  const list = stacks();
  const current = pathname.length > 1 ? pathname.replace(/\/$/, '') : pathname;
  const isHome = surface !== 'iframe' && (current === '/' || current === '/home');
  return isHome || current === list ? undefined : list;
}
