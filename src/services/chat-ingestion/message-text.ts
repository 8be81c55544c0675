import { isRecord } from '#mesh/is-record.ts';
import { decodeReferences } from '#runtime/text/decode-references.ts';
import type { ChatMessage, ChatState } from './chat-state.ts';
import { emojiByName } from './emoji-names.ts';

/** What the app itself writes into a channel when somebody comes, goes or changes something. */
const eventSubtypes: ReadonlySet<unknown> = new Set([
  ...['channel_join', 'channel_leave', 'channel_topic', 'channel_purpose', 'channel_name'],
  ...['channel_archive', 'channel_unarchive', 'group_join', 'group_leave', 'group_topic'],
  ...['group_purpose', 'group_name', 'group_archive', 'group_unarchive', 'pinned_item'],
  ...['unpinned_item', 'reminder_add', 'tombstone', 'message_deleted', 'message_changed'],
  ...['bot_add', 'bot_remove', 'sh_room_created', 'huddle_thread'],
]);

/** Whether a message was written by no person, or says nothing. */
export function isSkippedMessage(
  message: ChatMessage | undefined,
  { members }: Pick<ChatState, 'members'>,
): boolean {
  if (!message) return true;
  const { user, username, user_profile, subtype, text } = message;
  return Boolean(
    members[String(user)]?.is_bot ||
      user_profile?.is_bot ||
      user === 'USLACKBOT' ||
      (typeof username === 'string' && /slackbot/i.test(username)) ||
      subtype === 'bot_message' ||
      subtype === 'slackbot_response' ||
      message.bot_id ||
      message.bot_profile ||
      message.app_id ||
      message.hidden ||
      eventSubtypes.has(subtype) ||
      typeof text !== 'string' ||
      !text.trim(),
  );
}

/** The message as people read it, with names in place of ids. */
export function formatMessageText(
  message: ChatMessage,
  channel: { id: string; name?: string | undefined },
  { members, channels }: Pick<ChatState, 'members' | 'channels'>,
): string {
  const titles = titlesOfLinks(message);
  return (
    decodeReferences(withoutCalls(String(message.text ?? '')))
      .replace(/<@([A-Z0-9]+)>/g, (_, id) => nameOf(members[id]?.real_name) ?? '👤')
      .replace(/([([]?)<#([A-Z0-9]+)(?:\|([^>]*))?>([)\]]?)/g, (_, _open, id, given) =>
        channelMention(given || nameOf(channels[id]?.name), id, channel),
      )
      .replace(/<(https?:\/\/[^|>]*)(?:\|([^>]*))?>/g, (_, address, label) => label || address)
      .replace(/\s{2,}/g, ' ')
      .replace(/https?:\/\/[^\s<>]+/g, (address) => titles.get(linkKey(address)) ?? '🔗')
      // What an app puts before the text, such as "[JIRA] ".
      .replace(/^\[[^\]]*\]\s+/, '')
      .replace(/:([a-z0-9_+-]+):/gi, (_, name) => emojiOf(name))
  );
}

/** Calls to a whole group: "<!here>" is "@here" for people. */
function withoutCalls(text: string): string {
  return text.replace(/<!([a-z]+)[^|>]*(?:\|([^>]*))?>/g, (_, name, label) => label || `@${name}`);
}

function channelMention(
  known: string | undefined,
  id: string,
  channel: { id: string; name?: string | undefined },
): string {
  const name = known ?? (id === channel.id ? channel.name : undefined);
  return name ? `#${name}` : '';
}

function emojiOf(name: string): string {
  return emojiByName.get(name) ?? (/smil(?:e|ing)/.test(name) ? '🙂' : '');
}

/** What attachments and files say that the addresses of the message lead to. */
function titlesOfLinks({ attachments, files }: ChatMessage): ReadonlyMap<string, string> {
  const titles = new Map<string, string>();
  const note = (things: unknown, names: readonly string[], addresses: readonly string[]) => {
    for (const thing of Array.isArray(things) ? things.filter(isRecord) : []) {
      const title = names.map((name) => nameOf(thing[name])).find(Boolean);
      for (const name of addresses) {
        const address = thing[name];
        if (title && typeof address === 'string') titles.set(linkKey(address), title);
      }
    }
  };
  note(
    attachments,
    ['title'],
    ['title_link', 'from_url', 'original_url', 'service_url', 'app_unfurl_url'],
  );
  note(
    files,
    ['title', 'name'],
    ['permalink', 'permalink_public', 'url_private', 'url_private_download'],
  );
  return titles;
}

/** A key that is the same for addresses which differ only in how they are written. */
function linkKey(address: string): string {
  const url = URL.parse(address);
  if (!url) return address;
  return `${url.host}${url.pathname.replace(/\/$/, '')}${url.search}`;
}

function nameOf(value: unknown): string | undefined {
  return typeof value === 'string' && value.trim() ? value : undefined;
}
