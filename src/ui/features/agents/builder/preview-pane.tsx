/*
 * Tries out a version of an agent in a thread, with one run or with two that get the same
 * questions. The two exported panes create the run streams and pass them as a list to `Preview`,
 * which puts the agent's own analytics around `PreviewThread`. From there questions and stops go
 * to each run in the list, while the messages of the first run stand for the whole thread: they
 * decide whether the intro is shown and which question is the last. Without a version the prompt
 * field is disabled and no automatic start happens.
 */
import { useEffect, useMemo, useRef } from 'react';
import { AnalyticsContextProvider, useAnalytics } from '#analytics/events/analytics-context.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AgenticApp, AgenticAppVersion } from '#services/agentic-apps/contract.ts';
import {
  type AnswerHandlers,
  ConversationMessageList,
  ServerDrivenProgress,
} from '#ui/features/answers/entry.ts';
import { AgentIntroHeader } from '#ui/features/chat/entry.ts';
import { DictationControl } from '#ui/features/dictation/entry.ts';
import { usePromptSources } from '#ui/features/sources/entry.ts';
import {
  ComposeAnalyticsContextProvider,
  useComposeAnalyticsContext,
} from '#ui/page/compose-analytics/compose-analytics.tsx';
import { composePromptSentEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { PromptField } from '#ui/thread/prompt/prompt-field.tsx';
import { Thread } from '#ui/thread/thread.tsx';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { useAgenticAppAnalytics } from '../model/agent-analytics.ts';
import { type RunStream, useRunAppStream } from '../model/run-stream.ts';
import type { ModifyRunSnapshot } from './builder-initial-state.ts';
import * as styles from './preview-pane.css.ts';

export interface PreviewPaneProps {
  app: AgenticApp;
  /** The version that is tried; undefined until the first one is built. */
  version: AgenticAppVersion | undefined;
  /** The agent begins at once, without a question. */
  shouldRun: boolean;
  /** An earlier run that goes on here. */
  snapshot?: ModifyRunSnapshot | undefined;
}

/** Tries a version of an agent. Another key begins anew. */
export function AgentPreviewPane({ snapshot, ...pane }: PreviewPaneProps) {
  // The snapshot is split off since it matters just for creating the stream; `Preview` takes
  // finished runs.
  const run = useRunAppStream({ ...tryOf(pane), initial: snapshot });
  return <Preview {...pane} runs={[{ run }]} />;
}

/** The same questions to both of what can carry a run out, side by side. */
export function ComparedPreviewPane(pane: PreviewPaneProps) {
  // Two separate hook calls, always in this order, give each side its own messages and running
  // state. A snapshot isn't handed to either of them.
  const chat = useRunAppStream({ ...tryOf(pane), executionAdapter: 'conversations' });
  const cowork = useRunAppStream({ ...tryOf(pane), executionAdapter: 'cowork' });
  return (
    <Preview
      {...pane}
      runs={[
        { run: chat, titleKey: 'apps_v3_run_compare_conversations' },
        { run: cowork, titleKey: 'apps_v3_run_compare_cowork' },
      ]}
    />
  );
}

/**
 * Without a version the `versionId` key is absent, not set to undefined: `{ appId: 'radar',
 * runType: 'preview' }`.
 */
function tryOf({ app, version }: PreviewPaneProps) {
  return {
    appId: app.appId,
    runType: 'preview' as const,
    ...(version && { versionId: version.versionId }),
  };
}

/**
 * `titleKey` is set when runs are compared. It gives the heading and also the React key, so it
 * must differ between the runs of one list.
 */
interface ShownRun {
  run: RunStream;
  titleKey?: PlainMessageKey;
}

interface PreviewProps extends Omit<PreviewPaneProps, 'snapshot'> {
  runs: readonly ShownRun[];
}

/** Whatever is reported from here names the agent, also what users do with the results that it has found. */
function Preview(props: PreviewProps) {
  const { app, version } = props;
  const analytics = useAnalytics();
  const { logAgenticAppEvent } = useAgenticAppAnalytics({
    appId: app.appId,
    versionNumber: version?.versionNumber,
  });
  // Replaces one reporting function and keeps the rest of the surrounding analytics. The memo
  // keeps the context value the same object between renders, which spares its consumers needless
  // updates.
  const ownAnalytics = useMemo(
    () => ({ ...analytics, reportQepEvent: logAgenticAppEvent }),
    [analytics, logAgenticAppEvent],
  );
  return (
    <AnalyticsContextProvider value={ownAnalytics}>
      <ComposeAnalyticsContextProvider>
        <PreviewThread {...props} />
      </ComposeAnalyticsContextProvider>
    </AnalyticsContextProvider>
  );
}

/**
 * A component of its own because its hooks have to run below the providers that `Preview` renders;
 * called in `Preview` itself, they would see the surrounding context instead.
 */
function PreviewThread({ app, version, shouldRun, runs }: PreviewProps) {
  const { t } = useTranslation();
  // Depends on the agent and not on the version, so the id stays the same when another version is
  // tried.
  const conversationId = `preview-${app.appId}`;
  const messages = runs[0]?.run.messages ?? [];
  const { attachments, takeAlong } = usePromptSources(conversationId, messages);
  const { logComposeEvent } = useComposeAnalyticsContext({
    conversationId,
    actionSurfaceComponent: 'ai_tool_creation',
  });
  // The effect has no dependency list and looks again after each render, so this ref is what
  // limits it to one start per mount. If `shouldRun` is set while the version is still undefined,
  // nothing happens until a render brings the version; versions after that don't start again.
  const hasBegun = useRef(false);
  useEffect(() => {
    if (!shouldRun || !version || hasBegun.current) return;
    hasBegun.current = true;
    for (const { run } of runs) run.ask('');
  });
  const send = async (text: string) => {
    // The sources are collected once, before the loop, so that compared runs get the same
    // documents. If this rejects, no run is asked and `onSent` isn't called.
    const { attachments: documents, onSent } = await takeAlong();
    for (const { run } of runs) run.ask(text, documents);
    logComposeEvent(
      composePromptSentEvent({
        promptType: 'user_entered',
        itemCount: documents.length,
        queryLength: text.length,
        queryString: text,
      }),
    );
    onSent();
  };
  return (
    <Thread
      label={t('apps_v3_preview_header_title')}
      lastQuestion={messages.findLast(({ messageType }) => messageType.case === 'userMessage')?.id}
      attachments={version && attachments}
      hasWideContent={runs.length > 1}
      footer={
        <PromptField
          conversationId={conversationId}
          label={t('apps_v3_preview_input_placeholder')}
          placeholder={t('apps_v3_preview_input_placeholder')}
          isDisabled={!version}
          isRunning={runs.some(({ run }) => run.isRunning)}
          attachments={attachments}
          onSend={send}
          onStop={() => {
            // The field counts as running while at least one run is, so a stop can also reach a
            // run that has already ended.
            for (const { run } of runs) run.stop();
          }}
          Dictation={DictationControl}
        />
      }
    >
      {messages.length === 0 ? (
        <AgentIntroHeader
          title={app.title || t('apps_v3_preview_empty_title')}
          description={app.summary}
          icon={app.icon}
          colorIndex={app.colorIndex}
          createdBy={app.createdBy}
        />
      ) : (
        <div className={styles.runs} data-is-compared={runs.length > 1}>
          {runs.map(({ run, titleKey }) => (
            <section key={titleKey ?? ''} className={styles.run}>
              {titleKey && <h3 className={styles.title}>{t(titleKey)}</h3>}
              <RunMessages run={run} />
            </section>
          ))}
        </div>
      )}
    </Thread>
  );
}

function RunMessages({ run }: { run: RunStream }) {
  const { messages, isRunning, progressUpdates } = run;
  // A retry is offered after a failure of the newest message, and just for streams that have a
  // `retry` at all.
  const canRetry = run.retry !== undefined && messages.at(-1)?.status === 'error';
  const retry = useStableCallback(() => run.retry?.());
  // Keeps the same object while the messages change, so the list isn't given new handlers with
  // each update. An empty object means that no retry is offered.
  const handlers = useMemo<AnswerHandlers>(() => (canRetry ? { retry } : {}), [canRetry, retry]);
  // Checking `case` narrows the type before `value.text` is read. Right after a question the last
  // message is a `userMessage`, so `hasAnswerText` is false until an assistant message has text.
  const last = messages.at(-1)?.messageType;
  return (
    <ConversationMessageList
      messages={messages}
      handlers={handlers}
      progressComponent={
        isRunning && (
          <ServerDrivenProgress
            updates={progressUpdates}
            isWaitingForResponse
            hasAnswerText={last?.case === 'assistantMessage' && last.value.text !== ''}
          />
        )
      }
    />
  );
}
