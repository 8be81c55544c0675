/*
 * Sends each wish to the conversation, keeps a log of those sent, and has the brief rewritten
 * after each one. A wish is posted first, then the cloud's id of its conversation is stored with
 * the brief's prompts, and only then is the wish listed and the refresh started. If posting or
 * storing fails, the log and the brief stay as they were.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Question } from '#ui/thread/messages/question.tsx';
import { PromptField } from '#ui/thread/prompt/prompt-field.tsx';
import { useBriefPrompts } from '../cards/use-brief-prompts.ts';
import { useRefreshDailyBrief } from '../cards/use-refresh-brief.ts';
import { DailyBriefThinkingSteps } from '../narrative/thinking-steps.tsx';
import * as styles from './assistant.css.ts';
import { briefClientContext, storeBriefConversation } from './brief-conversation.ts';

/** Where the user says how they want their brief, and gets it so. */
export function TunePane({ conversationId }: { conversationId: string }) {
  const { t } = useTranslation();
  const prompts = useBriefPrompts();
  const { refresh, isRefreshing } = useRefreshDailyBrief();
  const [isPosting, setIsPosting] = useState(false);
  // Held only by this component, so the log starts empty on each mount, even if the conversation
  // already has earlier wishes.
  const [wishes, setWishes] = useState<readonly string[]>([]);
  const isBusy = isPosting || isRefreshing;

  const post = async (wish: string) => {
    setIsPosting(true);
    try {
      const serverId = await postWish(conversationId, wish);
      // The cloud looks there for wishes.
      await storeBriefConversation(prompts, serverId);
    } finally {
      // Runs on failure too, so the field doesn't stay busy. The error still goes on to the caller
      // of `onSend`, and the lines below are skipped.
      setIsPosting(false);
    }
    setWishes((known) => [...known, wish]);
    // Not awaited: sending ends here, and `isRefreshing` keeps the pane busy for as long as the
    // brief is being written.
    void refresh();
  };
  return (
    <div className={styles.tune}>
      <div className={styles.wishes} role="log">
        {wishes.map((wish, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they are only added
          <Question key={place} text={wish} />
        ))}
        {isBusy && <DailyBriefThinkingSteps displayMode="animationOnly" />}
      </div>
      <PromptField
        label={t('daily_summary_brief_assistant_tab_tune')}
        placeholder={t('daily_summary_brief_assistant_tune_input_placeholder')}
        rows={2}
        onSend={post}
        isRunning={isBusy}
      />
    </div>
  );
}

/** Fails when the assistant hasn't got it. Answers the cloud's id of the conversation. */
async function postWish(conversationId: string, message: string): Promise<string> {
  const service = getp('conversation');
  await service.postUserMessage({
    conversationId,
    message,
    clientContext: briefClientContext,
    source: 'daily-brief-tune',
    sourceInfo: { name: 'start_page_daily_summary' },
  });
  // Whether the wish arrived is read from the conversation itself: a last message in error, or a
  // conversation without a server id, counts as not arrived.
  const { messages, serverConversationId } = await service.getConversation(conversationId);
  if (messages.at(-1)?.status === 'error' || !serverConversationId) {
    throw new Error('The wish has not arrived');
  }
  return serverConversationId;
}
