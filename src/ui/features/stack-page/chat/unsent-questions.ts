import { getDefaultStore } from 'jotai';
import { getp } from '#mesh/services.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';

/** The chats that this window has begun beside each stack, by share id. The latest comes last. */
const begunBeside = new Map<string, readonly string[]>();

const hasUnsentText = (conversationId: string) =>
  getDefaultStore().get(unsentTextAtom(conversationId)).trim() !== '';

export function noteChatBeside(shareId: string, conversationId: string): void {
  const others = begunBeside.get(shareId)?.filter((id) => id !== conversationId) ?? [];
  begunBeside.set(shareId, [...others.filter(hasUnsentText), conversationId]);
}

/**
 * The latest chat beside a stack in which somebody has left a question half-written.
 *
 * @param isNewWanted the user wants to begin anew: only a chat in which nothing was said is as good as that.
 */
export async function findUnsentQuestion(
  shareId: string,
  isNewWanted: boolean,
): Promise<string | undefined> {
  const ids = begunBeside.get(shareId)?.filter(hasUnsentText).reverse() ?? [];
  if (!isNewWanted) return ids[0];
  for (const id of ids) {
    const known = await getp('conversation')
      .getConversation(id)
      .catch(() => undefined);
    if (known?.messages.length === 0) return id;
  }
  return undefined;
}
