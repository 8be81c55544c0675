/*
 * Runs the conversation in which an agent is built. The messages come from `chat`; from them are
 * derived the questions still open, the messages to draw and the state of the last turn. While
 * questions are open, a panel takes the place of the prompt field, so a turn goes out either as
 * free text through `send` or as chosen answers through `answer`. Both end in `chat.send` and
 * carry the same base version.
 */
import { useAtom } from 'jotai';
import { useEffect, useMemo, useState } from 'react';
import { formatRefinementAnswers, type RefinementAnswer } from '#chat-model/refinement-card.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import {
  type AnswerHandlers,
  ConversationMessageList,
  ServerDrivenProgress,
} from '#ui/features/answers/entry.ts';
import { DictationControl } from '#ui/features/dictation/entry.ts';
import { usePromptSources } from '#ui/features/sources/entry.ts';
import { Failure, Unanswered } from '#ui/thread/messages/failure.tsx';
import { PromptField } from '#ui/thread/prompt/prompt-field.tsx';
import { Thread } from '#ui/thread/thread.tsx';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import {
  keepFilesInCloud,
  takeKnowledge,
  unreadableKnowledgeAtom,
} from '../model/agent-knowledge.ts';
import { builderField, keepBuilderWish } from '../model/kept-wishes.ts';
import { BuilderAiDisclaimer } from './builder-ai-disclaimer.tsx';
import { RefinementPanel } from './refinement-panel.tsx';
import { findOpenQuestions, withoutQuestions } from './refinement-questions.ts';
import type { BuildChat } from './use-build-chat.ts';
import { useBuilderFeedback } from './use-builder-feedback.tsx';

export interface AgentBuilderChatProps {
  appId: string;
  chat: BuildChat;
  /** The version that the next turn changes, when that isn't the latest one. */
  baseVersionId: string | undefined;
  /**
   * Decides what finishing the questions without an answer does: with a version they are put
   * aside, without one a turn is sent all the same.
   */
  hasVersion: boolean;
  onShowChanges: () => void;
}

