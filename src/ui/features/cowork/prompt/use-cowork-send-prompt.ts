/*
 * Sends a prompt and meanwhile offers it as an item of its own, so that the conversation can show
 * it before the session reports it. The number of questions decides when that item goes away. A
 * failure removes it, is told to the user and makes send resolve to false.
 */
import { useMemo, useState } from 'react';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { getp } from '#mesh/services.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { simulateFailure } from '../page/developer-switches.ts';
import { tellFailure } from '../page/report.ts';
import { type SendPrompt, toCollaborationMode } from './submission.ts';

type Question = Extract<CoworkItem, { type: 'userMessage' }>;

/**
 * Shared by all sessions on the page, so no two of these items get the same id.
 */
let count = 0;

/** Sends prompts to an open session, one at a time. Its model was settled when it was made. */
export function useCoworkSendPrompt(
  { id, agentModel }: CoworkSession,
  { questionCount, firstPrompt }: { questionCount: number; firstPrompt: string | undefined },
) {
  const [isSending, setIsSending] = useState(false);
  const [hasFailed, setHasFailed] = useState(false);
  /** The last prompt, with the number of questions that the session had before it. */
  const [sent, setSent] = useState<{ item: Question; before: number }>();
  const firstItem = useMemo(
    () => (firstPrompt ? toQuestion(firstPrompt) : undefined),
    [firstPrompt],
  );
  // A prompt sent when the session had 2 questions has `before` 2: it is shown while the count is
  // at most 2 and goes at 3.
  const latest = sent ?? (firstItem && { item: firstItem, before: 0 });

  return {
    isSending,
    hasFailed,
    forgetFailure: () => setHasFailed(false),
    /** What was just sent, until the session has it. */
    sentItem: latest && questionCount <= latest.before ? latest.item : undefined,
    send: useStableCallback<Parameters<SendPrompt>, ReturnType<SendPrompt>>(
      async ({ prompt, mode }, latest) => {
        if (isSending) return false;
        setIsSending(true);
        setHasFailed(false);
        // Shows the prompt as it was written, even if the parameter `latest`, which hides the
        // outer one, gives another text to send.
        setSent({ item: toQuestion(prompt), before: questionCount });
        try {
          simulateFailure('sendPrompt');
          const how = toCollaborationMode(mode, agentModel);
          await getp('cowork-agent').sessionSendPrompt(id, latest ? await latest() : prompt, how);
          return true;
        } catch (error) {
          // Has to go, or the count would never rise and the refused prompt would stay on the
          // screen.
          setSent(undefined);
          setHasFailed(true);
          tellFailure('cowork_send_message_failed', error);
          return false;
        } finally {
          setIsSending(false);
        }
      },
    ),
  };
}

function toQuestion(text: string): Question {
  return {
    type: 'userMessage',
    id: `optimistic-${count++}`,
    content: [{ type: 'text', text, text_elements: [] }],
  };
}
