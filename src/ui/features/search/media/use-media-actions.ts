/*
 * Offers copying a result's link and adding the result to a stack, and reports both to analytics
 * through one shared event builder. Copying is reported after it has succeeded, adding as soon as
 * the request is handed over.
 */
import { useMemo } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { searchSessionManager } from '#analytics/sessions/session-managers.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { multimediaDrawerActionClickEvent } from '#ui/design/multimedia-drawer/multimedia-drawer-events.ts';
import { copyText } from '#ui/page/copy-text.ts';
import { useAskForStack } from '../actions/add-to-stack.ts';
import { toStackLink } from '../actions/use-result-handlers.ts';
import type { PageResult } from '../driver/page-result.ts';

/** What can be done with a picture or a film beside opening it. */
export function useMediaActions(searchTerm: string) {
  const { surface, veskExperience } = useEnvironmentContext();
  const askForStack = useAskForStack();
  // Callers get the same object until one of the listed values changes, so it can serve as a
  // dependency of their own hooks.
  return useMemo(() => {
    const report = (result: PageResult, action: 'copy_link' | 'add_to_stack') => {
      const event = multimediaDrawerActionClickEvent({
        resultUuid: result.uuid,
        miltimediaActionType: action,
        searchSessionId: searchSessionManager.getSessionIdOrUndefined(),
        hasOcrText: Boolean(result.ocrResult?.ocrText),
        veskSurface: surface,
        veskExperience,
        actionSurfaceComponent: 'result_row',
        veskActionSurface: 'search_result_page',
        featureLine: 'search',
      });
      reportPlainQepEvent(event);
    };
    // `addToStack` is no function while `askForStack` is missing, so callers have to check it
    // before they offer the action.
    return {
      async copyLink(result: PageResult) {
        if (await copyText(result.url ?? '')) report(result, 'copy_link');
      },
      addToStack:
        askForStack &&
        ((result: PageResult) => {
          const link = toStackLink(result);
          // A result that yields no link is neither asked for nor reported.
          if (!link) return;
          askForStack({ links: [link], searchTerm, onEnd: () => {} });
          report(result, 'add_to_stack');
        }),
    };
  }, [surface, veskExperience, askForStack, searchTerm]);
}
