/*
 * Holds the field in which the user asks on below an answer, and sends what they write. Enter and
 * the button both go through `submit`, which logs the prompt, hands the text to `onSubmit` and
 * empties the field if that resolves to true. The facts about the conversation go into both
 * events, the one for the field being shown and the one for a sent prompt.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import type { Conversation } from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ArrowUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { composePromptSentEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { followUpInputShownEvent } from '../search-page-events.ts';
import * as styles from './answers.css.ts';
import { useFollowUpFacts } from './use-follow-up-facts.ts';

export interface AnswerFollowUpInputProps {
  conversation: Conversation;
  isBeside: boolean;
  /** An answer or a question is under way. */
  isWaiting: boolean;
  /** Resolves to false when the question wasn't taken. */
  onSubmit: (text: string) => Promise<boolean>;
}

/** Asks on. A question that couldn't be sent stays, to be sent again. */
export function AnswerFollowUpInput({
  conversation,
  isBeside,
  isWaiting,
  onSubmit,
}: AnswerFollowUpInputProps) {
  const { t } = useTranslation();
  const [text, setText] = useState('');
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_chat_pane',
  });
  const properties = useFollowUpFacts(conversation, isBeside);
  // An effect event reads the newest properties when it runs, so changes in them alone don't
  // report the field as shown again.
  const reportShown = useEffectEvent(() => logComposeEvent(followUpInputShownEvent(properties)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: each conversation has its own
  useEffect(() => reportShown(), [conversation.serverConversationId, isBeside]);

  // Text of nothing but spaces counts as empty, though what is sent is the text as typed.
  const isDisabled = isWaiting || text.trim() === '';
  async function submit() {
    // Enter in the field gets here even when the button is disabled, so the check can't be left to
    // the button.
    if (isDisabled) return;
    logComposeEvent(
      composePromptSentEvent({ ...properties, queryString: text, queryLength: text.length }),
    );
    // The text stays in place until the result is known; on false it remains for another try.
    if (await onSubmit(text)) setText('');
  }

  return (
    <div className={styles.ask}>
      <TextArea
        isTransparent
        size="small"
        rows={1}
        maxRows={4}
        aria-label={t('conversation_suggested_queries_title_kqz_atux')}
        placeholder={t(isBeside ? 'ask_vesk_follow_up_two_column' : 'ask_vesk')}
        value={text}
        onChange={(event) => setText(event.currentTarget.value)}
        onKeyDown={(event) => {
          // Shift+Enter makes a new line, and an Enter that confirms a word in an input method
          // mustn't send the half-written text.
          if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
          // Keeps the text area from adding a line break of its own.
          event.preventDefault();
          void submit();
        }}
      />
      <IconButton
        variant="borderless"
        size="small"
        aria-label={t('send')}
        disabled={isDisabled}
        onClick={() => void submit()}
      >
        <UIIcon src={ArrowUp} size="small" />
      </IconButton>
    </div>
  );
}
