/*
 * Holds the sources that the user attaches, and joins them with those of the page. Adding and
 * removing change only the user's own list and then return the focus to the field.
 */
import { type RefObject, useCallback, useMemo, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import type { OmniboxInput } from '../field/omnibox-input.tsx';

/**
 * One shared array, because a new default on each render would make `attachedSources` recompute
 * each time.
 */
const noSources: readonly ChatSource[] = [];

/** What the user gives the assistant along with the question. */
export function useAttachedSources(
  inputRef: RefObject<OmniboxInput | null>,
  /** What the page around the omnibox has attached. */
  sourcesOfPage: readonly ChatSource[] = noSources,
) {
  const [ownSources, setAttachedSources] = useState<readonly ChatSource[]>([]);
  const { reportQepEvent } = useAnalytics();

  const handleAddAttachedSource = useCallback(
    (source: ChatSource) => {
      const uuid = getChatSourceUuid(source);
      setAttachedSources((sources) => {
        // A source without a uuid can't be compared, so it is added even if it looks the same. For
        // a duplicate the old array is returned, which spares a state change.
        const isAttached =
          uuid !== undefined && sources.some((it) => getChatSourceUuid(it) === uuid);
        return isAttached ? sources : [...sources, source];
      });
      inputRef.current?.focus();
    },
    [inputRef],
  );
  const handleRemoveAttachedSource = useCallback(
    (uuid: string) => {
      setAttachedSources((sources) => sources.filter((it) => getChatSourceUuid(it) !== uuid));
      inputRef.current?.focus();
    },
    [inputRef],
  );
  // The event's own properties come last and win over these defaults.
  const reportSourceQepEvent = useCallback(
    (event: QepEvent) =>
      reportQepEvent({
        ...event,
        properties: {
          veskActionSurface: 'start_page',
          featureLine: 'omnibox',
          actionSurfaceComponent: 'search_bar',
          ...event.properties,
        },
      }),
    [reportQepEvent],
  );
  // Own sources come first. One that the page has attached as well appears twice, since only own
  // sources are compared.
  const attachedSources = useMemo(
    () => [...ownSources, ...sourcesOfPage],
    [ownSources, sourcesOfPage],
  );
  return {
    attachedSources,
    handleAddAttachedSource,
    handleRemoveAttachedSource,
    reportSourceQepEvent,
  };
}
