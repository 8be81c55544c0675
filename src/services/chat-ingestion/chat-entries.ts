import { v5 as nameBasedId } from 'uuid';
import { blankSearchResult } from '#api/blank-search-result.ts';
import { localConnectorInfos } from '#services/connectors/local-connectors.ts';
import type { WharlIndexEntry } from '#services/wharl/contract.ts';
import { chatAppOrigin } from '#typeahead/is-on-this-machine.ts';
import { type ChannelMessage, type ChatState, readChatState } from './chat-state.ts';
import { formatMessageText, isSkippedMessage } from './message-text.ts';

/** Characters of a message that stand for it in a list. */
const titleLength = 100;

/** What people have written, for the local index. `source` is where it was read. */
export function toChatEntries(record: unknown, source: string): WharlIndexEntry[] {
  const state = readChatState(record);
  return state.messages
    .filter(({ message }) => !isSkippedMessage(message, state))
    .flatMap((message) => toEntry(message, state, source));
}

function toEntry(
  { channelId, message }: ChannelMessage,
  state: ChatState,
  source: string,
): WharlIndexEntry[] {
  const channelName = textOf(state.channels[channelId]?.name);
  const text = formatMessageText(message, { id: channelId, name: channelName }, state).trim();
  const time = textOf(message.ts);
  // Neither an emoji nor a reaction can be found by anybody.
  if (!time || !/[\p{L}\p{N}]/u.test(text)) return [];
  const sentAt = Math.round(Number(time) * 1000) || null;
  const query = new URLSearchParams({ channel: channelId, message_ts: time });
  return [
    {
      searchResult: {
        ...blankSearchResult,
        uuid: nameBasedId(`${channelId}:${time}`, 'a5b9f5c2-54ce-4e0c-9c39-7a1d0a3c6f18'),
        title: text.length > titleLength ? `${text.slice(0, titleLength).trimEnd()}…` : text,
        description: text,
        url: `https://slack.com/app_redirect?${query}`,
        recordType: { '.tag': 'message' },
        connectorInfo: localConnectorInfos.chatApplication,
        updatedAtMs: sentAt,
        providerUpdateAtMs: sentAt,
        providerCreatedAtMs: sentAt,
        sender: { displayName: textOf(state.members[String(message.user)]?.real_name) ?? '' },
        channel: { id: channelId, ...(channelName && { name: channelName }) },
        dataSource: { origin: chatAppOrigin, source },
      },
      contentToIndex: channelName ? `${text} #${channelName}` : text,
    },
  ];
}

function textOf(value: unknown): string | undefined {
  return typeof value === 'string' && value ? value : undefined;
}
