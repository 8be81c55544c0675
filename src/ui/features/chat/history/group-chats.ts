/*
 * Sorts chats into groups by age and filters them by words. Both work on the metadata alone and
 * leave the given array as it is.
 */
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { daysSince } from '#i18n/time-text.ts';

export interface ChatGroup {
  titleKey: PlainMessageKey;
  chats: ConversationMetadata[];
}

/** The history by age, newest first; pinned chats come before all others. */
export function groupChats(chats: readonly ConversationMetadata[], now = new Date()): ChatGroup[] {
  // One group for each title, in the same order, because `groupOf` answers with an index into
  // `groupTitles`. Chats aren't sorted here: within a group they keep the order they came in.
  const groups: ChatGroup[] = groupTitles.map((titleKey) => ({ titleKey, chats: [] }));
  for (const chat of chats) groups[groupOf(chat, now)]?.chats.push(chat);
  return groups.filter((group) => group.chats.length > 0);
}

/**
 * Moving or adding a title means changing the numbers in `groupOf` too.
 */
const groupTitles: readonly PlainMessageKey[] = [
  'pinned_conversations',
  'assist_conversation_list_modal_title_today',
  'assist_conversation_list_modal_title_yesterday',
  'assist_conversation_list_modal_title_previous_30_days',
  'older_than_30_days',
];

function groupOf({ pinnedTs, updated, created }: ConversationMetadata, now: Date): number {
  if (pinnedTs) return 0;
  const date = updated ?? created;
  // A chat without any date counts as old.
  if (!date) return 4;
  const days = daysSince(date, now);
  // A date ahead of `now` counts as today.
  if (days <= 0) return 1;
  if (days === 1) return 2;
  // 30 days give group 3, 31 days give group 4.
  return days <= 30 ? 3 : 4;
}

/** Chats in whose title or last answer all words are found. */
export function findChats(
  chats: readonly ConversationMetadata[],
  query: string,
): readonly ConversationMetadata[] {
  return query.trim()
    ? chats.filter(({ title, preview }) => isFound(`${title} ${preview}`, query))
    : chats;
}

export function isFound(text: string, query: string): boolean {
  const folded = fold(text);
  // A space at either end of the query yields an empty word, which every text includes, so it does
  // no harm.
  return fold(query)
    .split(/\s+/)
    .every((word) => folded.includes(word));
}

/** "Sørensen" is found by "sorensen", "Café" by "cafe". */
function fold(text: string): string {
  // NFD splits "é" into "e" and a mark, which is then removed. "ø" has no such parts and needs its
  // own replacement.
  return text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().replaceAll('ø', 'o');
}
