import { useCallback, useLayoutEffect, useRef } from 'react';

/** The same function for good, which runs the latest one. For handlers, not for while something is drawn. */
export function useStableCallback<Arguments extends unknown[], Result>(
  callback: (...args: Arguments) => Result,
): (...args: Arguments) => Result {
  const latest = useRef(callback);
  useLayoutEffect(() => {
    latest.current = callback;
  });
  return useCallback((...args) => latest.current(...args), []);
}
