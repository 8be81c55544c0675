import { type RefObject, useLayoutEffect, useMemo, useRef } from 'react';
import { useLocation } from 'react-router';
import { useIsShown } from './use-is-shown.ts';

/**
 * Whether the user is still where the component was drawn, for what leads to another page when work has ended.
 * A page stays drawn until the next one has loaded, so the window's address tells first that they have gone on.
 */
export function useIsHere(): Readonly<RefObject<boolean>> {
  const isShown = useIsShown();
  const location = useLocation();
  const address = useRef('');
  // biome-ignore lint/correctness/useExhaustiveDependencies: the address counts as it was when this place was drawn
  useLayoutEffect(() => {
    address.current = window.location.href;
  }, [location]);
  return useMemo(
    () => ({
      get current() {
        return isShown.current && window.location.href === address.current;
      },
    }),
    [isShown],
  );
}
