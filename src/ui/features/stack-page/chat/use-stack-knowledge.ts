import { useEffect, useMemo, useRef, useState } from 'react';
import { getChatSourceUuid } from '#chat-model/chat-source.ts';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { type Chat, launchChat } from '#ui/features/chat/entry.ts';
import { useCurrentStackItems } from '#ui/features/stacks/entry.ts';
import { webAddressOf } from '../items/item-kind.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { type FoundSources, findChatSources, mostSources } from './chat-sources.ts';
import { reportChatFailure } from './report-chat-failure.ts';

/**
 * Tells a chat which stack it is about and what the assistant can read of it, also of what is added later.
 * Answers whether there is nothing that it could read.
 */
export function useStackKnowledge(chat: Chat | undefined): boolean {
  const { stack, shareId } = useStackPage();
  const items = useCurrentStackItems();
  const [found, setFound] = useState<FoundSources>();
  const told = useRef(new Set<string | undefined>());

  const readable = useMemo(() => items?.filter(webAddressOf).slice(0, mostSources), [items]);
  const urls = readable?.map(({ url }) => url).join('\n');
  // biome-ignore lint/correctness/useExhaustiveDependencies: other changes of items are none for the chat.
  useEffect(() => {
    if (!chat || !readable) return;
    let isCurrent = true;
    void findChatSources(readable).then((next) => {
      if (isCurrent) setFound(next);
    });
    return () => {
      isCurrent = false;
    };
  }, [chat, urls]);

  const { namespace_id: namespaceId = '', stack_data: { name: stackName = '' } = {} } = stack ?? {};
  useEffect(() => {
    if (!chat) return;
    // What the user has taken out of the chat doesn't come back.
    const chatSources = (found?.sources ?? []).filter((source) => {
      const uuid = getChatSourceUuid(source);
      return !told.current.has(uuid) && told.current.add(uuid);
    });
    const scenarioMeta = { type: 'stack', namespaceId, sharingId: shareId, stackName };
    // The keyboard stays where it is.
    const calm = { ...chat, focusInput() {} };
    launchChat(calm, createChatLaunchRequest('stack_chat', { chatSources, scenarioMeta })).catch(
      reportChatFailure,
    );
  }, [chat, found, namespaceId, shareId, stackName]);
  return found?.isUnreadable ?? false;
}
