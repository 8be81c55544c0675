import { atom, type PrimitiveAtom } from 'jotai';

const texts = new Map<string, PrimitiveAtom<string>>();

/** What is written and not sent in a conversation, as long as the window lives. */
export function unsentTextAtom(conversationId: string): PrimitiveAtom<string> {
  const text = texts.get(conversationId) ?? atom('');
  texts.set(conversationId, text);
  return text;
}
