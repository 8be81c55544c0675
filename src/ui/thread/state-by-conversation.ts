import type { PrimitiveAtom } from 'jotai';
import { isInUse, keptByConversation, keptState } from './kept-by-conversation.ts';

/**
 * Something that this window keeps for each conversation until it closes:
 *
 *     const unsentTextAtom = stateByConversation('');
 *     const [text, setText] = useAtom(unsentTextAtom(conversationId));
 */
export function stateByConversation<Value>(
  initial: Value,
): (conversationId: string) => PrimitiveAtom<Value> {
  return keptByConversation(() => keptState(initial), isInUse);
}
