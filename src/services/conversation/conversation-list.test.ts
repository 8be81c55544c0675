/*
 * Tests the cached conversation list against a server made of mocks and a store that is the
 * variable kept. Before each test the mocks are emptied and a new cache gets an observer that
 * notes each list it receives in seen. A test sets what the server answers, acts on the cache, and
 * compares the titles that the cache returns, emits or writes. A second cache made over the same
 * kept stands for a restart.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { ConversationMetadata } from '#chat-model/conversation.ts';
import type { ConversationPage } from '#chat-model/server-client.ts';
import { ConversationListCache } from './conversation-list-cache.ts';

/**
 * The id doubles as the title, and a higher minute means a later change: chat('c', 3) comes before
 * chat('a', 1).
 */
const chat = (id: string, minute: number, more: Partial<ConversationMetadata> = {}) => ({
  serverConversationId: id,
  title: id,
  preview: '',
  updated: new Date(2026, 0, 1, 0, minute),
  ...more,
});

const paginatedListMetadata = vi.fn<(cursor?: string) => Promise<ConversationPage>>();
const updateMetadata = vi.fn();
const pinConversation = vi.fn();
const getMetadata = vi.fn();
let kept: readonly ConversationMetadata[];
let cache: ConversationListCache;
/** The lists that an observer has got, as titles. */
let seen: string[][];

beforeEach(() => {
  // Also drops implementations, so that a refusal set up in one test doesn't reach the next.
  vi.resetAllMocks();
  kept = [];
  cache = createCache();
  seen = [];
  cache.metadatasObservable().subscribe((list) => seen.push(list.map(({ title }) => title)));
});

function createCache() {
  const server = { paginatedListMetadata, updateMetadata, pinConversation, getMetadata };
  return new ConversationListCache(server, {
    read: async () => [...kept],
    // Replaces the array instead of changing it, so a list that read has given out stays as it
    // was.
    write: async (list) => {
      kept = list;
    },
  });
}

const titles = async () => (await cache.getConversationsList()).map(({ title }) => title);
const answer = (...conversations: ConversationMetadata[]) =>
  paginatedListMetadata.mockResolvedValue({ conversations });

test('pinned chats come first; unpinned, one is back where it was, until somebody writes in it', async () => {
  answer(chat('a', 1), chat('b', 2), chat('c', 3));
  expect(await titles()).toEqual(['c', 'b', 'a']);
  // The answer carries minute 10, later than all the others. If that time counted after unpinning,
  // 'a' would stay in front of 'c' (minute 3) instead of going back to the end.
  pinConversation.mockImplementation(async (id: string, isPinned: boolean) =>
    chat(id, 10, { pinnedTs: isPinned ? new Date() : undefined }),
  );
  await cache.pinConversation('a', true);
  expect(await titles()).toEqual(['a', 'c', 'b']);
  await cache.pinConversation('a', false);
  expect(await titles()).toEqual(['c', 'b', 'a']);
  // Minute 11 comes from a real change of the chat, so this time it does move to the front.
  await cache.updateCachedConversationMetadata('a', chat('a', 11));
  expect(await titles()).toEqual(['a', 'c', 'b']);
});

test('what the cloud refuses is shown, then taken back', async () => {
  answer(chat('a', 1), chat('b', 2));
  await cache.getConversationsList();
  seen = [];
  pinConversation.mockRejectedValue(new Error('refused'));
  await expect(cache.pinConversation('a', true)).rejects.toThrow('refused');
  updateMetadata.mockRejectedValue(new Error('refused'));
  await expect(cache.updateConversationMetadata('a', { title: 'new' })).rejects.toThrow('refused');
  // Two pairs: the pin and its withdrawal, then the new title and its withdrawal.
  expect(seen).toEqual([
    ['a', 'b'],
    ['b', 'a'],
    ['b', 'new'],
    ['b', 'a'],
  ]);
  // The server mock still refuses, yet the error is about the unknown id. The change of stackId
  // after it succeeds for the same reason: it doesn't depend on the server's consent.
  await expect(cache.updateConversationMetadata('x', {})).rejects.toThrow('not found: x');
  expect(await cache.updateConversationMetadata('a', { stackId: 's' })).toMatchObject({
    title: 'a',
  });
});

