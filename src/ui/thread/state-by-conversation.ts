import { atom, type PrimitiveAtom } from 'jotai';

/**
 * Something that this window keeps for each conversation until it closes:
 *
 *     const unsentTextAtom = stateByConversation('');
 *     const [text, setText] = useAtom(unsentTextAtom(conversationId));
 */
export function stateByConversation<Value>(
  initial: Value,
): (conversationId: string) => PrimitiveAtom<Value> {
  const states = new Map<string, PrimitiveAtom<Value>>();
  return (conversationId) => {
    const state = states.get(conversationId) ?? atom(initial);
    states.set(conversationId, state);
    return state;
  };
}
