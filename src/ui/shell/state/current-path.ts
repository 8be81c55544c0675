import { atom, useSetAtom } from 'jotai';
import { useLayoutEffect } from 'react';
import { useLocation } from 'react-router';

/** The page that is open, for what stands outside the router. Undefined before the sign-in. */
export const currentPathAtom = atom<string | undefined>(undefined);

/** Needed once in each window, inside the router. */
export function useTrackCurrentPath(): void {
  const setCurrentPath = useSetAtom(currentPathAtom);
  const { pathname } = useLocation();
  useLayoutEffect(() => {
    setCurrentPath(pathname);
    return () => setCurrentPath(undefined);
  }, [setCurrentPath, pathname]);
}
