/*
 * Carries out the pending tool calls of an agent and keeps a status for each one that was started
 * or cancelled. There are two ways out: runToolCalls executes the calls and submits the replies
 * itself, while cancelToolCalls only marks them and returns the replies for the caller to send.
 * The statuses are stored with a key made of the agent and the call ids, so those of an earlier
 * set are ignored without an effect that resets them.
 */
import { useMemo, useState } from 'react';
import type { ConversationMessage, ToolCall, ToolMessage } from '#chat-model/conversation.ts';
import { cancelToolCall, replyToToolCall } from '#chat-model/pending-tool-calls.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { runFileOperationToolCall } from './run-file-operation.ts';

const log = tagged('useToolCallsRunner');

/** Without one, the call waits for the user. */
export type ToolCallStatus = 'running' | 'success' | 'error' | 'cancelled';

export interface ToolCallState {
  toolCall: ToolCall;
  status?: ToolCallStatus;
}

/** What the user's message takes along when they write instead of agreeing. */
export interface CancelledToolCalls {
  toolMessages: ToolMessage[];
  agentId: string | undefined;
}

export interface ToolCallsRunner {
  /** By the id of the call. */
  toolCalls: ReadonlyMap<string, ToolCallState>;
  runToolCalls: () => Promise<void>;
  /** Takes back all calls that wait; undefined when none did. */
  cancelToolCalls: () => CancelledToolCalls | undefined;
  submitToolResponse: (replies: ToolMessage[], agentId?: string) => Promise<void>;
  getToolResponseInHistory: (toolCallId: string) => ToolMessage | undefined;
}

/** Runs what the assistant asks of this machine, one call after the other. */
export function useToolCallsRunner(
  agentId: string | undefined,
  pending: readonly ToolCall[],
  submitToolResponse: ToolCallsRunner['submitToolResponse'],
  messages: readonly ConversationMessage[],
): ToolCallsRunner {
  // Agent 'files' with calls a and b gives 'files a b'. A new array with the same ids gives the
  // same key, so the statuses outlast a render.
  const key = [agentId, ...pending.map(({ id }) => id)].join(' ');
  const [statuses, setStatuses] = useState<Statuses>({ key, byId: {} });
  // Other calls, or another agent, begin anew.
  const byId = statuses.key === key ? statuses.byId : {};
  // Works on the latest state, as several notes can be made before the next render; reading `byId`
  // here instead would lose some of them.
  const note = (id: string, status: ToolCallStatus) =>
    setStatuses((known) => ({
      key,
      byId: { ...(known.key === key ? known.byId : {}), [id]: status },
    }));

  const runToolCalls = useStableCallback(async () => {
    const replies: ToolMessage[] = [];
    for (const toolCall of pending) {
      note(toolCall.id, 'running');
      try {
        // The reply is added only once the operation has succeeded, so a failing call gets just
        // the one from the catch block.
        replies.push(replyToToolCall(toolCall, await runFileOperationToolCall(toolCall)));
        note(toolCall.id, 'success');
      } catch (error) {
        note(toolCall.id, 'error');
        log.errorRemoteNoPii('runToolCall failed', ensureErrorObject(error));
        replies.push(
          replyToToolCall(toolCall, `Error running tool call: ${toolCall.function.name}`),
        );
        // What comes next may build upon it.
        break;
      }
    }
    // Reached after a failure too, so the assistant learns of it. If the second of three calls
    // fails, two replies go out.
    await submitToolResponse(replies, agentId);
  });
  const cancelToolCalls = useStableCallback(() => {
    if (pending.length === 0) return undefined;
    for (const { id } of pending) note(id, 'cancelled');
    return { toolMessages: pending.map(cancelToolCall), agentId };
  });

  return {
    toolCalls: useMemo(
      () =>
        new Map(
          pending.map((toolCall) => {
            // The property is left out while there is no status, which is how a waiting call is
            // told from the others.
            const status = byId[toolCall.id];
            return [toolCall.id, { toolCall, ...(status && { status }) }];
          }),
        ),
      [pending, byId],
    ),
    runToolCalls,
    cancelToolCalls,
    submitToolResponse,
    // Takes the first reply with that id, in the order of the messages.
    getToolResponseInHistory: (toolCallId) => {
      for (const { messageType } of messages) {
        if (messageType.case === 'toolMessage' && messageType.value.toolCallId === toolCallId) {
          return messageType.value;
        }
      }
      return undefined;
    },
  };
}

interface Statuses {
  key: string;
  byId: Readonly<Record<string, ToolCallStatus>>;
}
