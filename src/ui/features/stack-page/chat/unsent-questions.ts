import { getDefaultStore } from 'jotai';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isListOfTexts, storedAtom } from '#ui/page/settings/stored-atom.ts';
import { putBack, unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';

const log = tagged('stack-chat');

/** The chats that this window has begun beside each stack, by share id. The latest comes last. */
const begunBeside = new Map<string, readonly string[]>();

type ChatsBeside = Readonly<Record<string, readonly string[]>>;
const isChatsBeside = (stored: unknown): stored is ChatsBeside =>
  isRecord(stored) && Object.values(stored).every(isListOfTexts);
/** The same for the next run: no list leads to a chat in which nothing was said. */
const storedBesideAtom = storedAtom<ChatsBeside>('stackChatsBeside', {}, isChatsBeside);
/** What the last run has left, until somebody looks at the stack. */
const leftBeside = new Map(Object.entries(getDefaultStore().get(storedBesideAtom)));

const hasUnsentText = (conversationId: string) =>
  getDefaultStore().get(unsentTextAtom(conversationId)).trim() !== '';

export function noteChatBeside(shareId: string, conversationId: string): void {
  const others = begunBeside.get(shareId)?.filter((id) => id !== conversationId) ?? [];
  begunBeside.set(shareId, [...others.filter(hasUnsentText), conversationId]);
  storeBegun(shareId);
}

/** For a stack that gets another share id. That of a new one is "". */
export function moveChatsBeside(from: string, to: string): void {
  const moved = begunBeside.get(from);
  if (!moved) return;
  begunBeside.delete(from);
  begunBeside.set(to, [...(begunBeside.get(to) ?? []), ...moved]);
  storeBegun(to);
}

/** @param openId the stack beside which a chat is open: somebody may begin to write there. */
function storeBegun(openId: string): void {
  const begun = [...begunBeside].filter(
    ([id, chats]) => id === openId || chats.some(hasUnsentText),
  );
  getDefaultStore().set(storedBesideAtom, Object.fromEntries([...leftBeside, ...begun]));
}

/** Puts what was half-written beside a stack when the application crashed into the field of a new chat. */
export async function takeLeftQuestions(shareId: string, conversationId: string): Promise<void> {
  const ids = leftBeside.get(shareId) ?? [];
  leftBeside.delete(shareId);
  const store = getDefaultStore();
  const textAtom = unsentTextAtom(conversationId);
  const service = getp('conversation');
  try {
    for (const id of ids) {
      const text = await service.getUnsentPrompt(id);
      if (!text) continue;
      putBack(text, (change) => store.set(textAtom, change));
      await service.keepUnsentPrompt(conversationId, store.get(textAtom), false);
      await service.keepUnsentPrompt(id, '', false);
    }
  } catch (error) {
    log.errorRemoteNoPii('A question that was half-written is lost', error);
  }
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