/** Where an agent takes shape: the user says what it should do, and the builder asks back. */
export function AgentBuilderChat({
  appId,
  chat,
  baseVersionId,
  hasVersion,
  onShowChanges,
}: AgentBuilderChatProps) {
  const { t } = useTranslation();
  const { messages, isRunning, newVersion } = chat;
  // The one key under which the prompt field, its sources and the knowledge taken along find each
  // other.
  const conversationId = builderField(appId);
  // `void` drops the result, as React would take a returned value for the cleanup. The effect
  // below does hand its result to React.
  useEffect(() => void keepBuilderWish(appId), [appId]);
  useEffect(() => keepFilesInCloud(conversationId, appId), [conversationId, appId]);
  const { attachments, takeAlong } = usePromptSources(conversationId);
  const [unreadable, setUnreadable] = useAtom(unreadableKnowledgeAtom(appId));
  const [skipped, setSkipped] = useState<string>();
  const last = messages.at(-1);
  // Skipping is remembered by message id, not by a flag, so questions in a later message show
  // again without a reset. With no messages both ids are undefined, which also gives an empty
  // list.
  const questions = useMemo(
    () => (isRunning || last?.id === skipped ? [] : findOpenQuestions(messages)),
    [isRunning, messages, last, skipped],
  );
  // Only for drawing and counting. `last`, and with it retry and failure, goes by the full list.
  const shown = useMemo(() => withoutQuestions(messages), [messages]);
  const { rate, feedbackModal } = useBuilderFeedback(appId, chat);

  // Spreading a missing version adds no key at all, so the turn then names no base.
  const base = baseVersionId && { baseVersionId };
  // The knowledge has to be ready before the turn starts, since its attachments go with it. If
  // taking it throws, nothing is sent and `onSent` isn't called.
  const send = async (input: string) => {
    const knowledge = await takeKnowledge(conversationId, takeAlong);
    const { attachments: attachmentsToAdd, onSent } = knowledge;
    setUnreadable(knowledge.unreadable);
    const inputType = 'BUILD_APP_INPUT_TYPE_FREE_TEXT';
    // Without text, attachments alone are enough for a turn. With neither, `building` is false and
    // the `await` below has nothing to wait for.
    const isSomething = input || attachmentsToAdd.length > 0;
    const building = isSomething && chat.send({ input, attachmentsToAdd, inputType, ...base });
    // Called once the turn has been started, not when it is finished; only then does `send` wait
    // for the end.
    onSent();
    await building;
  };
  const answer = (answers: RefinementAnswer[]) => {
    // An agent that works already goes on as it is.
    if (answers.length === 0 && hasVersion) return setSkipped(last?.id);
    const text = formatRefinementAnswers(answers, questions);
    // `question` is left out when it is empty or absent, so such an answer has just two keys.
    const cardActions = answers.map(({ dimension, selectedValue, question }) => ({
      dimension,
      selectedValue,
      ...(question && { question }),
    }));
    void chat.send(
      { input: text, cardActions, inputType: 'BUILD_APP_INPUT_TYPE_CARD_INTERACTION', ...base },
      text,
    );
  };

  const hasFailed = last?.status === 'error';
  const retry = useStableCallback(chat.retry);
  const showChanges = useStableCallback(onShowChanges);
  // Names the message that gets the button for the changes: with `newVersion` 2 it is the last
  // one, with 1 there is none, as no earlier version exists to compare with.
  const changedId = newVersion && newVersion > 1 ? last?.id : undefined;
  // Made anew only when a dependency changes, for example when the last message fails and `retry`
  // joins the handlers.
  const handlers = useMemo<AnswerHandlers>(
    () => ({
      conversationId,
      // What has been built isn't built again.
      ...(hasFailed && { retry }),
      rate,
      renderEnd: ({ id }) =>
        id === changedId && (
          <Button variant="borderless" size="small" onClick={showChanges}>
            {t('apps_v3_instructions_prompt_show_changes')}
          </Button>
        ),
    }),
    [conversationId, hasFailed, retry, rate, changedId, showChanges, t],
  );
  // Undefined while the user's message is still the last. A running turn then shows the shimmer
  // text, next the progress updates once there are some, and neither as soon as the reply has
  // text.
  const reply = last?.messageType.case === 'assistantMessage' ? last.messageType.value : undefined;
  return (
    <Thread
      label={t('apps_v3_single_pane_agent')}
      messageCount={shown.length}
      lastQuestion={messages.findLast(({ messageType }) => messageType.case === 'userMessage')?.id}
      attachments={attachments}
      takesTyping
      footer={
        <>
          {questions.length > 0 ? (
            <RefinementPanel key={last?.id} questions={questions} onDone={answer} />
          ) : (
            <PromptField
              conversationId={conversationId}
              placeholder={t('apps_v3_builder_input_placeholder')}
              isRunning={isRunning}
              isDisabled={chat.isLoading || chat.isError}
              attachments={attachments}
              onSend={(text) => keepBuilderWish(appId).whileSending(text, () => send(text))}
              Dictation={DictationControl}
              autoFocus
            />
          )}
          <BuilderAiDisclaimer />
          {feedbackModal}
        </>
      }
    >
      {(firstShown) => (
        <>
          <ConversationMessageList
            messages={shown}
            firstShown={firstShown}
            hasMarkdownQuestions
            handlers={handlers}
            progressComponent={
              isRunning && !reply?.text ? (
                reply?.progressUpdates?.length ? (
                  <ServerDrivenProgress
                    updates={reply.progressUpdates}
                    isWaitingForResponse
                    showsDescriptions
                  />
                ) : (
                  <ShimmerText>{t('apps_v3_preview_building')}</ShimmerText>
                )
              ) : undefined
            }
          />
          {chat.isError && <Failure text={t('apps_v3_agent_load_error')} onRetry={chat.reload} />}
          {!isRunning && last?.messageType.case === 'userMessage' && <Unanswered onRetry={retry} />}
          {unreadable.length > 0 && (
            <Failure text={`${t('apps_v3_add_sources_error')} ${unreadable.join(', ')}`} />
          )}
        </>
      )}
    </Thread>
  );
}
