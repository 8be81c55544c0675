import { useEffect } from 'react';
import { useSearchParams } from 'react-router';

/** Other parts of the application empty the omnibox by going to "/?resetTypeahead=true". */
export function useResetTypeaheadParam(reset: () => void): void {
  useRequestParam('resetTypeahead', reset);
}

/** "?focusTypeahead=true" empties it and gives it the keyboard. */
export function useFocusTypeaheadParam(focus: () => void): void {
  useRequestParam('focusTypeahead', focus);
}

function useRequestParam(name: string, act: () => void): void {
  const [params, setParams] = useSearchParams();
  const isRequested = params.get(name) === 'true';
  // biome-ignore lint/correctness/useExhaustiveDependencies: a request is answered once.
  useEffect(() => {
    if (!isRequested) return;
    act();
    const others = new URLSearchParams(params);
    others.delete(name);
    setParams(others, { replace: true, state: { doNotIntercept: true } });
  }, [isRequested]);
}
