import { type RefObject, useLayoutEffect, useRef } from 'react';

/**
 * Whether the component is still there, for what ends after the user may have gone elsewhere. A component that
 * goes as soon as the work has succeeded would stop itself: then one that stays has to ask.
 */
export function useIsShown(): Readonly<RefObject<boolean>> {
  const isShown = useRef(true);
  useLayoutEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);
  return isShown;
}
