import { getDefaultStore } from 'jotai';
import type { ChatNavigationState } from '#chat-model/launch-request.ts';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { chatAttachments } from '../assistant/chat-parts.ts';

type UnsentWork = Pick<ChatNavigationState, 'unsentText' | 'unsentSources'>;

/** Takes what was written and attached in a chat and not sent, for another window that goes on with it. */
export function takeUnsent(conversationId: string): UnsentWork {
  const store = getDefaultStore();
  const textAtom = unsentTextAtom(conversationId);
  const unsentText = store.get(textAtom);
  store.set(textAtom, '');
  return { unsentText, unsentSources: chatAttachments?.takeUnsent(conversationId) ?? [] };
}

/** @returns whether there was anything. */
export function putUnsent(
  conversationId: string,
  { unsentText = '', unsentSources = [] }: UnsentWork,
): boolean {
  // The text may have come by way of the disk.
  getDefaultStore().set(unsentTextAtom(conversationId), (written) =>
    written.includes(unsentText) ? written : [written, unsentText].filter(Boolean).join('\n'),
  );
  chatAttachments?.addSources(conversationId, unsentSources, 'message');
  return unsentText !== '' || unsentSources.length > 0;
}
