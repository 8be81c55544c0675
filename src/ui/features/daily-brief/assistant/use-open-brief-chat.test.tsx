/*
 * Checks that opening the chat navigates only while the user is still where they asked for it. The
 * conversation list is a promise resolved by hand, which leaves room to change pages between the
 * request and its answer.
 */
import { MemoryRouter, useLocation, useNavigate } from 'react-router';
import { expect, it } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import { briefClientContext } from './brief-conversation.ts';
import { useOpenDailyBriefChat } from './use-open-brief-chat.ts';

/** The pages that were shown, by their place in the history. */
const shown = new Map<string, string>();

function usePage() {
  const { key, pathname } = useLocation();
  // Keyed by history entry, so rendering a page again adds nothing, and the map keeps the order of
  // first visits.
  shown.set(key, pathname);
  return { open: useOpenDailyBriefChat('test'), navigate: useNavigate() };
}

it('leads to the chat, unless the user has gone elsewhere before it was found', async () => {
  let list = Promise.withResolvers<object[]>();
  const main = startTestProcess();
  // Reads `list` at each call, so the promise assigned further down serves the second opening.
  main.provide('conversation', { getConversationList: () => list.promise as never });
  main.provide('product-logging', { reportQepEvent: async () => {} });
  const { result } = await renderHook(usePage, { wrapper: MemoryRouter });
  const found = [{ clientContext: briefClientContext, serverConversationId: 'today' }];

  const opening = result.current.open();
  await result.current.navigate('/stacks');
  await expect.poll(() => [...shown.values()]).toEqual(['/', '/stacks']);
  list.resolve(found);
  await opening;

  list = Promise.withResolvers();
  list.resolve(found);
  await result.current.open();
  await expect.poll(() => [...shown.values()]).toEqual(['/', '/stacks', '/chat']);
});
