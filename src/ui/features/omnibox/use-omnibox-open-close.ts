import { useAtom } from 'jotai';
import { type RefObject, useCallback, useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { searchBarCloseEvent, searchBarOpenEvent } from './analytics/omnibox-events.ts';
import type { OmniboxInput } from './field/omnibox-input.tsx';
import type { Typeahead } from './search/use-typeahead.ts';
import { focusRequestedAtom } from './state/omnibox-state.ts';

export interface OmniboxOpenCloseOptions {
  typeahead: Pick<Typeahead, 'text' | 'isOpen' | 'setIsOpen'>;
  inputRef: RefObject<OmniboxInput | null>;
  isModalSurface: boolean;
  /** Reports what new users are offered to begin with. */
  reportDemoSuggestions: () => void;
}

const place = { actionSurfaceComponent: 'omnibox', featureLine: 'omnibox' };

/** How the list below the field comes and goes. */
export function useOmniboxOpenClose({
  typeahead: { text, isOpen, setIsOpen },
  inputRef,
  isModalSurface,
  reportDemoSuggestions,
}: OmniboxOpenCloseOptions) {
  const { searchAttemptSessionManager, searchSessionManager, reportSessionAwareQepEvent } =
    useAnalytics();

  /** For a click into the field, or the key that leads there. */
  const openTypeahead = useCallback(() => {
    if (isOpen) return;
    setIsOpen(true);
    void searchSessionManager.extendOrCreateSession('select_search_input');
    reportSessionAwareQepEvent(['search-session'], (ids) =>
      searchBarOpenEvent({ ...place, ...ids }),
    );
    if (!text) reportDemoSuggestions();
  }, [
    isOpen,
    text,
    setIsOpen,
    searchSessionManager,
    reportSessionAwareQepEvent,
    reportDemoSuggestions,
  ]);

  const reportClosed = useCallback(
    () =>
      reportSessionAwareQepEvent(['search-session'], (ids) =>
        searchBarCloseEvent({ ...place, ...ids }),
      ),
    [reportSessionAwareQepEvent],
  );
  const closeTypeahead = useCallback(
    (reason: string) => {
      setIsOpen(false);
      void searchAttemptSessionManager.endSession(reason);
      if (!isModalSurface) reportClosed();
    },
    [setIsOpen, searchAttemptSessionManager, isModalSurface, reportClosed],
  );
  // A dialog ends in many ways, and with it the omnibox.
  useEffect(() => (isModalSurface ? reportClosed : undefined), [isModalSurface, reportClosed]);

  const [focusRequest, setFocusRequest] = useAtom(focusRequestedAtom);
  useEffect(() => {
    if (!focusRequest || isModalSurface) return;
    setFocusRequest(false);
    inputRef.current?.focus();
    // What is typed goes on with the text, and opens the list.
    if (focusRequest === 'typing') return;
    // Users who call it up begin with something new.
    inputRef.current?.select();
    openTypeahead();
  }, [focusRequest, setFocusRequest, isModalSurface, inputRef, openTypeahead]);

  return { openTypeahead, closeTypeahead };
}
