/*
 * Plays back a finished answer as if it were being written. One hook decides whether the chat
 * still has to be played, the other grows a length with the animation frames and cuts the answer
 * to it. The completion callback links them: it marks the conversation as played, which turns the
 * playback off.
 */
import { useEffect, useMemo, useState } from 'react';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';

/** Letters a second: as the assistant writes. */
const speed = 600;

/** New users find a chat that was written for them. Its answer comes as if it had just been asked for. */
export function useSeededOnboardingStreaming({
  conversationId,
  conversation,
}: {
  conversationId: string;
  conversation: Conversation | undefined;
}): {
  shouldSimulateStreaming: boolean;
  onSimulateStreamingComplete: () => void;
  showConnectorSuiteUpsell: boolean;
} {
  const [completedId, setCompletedId] = useState<string>();
  const isSeeded = conversation?.clientContext?.clientScenario === 'seeded_onboarding';
  const answers = isSeeded ? conversation.messages.filter(isAnswer) : [];
  // Only a chat with exactly one answer is played; once a second one is there, the messages show
  // whole.
  return {
    shouldSimulateStreaming: answers.length === 1 && completedId !== conversationId,
    onSimulateStreamingComplete: () => setCompletedId(conversationId),
    showConnectorSuiteUpsell: isSeeded,
  };
}

/** The messages with as much of the answer as would be there by now. */
export function useSimulatedStreaming(
  messages: ConversationMessage[],
  isOn: boolean,
  onComplete: () => void,
): ConversationMessage[] {
  const [length, setLength] = useState(0);
  const answer = isOn ? messages.find(isAnswer) : undefined;
  const wholeLength = answer?.messageType.value?.text.length ?? 0;
  const complete = useStableCallback(onComplete);
  useEffect(() => {
    if (!isOn) return;
    const startedAt = performance.now();
    let request = requestAnimationFrame(function grow(now) {
      // Reckoned from the time passed and not from the number of frames, so slow frames don't slow
      // the text: after 250 ms it is 150 letters.
      const next = Math.floor(((now - startedAt) / 1000) * speed);
      setLength(next);
      if (next < wholeLength) request = requestAnimationFrame(grow);
      else complete();
    });
    return () => cancelAnimationFrame(request);
  }, [isOn, wholeLength, complete]);
  return useMemo(
    () => (answer ? messages.map((it) => (it === answer ? cut(answer, length) : it)) : messages),
    [messages, answer, length],
  );
}

type Answer = ConversationMessage & {
  messageType: Extract<ConversationMessage['messageType'], { case: 'assistantMessage' }>;
};

function isAnswer(message: ConversationMessage): message is Answer {
  return message.messageType.case === 'assistantMessage';
}

/**
 * The status stays "streaming" even at full length, until the playback is turned off. A frame's
 * timestamp can lie slightly before startedAt and make the length negative; slice would then count
 * from the end and show nearly the whole text, hence the lower bound of 0.
 */
function cut(answer: Answer, length: number): ConversationMessage {
  const { value } = answer.messageType;
  return {
    ...answer,
    status: 'streaming',
    messageType: {
      case: 'assistantMessage',
      value: { ...value, text: value.text.slice(0, Math.max(0, length)) },
    },
  };
}
