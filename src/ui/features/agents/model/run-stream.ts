import { useCallback, useEffect, useRef, useState } from 'react';
import type { Subscription } from 'rxjs';
import type { ConversationMessage, ProgressUpdate } from '#chat-model/conversation.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { get } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { RunRequest } from '#services/agentic-apps/contract.ts';
import { askRun, failRun, growRun, type RunState, settleRun } from './run-state.ts';

const log = tagged('agent-runs');

export interface RunStreamOptions
  extends Pick<RunRequest, 'appId' | 'versionId' | 'runType' | 'executionAdapter'> {
  /** A run that goes on here, with what was said in it. Only read at first. */
  initial?: { runId?: string | undefined; messages: readonly ConversationMessage[] } | undefined;
}

export interface RunStream {
  messages: readonly ConversationMessage[];
  isRunning: boolean;
  progressUpdates: readonly ProgressUpdate[];
  /** Puts a question, which may be empty: the agent knows its task. */
  ask: (input: string, attachments?: SourceDocument[]) => void;
  /** Ends the answer. What has been said stays. */
  stop: () => void;
  /** Asks the last question again. Absent before the first one. */
  retry: (() => void) | undefined;
}

/** A run that only its page shows, such as a try in the builder: it ends with the page. */
export function useRunAppStream({ initial, ...run }: RunStreamOptions): RunStream {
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
    setState(askRun(before, input, attachments));
    stream.current = get('agentic-apps')
      .runApp({ ...run, input, attachments, ...(before.runId && { runId: before.runId }) })
      .subscribe({
        next: (snapshot) => setState((shown) => growRun(shown, before, snapshot)),
        error(error: unknown) {
          log.errorLocal('RunApp stream error', error);
          setState((shown) => failRun(shown));
        },
        complete: () => setState(settleRun),
      });
  };
  const stop = useCallback(() => {
    stream.current?.unsubscribe();
    setState(settleRun);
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