test('a change during a refresh wins over the pages from before it', async () => {
  answer(chat('a', 1), chat('b', 2));
  await cache.getConversationsList();
  const late = Promise.withResolvers<ConversationPage>();
  paginatedListMetadata.mockReturnValueOnce(late.promise);
  const refresh = cache.refreshConversationsList();
  // The first call was the initial load. Only once the second is out does the rename fall within
  // the refresh.
  await vi.waitFor(() => expect(paginatedListMetadata).toHaveBeenCalledTimes(2), 20_000);
  await cache.updateConversationMetadata('a', { title: 'new' });
  // For calls after the one that is held back: 'b' is gone there, so the result tells which answer
  // was used.
  answer(chat('a', 1, { title: 'new' }));
  seen = [];
  late.resolve({ conversations: [chat('a', 1), chat('b', 2)] });
  expect((await refresh).map(({ title }) => title)).toEqual(['new']);
  // One list only: the outdated page with the old title and 'b' is never shown.
  expect(seen).toEqual([['new']]);
});

test('a page that fails costs nothing that was known; an empty title neither', async () => {
  answer(chat('a', 1), chat('b', 2));
  await cache.getConversationsList();
  // The cursor promises another page, and that one fails. An incomplete list can't prove that 'a'
  // is gone, while the blank title must not replace the known 'b'.
  paginatedListMetadata
    .mockResolvedValueOnce({ conversations: [chat('b', 3, { title: ' ' })], cursor: 'next' })
    .mockRejectedValueOnce(new Error('offline'));
  await cache.refreshConversationsList();
  expect(await titles()).toEqual(['b', 'a']);
  // This list is complete, so what it lacks is dropped.
  answer(chat('b', 3));
  await cache.refreshConversationsList();
  expect(await titles()).toEqual(['b']);
});

test('without network the list is as it was last, until the cloud is back', async () => {
  answer(chat('a', 1), chat('b', 2));
  await cache.getConversationsList();
  await cache.updateConversationMetadata('a', { title: 'new' });
  // The write may come after the update has resolved, and the next cache reads what was written.
  await vi.waitFor(() => expect(kept.map(({ title }) => title)).toEqual(['b', 'new']), 20_000);

  vi.useFakeTimers();
  try {
    paginatedListMetadata.mockReset().mockRejectedValue(new Error('offline'));
    const lists: string[][] = [];
    const following = createCache()
      .metadatasObservable()
      .subscribe((list) => lists.push(list.map(({ title }) => title)));
    // Twenty seconds of failures give no second list and no empty one.
    await vi.advanceTimersByTimeAsync(20_000);
    expect(lists).toEqual([['b', 'new']]);
    answer(chat('c', 3));
    await vi.advanceTimersByTimeAsync(60_000);
    expect(lists.slice(1)).toContainEqual(['c']);
    following.unsubscribe();
  } finally {
    // Runs after a failed expectation too, or later tests would be left with fake time.
    vi.useRealTimers();
  }
});

test('who signs out leaves no list for the next user', async () => {
  const late = Promise.withResolvers<ConversationPage>();
  paginatedListMetadata.mockReturnValue(late.promise);
  const other = createCache();
  const list = other.getConversationsList();
  // Clears while the page is still on its way. The page arrives afterwards and must not be
  // written.
  other.clear();
  late.resolve({ conversations: [chat('a', 1)] });
  await list;
  // Gives a write that was started without being awaited the chance to run before the check.
  await new Promise(setImmediate);
  expect(kept).toEqual([]);
});
