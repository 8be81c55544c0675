import { atom, useAtomValue, useStore } from 'jotai';
import { useMemo } from 'react';
import type { AnswerComparison } from '#chat-model/compare-pane.ts';
import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { followedBy } from '#ui/page/followed.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { messageOnItsWayAtom, messageOptionsAtom } from '../assistant/chat-state.ts';
import { postToService } from '../assistant/submit-message.ts';
import { compareModeAtom } from './compare-mode.ts';

const log = tagged('chat-compare');

const comparisonAtom = followedBy((id: string) => get('conversation').observeComparison(id));
const noComparisonAtom = atom(null);

export interface ChatComparison {
  /** Both answers to the last question, while the user has still to choose. */
  comparison: AnswerComparison | undefined;
  isAnswering: boolean;
  /** In place of the service's, while questions go to two assistants. */
  post: ((request: PostMessageRequest) => void) | undefined;
}

/** Lets two assistants answer what the user asks in a chat. This much is there in every chat. */
export function useComparison(conversationId: string): ChatComparison {
  const store = useStore();
  const isOffered = useFeatureEnabled('vesk_2025_12_10_compare_mode_menu', false);
  const mode = useAtomValue(compareModeAtom);
  const found = useAtomValue(isOffered ? comparisonAtom(conversationId) : noComparisonAtom);
  const { message } = useAtomValue(messageOnItsWayAtom(conversationId)) ?? {};
  // Who asks on has chosen, though the service doesn't know it yet.
  const isOver = found && message?.timestamp && found[1].askedAt < message.timestamp.getTime();
  const comparison = (!isOver && found) || undefined;
  const post = useStableCallback((request: PostMessageRequest) => {
    // Who answers is part of the chat, as for a draft.
    const hasOwnAgent = Boolean(store.get(messageOptionsAtom(conversationId)).agentIds?.length);
    if (hasOwnAgent || !isPlainQuestion(request)) return postToService(request);
    import('./choose-answerers.ts')
      .then(({ chooseAnswerers }) => {
        const { model, agentIds, ...question } = request;
        const picked = { ...(model && { model }), ...(agentIds && { agentIds }) };
        const [first, second] = chooseAnswerers(mode, picked);
        return getp('conversation').postComparedMessage({ ...question, ...first }, second);
      })
      .catch((error: unknown) => {
        log.errorRemoteNoPii('A question to two assistants has failed', error);
      });
  });
  const isOn = isOffered && mode.by !== undefined;
  return useMemo(
    () => ({
      comparison,
      isAnswering: comparison?.some(({ endedAt }) => endedAt === undefined) ?? false,
      post: isOn ? post : undefined,
    }),
    [comparison, isOn, post],
  );
}

/** What belongs to something else that was said before goes to whoever has said it. */
function isPlainQuestion(request: PostMessageRequest): boolean {
  const { messageType = 'userMessage', flairAction, toolResponses, sharingToken } = request;
  return messageType === 'userMessage' && !flairAction && !toolResponses && !sharingToken;
}
