/*
 * Turns a first wish into an agent. The wish is typed here or handed over in the navigation state,
 * and both ways end in the same send: it gathers the chosen knowledge, creates the agent, starts
 * the first build turn without waiting for its end, and opens the agent's page if this one is
 * still shown. The draft id lives in the module, so chosen sources are found again on a later
 * visit, and it is renewed once an agent has come of it. A handed-over wish gets an id of its own
 * and leaves that draft alone.
 */
import { getDefaultStore } from 'jotai';
import { useEffect, useRef, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { DictationControl } from '#ui/features/dictation/entry.ts';
import { sourcesOf, usePromptSources } from '#ui/features/sources/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { composePromptSentEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { useIsHere } from '#ui/page/use-is-here.ts';
import { PromptField } from '#ui/thread/prompt/prompt-field.tsx';
import { sendOrKeep } from '#ui/thread/prompt/send-or-keep.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { Thread } from '#ui/thread/thread.tsx';
import { parseBuilderInitialState } from '../builder/builder-initial-state.ts';
import { useCreateAgenticApp } from '../model/agent-changes.ts';
import {
  type ChosenKnowledge,
  keepFilesInCloud,
  takeKnowledge,
  unreadableKnowledgeAtom,
} from '../model/agent-knowledge.ts';
import { runBuildTurn } from '../model/build-turns.ts';
import { keepBuilderWish, keepNewAgentWish, newAgentField } from '../model/kept-wishes.ts';
import { agentCreationPageShownEvent } from '../studio/studio-events.ts';
import * as styles from './new-agent-page.css.ts';

/** For what is written and chosen until the agent has begun, also when the page leaves meanwhile. */
let draftId = createDraftId();

/** Where an agent begins: with what it should do. */
export function NewAgentPage() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { state } = useLocation();
  // What another page hands over is no part of what was written here.
  const [{ conversationId, fieldId }] = useState(() => {
    // Worked out once, in the state's initializer: a new id at each render would cut the page off
    // from its sources, and so would following draftId when send renews it.
    const ownId = createDraftId();
    // A handed-over wish has one fresh id for both its sources and its text. The user's own draft
    // splits them: sources belong to draftId, the text to the fixed field name under which
    // keepNewAgentWish stores it.
    return parseBuilderInitialState(state).hasInitialState
      ? { conversationId: ownId, fieldId: ownId }
      : { conversationId: draftId, fieldId: newAgentField };
  });
  // The void drops the KeptField that comes back, as an effect may return nothing but a cleanup
  // function.
  useEffect(() => void keepNewAgentWish(), []);
  useEffect(() => keepFilesInCloud(conversationId, conversationId), [conversationId]);
  const { attachments, takeAlong } = usePromptSources(conversationId);
  const [isSending, setIsSending] = useState(false);
  const isHere = useIsHere();
  const begin = useBeginAgent();
  const send = async (prompt: string) => {
    setIsSending(true);
    try {
      // The knowledge must be in hand before the agent is created, as the first turn takes its
      // attachments along. If either step throws, onSent and the renewal of the draft are skipped,
      // so another try works with the same id.
      const knowledge = await takeKnowledge(conversationId, takeAlong);
      const appId = await begin(prompt, knowledge);
      knowledge.onSent();
      // A handed-over wish has another id, so sending it leaves the draft and its sources in
      // place.
      if (draftId === conversationId) draftId = createDraftId();
      // Who has gone elsewhere meanwhile finds it in the studio.
      if (isHere.current) {
        // Replaces this page in the history, so that going back doesn't lead to the field of an
        // agent that exists already.
        void navigate(`/agents/${encodeURIComponent(appId)}`, { replace: true });
      }
    } finally {
      // Also runs after a failure, else the field would stay in its running state. The error
      // itself goes on to the caller of send.
      setIsSending(false);
    }
  };
  useHandedOverPrompt({ conversationId, fieldId }, send);
  const { reportQepEvent } = useAnalytics();
  useEffect(() => reportQepEvent(agentCreationPageShownEvent()), [reportQepEvent]);
  return (
    <div className={styles.page}>
      <Thread
        label={t('apps_v3_create_page_title')}
        attachments={attachments}
        takesTyping
        footer={
          <PromptField
            autoFocus
            conversationId={fieldId}
            label={t('apps_v3_omnibox_placeholder')}
            sendLabel={t('agent_studio_create')}
            placeholder={t('apps_v3_omnibox_input_placeholder')}
            rows={2}
            isRunning={isSending}
            attachments={attachments}
            // Documents alone don't say what to do with them.
            onSend={(text) =>
              text ? keepNewAgentWish().whileSending(text, () => send(text)) : undefined
            }
            Dictation={DictationControl}
          />
        }
        offers={
          <div className={styles.offers}>
            {isSending ? (
              <p className={styles.hint} role="status">
                <ShimmerText>{t('apps_v3_preview_building')}</ShimmerText>
              </p>
            ) : (
              <>
                <p className={styles.hint}>{t('agent_studio_explainer')}</p>
                <Button
                  variant="borderless"
                  size="small"
                  onClick={() => void navigate('/agents/create?form')}
                >
                  {t('agent_studio_use_form')}
                </Button>
              </>
            )}
          </div>
        }
      >
        <h1 className={styles.title}>{t('apps_v3_omnibox_placeholder')}</h1>
      </Thread>
    </div>
  );
}

