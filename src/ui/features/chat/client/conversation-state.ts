import { useAtomValue } from 'jotai';
import { defer, filter, repeat, takeUntil, tap, timer } from 'rxjs';
import type { Conversation } from '#chat-model/conversation.ts';
import { get } from '#mesh/services.ts';
import { followedBy } from '#ui/page/followed.ts';

/** Milliseconds. A conversation that was put away is opened again by being followed. */
const followAgainMs = 100;

const conversationAtom = followedBy((id: string) =>
  defer(() => {
    let serverId: string | undefined;
    const deletions = get('conversation')
      .conversationsDeletingObservable()
      .pipe(
        filter(({ conversationIds: ids }) =>
          ids.some((deleted) => deleted === id || deleted === serverId),
        ),
      );
    return get('conversation')
      .observeConversation(id)
      .pipe(
        tap(({ serverConversationId }) => {
          serverId = serverConversationId || undefined;
        }),
        // The stream also ends when the service lets go of the conversation.
        repeat({ delay: () => timer(followAgainMs) }),
        takeUntil(deletions),
      );
  }),
);

/** A chat while it goes on. */
export function useConversation(id: string): {
  conversation: Conversation | undefined;
  isLoading: boolean;
} {
  const conversation = useAtomValue(conversationAtom(id));
  return { conversation, isLoading: !conversation };
}
