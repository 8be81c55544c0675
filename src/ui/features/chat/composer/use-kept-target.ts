import { useEffect, useRef } from 'react';
import { record, text } from '#api/readers/fields.ts';
import type { SearchParams } from '#chat-model/post-message.ts';
import { KeptWork } from '#ui/thread/prompt/kept-work.ts';
import type { Chat } from '../chat-part.ts';

type SearchTarget = SearchParams['searchTarget'];

/**
 * Who narrows a chat to some sources counts on it the next day, too: what else the assistant finds may be nothing
 * for those whom the answers are for.
 *
 * @param targets the first one is that of every new chat.
 * @returns chooses one for this chat.
 */
export function useKeptTarget(
  { conversationId, messageOptions, setMessageOptions }: Chat,
  targets: readonly SearchTarget[],
): (target: SearchTarget) => void {
  const isTemporary = messageOptions.skipPersistence ?? false;
  const work = useRef<KeptWork>(undefined);
  useEffect(() => {
    const kept = new KeptWork(`search-target-${conversationId}`);
    work.current = kept;
    if (isTemporary) return kept.forget();
    let isGone = false;
    void kept.left.then((left) => {
      const name = text(record(left)?.target);
      const searchTarget = targets.find((target) => target.case === name);
      if (isGone || !searchTarget) return;
      setMessageOptions((options) => ({ searchParams: { searchTarget }, ...options }));
    });
    return () => {
      isGone = true;
    };
  }, [conversationId, isTemporary, setMessageOptions, targets]);
  return (searchTarget) => {
    setMessageOptions((options) => ({ ...options, searchParams: { searchTarget } }));
    if (isTemporary) return;
    if (searchTarget.case === targets[0]?.case) work.current?.forget();
    else work.current?.keep({ target: searchTarget.case });
  };
}
