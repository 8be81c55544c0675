import { type Atom, atom, getDefaultStore } from 'jotai';
import { getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { attachmentsToRepeat } from '#chat-model/repeated-attachments.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { resolveSourceAttachments } from '../contents/resolve-attachments.ts';
import { sourcesOf } from './conversation-sources.ts';

export interface SourcesToSend {
  attachments: SourceDocument[];
  /** Call it when the message is on its way: what it took along doesn't go with the next one. */
  onSent: () => void;
}

/** What the next message of a conversation takes along, with what earlier ones brought. */
export async function takeSourcesAlong(
  conversationId: string,
  messages: readonly ConversationMessage[],
): Promise<SourcesToSend> {
  const { addedAtom, scopedAtom, areLeavingAtom, getExpected, remove } = sourcesOf(conversationId);
  const store = getDefaultStore();
  const count = store.get(addedAtom).length + store.get(scopedAtom).length;
  // Most messages take nothing along, and each change draws the composer anew.
  if (getExpected() || count > 0) store.set(areLeavingAtom, true);
  try {
    while (getExpected()) await getExpected();
    const added = store.get(addedAtom);
    const attachments = await resolveSourceAttachments([...added, ...store.get(scopedAtom)]);
    return {
      attachments: [...attachments, ...attachmentsToRepeat(messages, attachments)],
      onSent() {
        for (const source of added) remove(getChatSourceUuid(source) ?? '');
      },
    };
  } finally {
    store.set(areLeavingAtom, false);
  }
}

/** Whether there is something to take along, and whether some of it is still on its way here. */
export function promptSourcesAtom(
  conversationId: string,
): Atom<{ count: number; isReading: boolean; failureCount: number }> {
  const { addedAtom, areLeavingAtom, uploads } = sourcesOf(conversationId);
  return atom((get) => ({
    // Sources that hold for the whole chat are nothing to send by themselves.
    count: get(addedAtom).length,
    isReading: get(uploads.pendingAtom).length > 0 || get(areLeavingAtom),
    failureCount: get(uploads.errorsAtom).length,
  }));
}