/**
 * Has to be a function declaration: draftId calls it while the module loads, before this line is
 * reached.
 */
function createDraftId(): string {
  return `new-agent-${crypto.randomUUID()}`;
}

/** The agent is there before its first turn: a page that is loaded again in the middle builds no second one. */
function useBeginAgent() {
  const { mutateAsync: createApp } = useCreateAgenticApp();
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'ai_tool_creation',
  });
  return async (prompt: string, { attachments, unreadable }: ChosenKnowledge): Promise<string> => {
    // Everything below needs the id. If the creation fails, the error reaches send and no turn is
    // started.
    const { appId } = await createApp({});
    logComposeEvent(
      composePromptSentEvent({
        promptType: 'assistant_first_prompt',
        itemCount: attachments.length,
        queryLength: prompt.length,
        queryString: prompt,
        assistantAiToolId: appId,
      }),
      { appId },
    );
    // Set through the store and not a hook, as the atom depends on an id that exists only now.
    getDefaultStore().set(unreadableKnowledgeAtom(appId), unreadable);
    // Not awaited, so the id goes back while the turn is still running and the page can move on.
    // From here the wish is also kept under the agent's builder field, where it is checked against
    // this one agent's history.
    void keepBuilderWish(appId).whileSending(prompt, () =>
      runBuildTurn({
        appId,
        input: prompt,
        inputType: 'BUILD_APP_INPUT_TYPE_FREE_TEXT',
        attachmentsToAdd: attachments,
      }),
    );
    return appId;
  };
}

/** Other pages may know already what is wished. What can't begin stands in the field. */
function useHandedOverPrompt(
  { conversationId, fieldId }: { conversationId: string; fieldId: string },
  send: (prompt: string) => Promise<void>,
) {
  const { state } = useLocation();
  // The effect has no dependency list and runs after every render, so this flag is what keeps a
  // wish from being sent twice.
  const isTaken = useRef(false);
  useEffect(() => {
    const { initialPrompt, initialSources, hasInitialState } = parseBuilderInitialState(state);
    if (!hasInitialState || isTaken.current) return;
    // Set before sending, as send changes state, which renders the page and runs this effect
    // again.
    isTaken.current = true;
    // Comes before the look at the prompt, so that sources without words are shown too, and before
    // send, which takes them along.
    sourcesOf(conversationId).add(initialSources);
    if (!initialPrompt.trim()) return;
    // The field gets the text as it came, while send gets it trimmed.
    const keep = () => getDefaultStore().set(unsentTextAtom(fieldId), initialPrompt);
    void sendOrKeep(() => send(initialPrompt.trim()), keep);
  });
}
