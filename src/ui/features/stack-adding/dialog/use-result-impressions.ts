import { useCallback, useRef } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { stackResultImpressionEvent, useStackEventReporter } from '#ui/features/stacks/entry.ts';
import type { ContentItem } from '../content/content-item.ts';

/** The dialog, as events call it. */
export const dialogSurface = {
  actionSurfaceComponent: 'stacks_adding_modal',
  featureLine: 'stacks',
};

/** Gives what reports that a row can be seen: once in each list, which its first row's id stands for. */
export function useResultImpressions(
  stack: Stack | null | undefined,
): (item: ContentItem, position: number, firstId: string) => void {
  const report = useStackEventReporter(stack);
  const reported = useRef({ firstId: '', ids: new Set<string>() });
  return useCallback(
    (item, position, firstId) => {
      if (reported.current.firstId !== firstId) reported.current = { firstId, ids: new Set() };
      if (reported.current.ids.has(item.id)) return;
      reported.current.ids.add(item.id);
      const { origin, title } = item;
      report(
        stackResultImpressionEvent({
          ...dialogSurface,
          resultUuid: item.id,
          resultPosition: position,
          title,
          ...(origin.type === 'result' && {
            connector: origin.result.connectorInfo?.connectorName,
          }),
        }),
      );
    },
    [report],
  );
}
