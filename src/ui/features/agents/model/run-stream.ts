import { useCallback, useEffect, useRef, useState } from 'react';
import type { Subscription } from 'rxjs';
import type { ConversationMessage, ProgressUpdate } from '#chat-model/conversation.ts';
import { messageFromProto } from '#chat-model/message-conversion.ts';
import { buildPendingMessages } from '#chat-model/pending-messages.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { t } from '#i18n/i18n.ts';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { RunRequest, RunSnapshot } from '#services/agentic-apps/contract.ts';

const log = tagged('agent-runs');

export interface RunStreamOptions
  extends Pick<RunRequest, 'appId' | 'versionId' | 'runType' | 'executionAdapter'> {
  /** A run that goes on, and what was said in it. Read once. */
  initial?: { runId?: string | undefined; messages: readonly ConversationMessage[] } | undefined;
}

export interface RunStream {
  messages: readonly ConversationMessage[];
  isRunning: boolean;
  progressUpdates: readonly ProgressUpdate[];
  /** The question may be empty: the agent knows its task. */
  ask: (input: string, attachments?: SourceDocument[]) => void;
  /** What has been said stays. */
  stop: () => void;
  /** Asks the last question again. Absent before the first one. */
  retry: (() => void) | undefined;
}

interface RunState {
  runId?: string | undefined;
  messages: readonly ConversationMessage[];
  isRunning: boolean;
  progressUpdates: readonly ProgressUpdate[];
}

/** A run that only its page shows, such as a try in the builder: it ends with the page. */
export function useRunStream({ initial, ...run }: RunStreamOptions): RunStream {
  const [state, setState] = useState<RunState>({
    runId: initial?.runId,
    messages: initial?.messages ?? [],
    isRunning: false,
    progressUpdates: [],
  });
  const stream = useRef<Subscription>(undefined);
  const lastTurn = useRef<{ before: RunState; input: string; attachments: SourceDocument[] }>(
    undefined,
  );
  useEffect(() => () => stream.current?.unsubscribe(), []);

  const begin = (before: RunState, input: string, attachments: SourceDocument[]) => {
    lastTurn.current = { before, input, attachments };
    stream.current?.unsubscribe();
    const { pendingMessage } = buildPendingMessages({
      conversationId: '',
      message: input,
      attachments,
    });
    const question = pendingMessage ? [pendingMessage] : [];
    setState({
      ...before,
      messages: [...before.messages, ...question],
      isRunning: true,
      progressUpdates: [],
    });
    stream.current = get('agentic-apps')
      .runApp({ ...run, input, attachments, ...(before.runId && { runId: before.runId }) })
      .subscribe({
        next: (snapshot) => setState((shown) => grow(shown, before, snapshot)),
        error(error: unknown) {
          void log.errorLocal('RunApp stream error', error);
          setState((shown) => fail(shown));
        },
        complete: () => setState(settle),
      });
  };
  const stop = useCallback(() => {
    stream.current?.unsubscribe();
    setState(settle);
  }, []);
  return {
    messages: state.messages,
    isRunning: state.isRunning,
    progressUpdates: state.progressUpdates,
    ask: (input, attachments = []) => begin(state, input, attachments),
    stop,
    retry:
      lastTurn.current &&
      (() => {
        const turn = lastTurn.current;
        // A run that has begun goes on: only its last question is asked once more.
        if (turn) begin({ ...turn.before, runId: state.runId }, turn.input, turn.attachments);
      }),
  };
}

/** What the run has said so far never gets less. */
function grow(shown: RunState, before: RunState, snapshot: RunSnapshot): RunState {
  const { length } = snapshot.messages;
  const turn = snapshot.messages.map((message, index) =>
    messageFromProto(message, index === length - 1 ? 'streaming' : 'success'),
  );
  const messages = [...before.messages, ...turn];
  return {
    runId: snapshot.runId || shown.runId,
    messages: messages.length < shown.messages.length ? shown.messages : messages,
    isRunning: true,
    progressUpdates: snapshot.progressUpdates.length
      ? snapshot.progressUpdates
      : shown.progressUpdates,
  };
}

function settle(shown: RunState): RunState {
  return { ...shown, isRunning: false, messages: shown.messages.map(endMessage) };
}

function endMessage(message: ConversationMessage): ConversationMessage {
  const isOpen = message.status === 'streaming' || message.status === 'pending';
  return isOpen ? { ...message, status: 'success' } : message;
}

function fail(shown: RunState): RunState {
  const settled = settle(shown);
  const { pendingMessage } = buildPendingMessages({
    conversationId: '',
    messageType: 'assistantMessage',
    message: t('compare_mode_error_default'),
  });
  if (!pendingMessage) return settled;
  const failure: ConversationMessage = { ...pendingMessage, status: 'error' };
  return { ...settled, messages: [...settled.messages, failure] };
}
