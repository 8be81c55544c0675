import { useCallback, useEffect, useMemo, useState } from 'react';
import { getChatSourceUuid } from '#chat-model/chat-source.ts';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { type Chat, launchChat } from '#ui/features/chat/entry.ts';
import { sourcesOf } from '#ui/features/sources/entry.ts';
import { useCurrentStackItems } from '#ui/features/stacks/entry.ts';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import { keptByConversation } from '#ui/thread/kept-by-conversation.ts';
import { webAddressOf } from '../items/item-kind.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { type FoundSources, findChatSources, mostSources } from './chat-sources.ts';
import { reportChatFailure } from './report-chat-failure.ts';

/** What each chat was told to read: addresses by the ids of their sources. It may be opened again. */
const toldTo = keptByConversation(
  () => new Map<string, string | undefined>(),
  () => false,
);

/**
 * Tells a chat which stack it is about and what the assistant can read of it, as that changes.
 * Answers whether there is nothing that it could read.
 */
export function useStackKnowledge(chat: Chat | undefined): boolean {
  const { stack, shareId } = useStackPage();
  const items = useCurrentStackItems();
  const [found, setFound] = useState<FoundSources & { onTold: () => void }>();
  const readable = useMemo(() => items?.filter(webAddressOf).slice(0, mostSources), [items]);
  const urls = readable?.map(({ url }) => url).join('\n');
  // Once: of some links nothing is ever known.
  const [soughtAgain, setSoughtAgain] = useState<string>();
  const isSecondLook = soughtAgain === urls;
  const lookAgain = useCallback(() => setSoughtAgain(urls), [urls]);
  useWhenCloudIsBack(found?.isWhole === false && !isSecondLook ? lookAgain : undefined);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other changes of items are none for the chat.
  useEffect(() => {
    if (!chat || !readable) return;
    const told = toldTo(chat.conversationId);
    for (const [uuid, url] of told) {
      if (items?.some((item) => item.url === url)) continue;
      told.delete(uuid);
      sourcesOf(chat.conversationId).remove(uuid);
    }
    let isCurrent = true;
    // A question that is asked at once is about the stack as well.
    const { promise, resolve } = Promise.withResolvers<void>();
    sourcesOf(chat.conversationId).expect(promise);
    void findChatSources(readable).then((next) => {
      if (isCurrent) setFound({ ...next, onTold: resolve });
    });
    return () => {
      isCurrent = false;
      resolve();
    };
  }, [chat, urls, isSecondLook]);

  const { namespace_id: namespaceId = '', stack_data: { name: stackName = '' } = {} } = stack ?? {};
  useEffect(() => {
    if (!chat) return;
    const told = toldTo(chat.conversationId);
    // What the user has taken out of the chat doesn't come back.
    const chatSources = (found?.sources ?? []).filter((source) => {
      const uuid = getChatSourceUuid(source);
      if (!uuid || told.has(uuid)) return false;
      told.set(uuid, source.type === 'stack_item' ? source.stackItem.url : undefined);
      return true;
    });
    const scenarioMeta = { type: 'stack', namespaceId, sharingId: shareId, stackName };
    // The keyboard stays where it is.
    const calm = { ...chat, focusInput() {} };
    launchChat(calm, createChatLaunchRequest('stack_chat', { chatSources, scenarioMeta }))
      .catch(reportChatFailure)
      .finally(found?.onTold);
  }, [chat, found, namespaceId, shareId, stackName]);
  return found?.isUnreadable ?? false;
}
