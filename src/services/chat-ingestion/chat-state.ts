import { isRecord } from '#mesh/is-record.ts';

/** What the chat app has stored of itself, as far as it is of use. Any of it may be of another form. */
export interface ChatState {
  /** People by user id. */
  members: Readonly<Record<string, { is_bot?: unknown; real_name?: unknown } | undefined>>;
  /** Channels by their id. */
  channels: Readonly<Record<string, { name?: unknown } | undefined>>;
  messages: readonly ChannelMessage[];
}

export interface ChannelMessage {
  channelId: string;
  message: ChatMessage;
}

export interface ChatMessage {
  /** When it was sent: seconds since the epoch with a fraction, as a text. Unique in its channel. */
  ts?: unknown;
  user?: unknown;
  username?: unknown;
  user_profile?: { is_bot?: unknown };
  subtype?: unknown;
  bot_id?: unknown;
  bot_profile?: unknown;
  app_id?: unknown;
  hidden?: unknown;
  text?: unknown;
  attachments?: unknown;
  files?: unknown;
}

/** From the first record of the app's store, where messages lie in lists or records by channel. */
export function readChatState(record: unknown): ChatState {
  const state = isRecord(record) ? record : {};
  const recordsIn = (value: unknown) =>
    Object.fromEntries(
      Object.entries(isRecord(value) ? value : {}).filter((entry) => isRecord(entry[1])),
    ) as Record<string, Record<string, unknown>>;
  return {
    members: recordsIn(state.members),
    channels: recordsIn(state.channels),
    messages: Object.entries(recordsIn(state.messages)).flatMap(([channelId, messages]) =>
      Object.values(recordsIn(messages)).map((message) => ({ channelId, message })),
    ),
  };
}
