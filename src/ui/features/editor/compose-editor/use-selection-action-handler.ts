/*
 * Turns a choice from the selection toolbar into one of two things. A free prompt only stores the
 * selected text as context for the next message, while a fixed action such as rewriting posts a
 * request straight away. Both are logged first, even if the owner has given no callback to receive
 * them.
 */
import { useCallback } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { formatButtonClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import {
  getSelectionActionPrompt,
  type SelectionAction,
  type SelectionEditRequest,
  type SelectionInputContext,
} from '../toolbars/selection-actions.ts';

export interface SelectionActionHandlerOptions {
  currentSessionID: string;
  /** Asks for a change of the selected text. */
  postUserMessage: ((request: SelectionEditRequest) => void) | undefined;
  /** The user's next message is about the selected text. */
  setInputContext: ((context: SelectionInputContext) => void) | undefined;
  assistRequestId: string | undefined;
}

/**
 * Each action type except "prompt" needs an entry here, or the handler throws.
 */
const requests: Readonly<Record<string, PlainMessageKey>> = {
  rewrite: 'compose_selection_action_rewrite',
  'make-longer': 'compose_selection_action_make_longer',
  'make-shorter': 'compose_selection_action_make_shorter',
};

/** Carries out what the user chooses for a selected part of the draft. */
export function useSelectionActionHandler({
  currentSessionID,
  postUserMessage,
  setInputContext,
  assistRequestId,
}: SelectionActionHandlerOptions): (action: SelectionAction) => void {
  const { t } = useTranslation();
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_editor_pane',
    currentSessionID,
  });
  // Keeps its identity until a dependency changes, so the owner's callbacks should be stable too.
  return useCallback(
    ({ type, selectedText, selection }) => {
      logComposeEvent(formatButtonClickEvent({ actionType: type, assistRequestId }));
      if (type === 'prompt') {
        setInputContext?.({ type: 'selection', selectedText, selection });
        return;
      }
      // A plain lookup would also find inherited names such as "toString", so only own keys count.
      const request = Object.hasOwn(requests, type) ? requests[type] : undefined;
      if (!request) throw new Error(`Unknown action type: ${type}`);
      // The text is the translated name of the action; the raw prompt holds the instruction, an
      // empty line and the passage. The passage comes from the selection read in the editor, or
      // from the toolbar's selected text where there is none.
      postUserMessage?.({
        text: t(request),
        rawPromptText: `${getSelectionActionPrompt(type)}:\n\n${selection?.selected ?? selectedText}`,
        mustGenerateDraft: false,
        mustIncludeSourceContents: false,
        isTextSelectionMenuAction: true,
        actionContext: { type: 'compose_selection_edit', selectedText },
        selection,
      });
    },
    [t, logComposeEvent, assistRequestId, postUserMessage, setInputContext],
  );
}
