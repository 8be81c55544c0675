import { useContext } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import type { resultLaunchEvent } from '#ui/features/results/entry.ts';
import { chatOriginOf } from '#ui/page/compose-analytics/chat-origin.ts';
import { AnswerHandlersContext } from '../actions/answer-handlers.ts';
import { toLogoResult } from './shown-document.ts';

type EventBuilder = typeof resultLaunchEvent;

/**
 * Tells what users do with the sources of an answer, by the events for results of a search. It begins no
 * search, which those of the results page may do.
 */
export function useSourceEvents(
  documents: readonly SourceDocument[],
  actionSurfaceComponent: 'citation' | 'llm_refs',
): (build: EventBuilder, document: SourceDocument) => void {
  const { reportQepEvent } = useAnalytics();
  const { conversationId } = useContext(AnswerHandlersContext);
  return (build, document) => {
    const event = build({
      ...chatOriginOf(conversationId),
      featureLine: 'assist',
      actionSurfaceComponent,
      isTypeahead: false,
      veskSourceType: 'connector',
      resultUuid: document.uuid,
      connector: toLogoResult(document).connectorInfo?.connectorName,
      fileTypeCategory: document.fileTypeInfo?.id,
      resultPosition: documents.indexOf(document),
      resultCount: documents.length,
      conversationId,
    });
    reportQepEvent(event);
  };
}
