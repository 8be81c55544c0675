/*
 * Sends the question behind a pressed chip to the chat and reports it on the way. The click is
 * reported first, then the submitted prompt, and then the message goes out, so both events are
 * there even when sending fails. An error from the chat is reported here and doesn't reach the
 * caller.
 */
import type { SourceDocument } from '#chat-model/source-document.ts';
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import type { CachedSuggestion } from '#services/query-suggestions/contract.ts';
import type { Chat } from '#ui/features/chat/entry.ts';
import {
  promptSubmittedEvent,
  promptSuggestionClickEvent,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';

export interface AskedQuestion {
  /**
   * Left out, it falls back to the chip's label; an empty text doesn't.
   */
  question?: string;
  stackSuggestionType?: string;
  /** The suggestion behind the question, when the assistant has thought of it. */
  suggestion?: SuggestedQuestion;
  attachments?: SourceDocument[];
}

/**
 * Only the text is required, so a question without agents or a prediction fits as well.
 */
export type SuggestedQuestion = Pick<CachedSuggestion, 'text'> & Partial<CachedSuggestion>;

/** Asks what stands on a chip, or the longer question behind it. */
export function useStackChipClick(chat: Chat | undefined) {
  const { stack } = useStackPage();
  const report = useStackEventReporter(stack);

  // Also handed out by itself, for a press that is to be reported without asking anything.
  const reportClick = (label: string, stackSuggestionType?: string, predictionId?: string) =>
    report(
      promptSuggestionClickEvent({
        featureLine: 'stacks',
        predictionId,
        generatedQueryString: label,
        stackSuggestionType,
        actionSurfaceComponent: 'prompt_suggestion',
      }),
    );

  return {
    reportClick,
    /** @param label what the user has pressed; the same as the question where there is no other. */
    async ask(
      label: string,
      { question = label, stackSuggestionType, suggestion, attachments }: AskedQuestion,
    ) {
      const { agentIds, predictionId } = suggestion ?? {};
      // The click carries the label, the prompt below the question. For "Risks" with "What are the
      // risks?" behind it, the click says "Risks" and the prompt has a length of 19.
      reportClick(label, stackSuggestionType, predictionId);
      const query = { queryString: question, queryLength: question.length };
      const about = { featureLine: 'stacks', predictionId, promptType: 'chat_suggestion' };
      report(promptSubmittedEvent({ ...about, ...query }));
      try {
        // Without a chat nothing is sent, though both events have been reported. Empty lists are
        // left out of the options altogether, as are missing ones.
        await chat?.submitMessage(question, {
          ...(agentIds?.length && { agentIds }),
          ...(attachments?.length && { attachments }),
        });
      } catch (error) {
        const tags = { feature: 'stacks', action: 'submit_query' };
        reportNonFatalError(
          ensureErrorObject(error),
          t('stacks_suggestion_chip_submit_error'),
          tags,
        );
      }
    },
  };
}
