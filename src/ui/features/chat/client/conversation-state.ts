import { atom, useAtomValue } from 'jotai';
import {
  animationFrames,
  defer,
  filter,
  map,
  type Observable,
  race,
  repeat,
  takeUntil,
  throttle,
  timer,
} from 'rxjs';
import type { Conversation } from '#chat-model/conversation.ts';
import { applyConversationChange } from '#chat-model/conversation-change.ts';
import { get } from '#mesh/services.ts';
import { followedBy } from '#ui/page/followed.ts';

/** Milliseconds. A conversation that was put away is opened again by being followed. */
const followAgainMs = 100;

const conversationAtom = followedBy((id: string) =>
  defer(() => {
    let conversation: Conversation | undefined;
    const deletions = get('conversation')
      .conversationsDeletingObservable()
      .pipe(
        filter(({ conversationIds: ids }) =>
          ids.some((it) => it === id || it === conversation?.serverConversationId),
        ),
      );
    return defer(() => {
      let isFirst = true;
      return get('conversation')
        .followConversation(id)
        .pipe(
          map((change) => {
            // The first one begins anew, whatever is shown.
            conversation = applyConversationChange(isFirst ? undefined : conversation, change);
            isFirst = false;
            return conversation;
          }),
        );
    }).pipe(
      // The stream also ends when the service lets go of the conversation.
      repeat({ delay: () => timer(followAgainMs) }),
      throttle(nextFrame, { leading: true, trailing: true }),
      takeUntil(deletions),
    );
  }),
);

/** Windows out of sight draw no frames, but go on. */
function nextFrame(): Observable<unknown> {
  return race(animationFrames(), timer(followAgainMs));
}

const noConversationAtom = atom(undefined);

/** A chat while it goes on. */
export function useConversation(id: string | undefined): {
  conversation: Conversation | undefined;
  isLoading: boolean;
} {
  const conversation = useAtomValue(id ? conversationAtom(id) : noConversationAtom);
  return { conversation, isLoading: !conversation };
}
