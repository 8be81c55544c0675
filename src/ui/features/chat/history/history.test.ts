/*
 * Checks how chats are put in groups by age and how a query picks among them, on small chats made
 * by one helper.
 */
import { expect, it } from 'vitest';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import { findChats, groupChats } from './group-chats.ts';

/**
 * The title doubles as the id and is repeated in the preview. `others` is spread last, so it can
 * add fields or replace the ones above.
 */
const chat = (title: string, updated?: string, others = {}): ConversationMetadata => ({
  serverConversationId: title,
  title,
  preview: `About ${title}`,
  updated: updated ? new Date(updated) : undefined,
  ...others,
});

it('groups the history by days of the calendar, pinned chats first', () => {
  const chats = [
    chat('early today', '2026-03-10T00:01'),
    chat('late yesterday', '2026-03-09T23:59'),
    chat('last month', '2026-02-08T12:00'),
    chat('older', '2026-02-07T12:00'),
    chat('pinned', '2020-01-01', { pinnedTs: new Date() }),
    chat('undated'),
  ];
  // Passing the current time keeps the result the same on whatever day the test runs. Six minutes
  // lie between "late yesterday" and now, yet midnight parts them; "last month" is 30 calendar
  // days back and "older" 31.
  const groups = groupChats(chats, new Date('2026-03-10T00:05'));
  expect(groups.map((group) => group.chats.map(({ title }) => title))).toEqual([
    ['pinned'],
    ['early today'],
    ['late yesterday'],
    ['last month'],
    ['older', 'undated'],
  ]);
});

it.each([
  ['SORENSEN letter', ['Letter to Ms Sørensen']],
  ['about cafe', ['Café']],
  [' ', ['Letter to Ms Sørensen', 'Café']],
  ['tea', []],
])('finds "%s"', (query, titles) => {
  // "about" stands in the previews alone, so that case proves that they are searched, too.
  const chats = [chat('Letter to Ms Sørensen'), chat('Café')];
  expect(findChats(chats, query).map(({ title }) => title)).toEqual(titles);
});
