/*
 * Runs the whole results page against stubbed services and checks what becomes of ticked results:
 * a chat, a stack, or a cleared selection. A test opens the page, waits for its search to begin,
 * and then sends the results itself. The services are provided once for the file, so their lists
 * grow from test to test and are compared with an earlier count or emptied first. Stack choosers
 * are replaced by a recorder whose callbacks the tests call by hand.
 */
import { getDefaultStore } from 'jotai';
import { afterEach, expect, it } from 'vitest';
import { userEvent } from 'vitest/browser';
import { type AddLinkToStack, addLinkToStackAtom } from '#ui/features/omnibox/entry.ts';
import { searchDriver } from '../driver/use-search-context.ts';
import {
  foundBatch,
  foundResult,
  openResultsPage,
  provideSearchServices,
} from '../testing/open-results-page.tsx';

/**
 * The flag named here is reported as on for all tests below.
 */
const { others, searches, events } = provideSearchServices([
  'vesk_2026_03_18_group_similar_results',
]);
// The driver is imported and not made anew for a test, so each one has to stop it for the next.
afterEach(() => searchDriver.stop());

const readable = { summarizable: { '.tag': 'yes_summarizable' } };

/**
 * Leaves A, B and C ticked in this order; B lacks the mark that makes a result readable for the
 * chat.
 */
async function selectThree() {
  // Emptied in place, since the stubbed service keeps pushing into this same array.
  events.length = 0;
  const count = searches.length;
  const page = await openResultsPage('/search_results?q=plan');
  // Until the new search is listed, the last entry belongs to an earlier test, and a subject
  // doesn't keep batches for those who subscribe later.
  await expect.poll(() => searches.length).toBe(count + 1);
  const results = [foundResult('A', readable), foundResult('B'), foundResult('C', readable)];
  searches.at(-1)?.batches.next(foundBatch(results));
  for (const title of ['A', 'B', 'C']) {
    await page.screen.getByRole('checkbox', { name: `Select item: ${title}` }).click();
  }
  return page;
}

/**
 * Clearing aloud reports the same object, so an unwanted "clear" would show up in these lists.
 */
const reported = () =>
  events
    .filter(({ object }) => object === 'vesk_search_result_selection')
    .map(({ action, properties }) => [
      action,
      properties?.veskActionType,
      properties?.selectionLength,
    ]);

it('a chat begins with the selected results that the assistant can read', async () => {
  const { screen, router } = await selectThree();
  await screen.getByRole('button', { name: 'Chat' }).click();
  await expect.poll(() => router.state.location.pathname).toBe('/chat');
  expect(router.state.location.state).toMatchObject({
    conversationType: 'AskWithMultiDocs',
    chatSources: [{ searchResult: { title: 'A' } }, { searchResult: { title: 'C' } }],
  });
  // Three, not two: the report counts the whole selection, including B, which the chat left out.
  await expect.poll(reported).toEqual([['click', 'chat', 3]]);
  // Going back shows that the selection was cleared and not merely out of sight on the other page.
  await router.navigate(-1);
  await expect.element(screen.getByRole('toolbar')).not.toBeInTheDocument();
});

it('a file of this machine goes into the chat with its text, and into no stack', async () => {
  // The stub hands over Base64, while the chat source below is expected to hold the plain text.
  others.provide('local-file-settings', { readFileContentFromDisk: async () => btoa('The lease') });
  getDefaultStore().set(addLinkToStackAtom, { ask: () => {} });
  const count = searches.length;
  const { screen, router } = await openResultsPage('/search_results?q=lease');
  await expect.poll(() => searches.length).toBe(count + 1);
  const recordType = { '.tag': 'vesk_desktop_local_file' };
  const file = foundResult('lease.txt', { ...readable, recordType, url: '/home/zoe/lease.txt' });
  searches.at(-1)?.batches.next(foundBatch([file]));
  await screen.getByText('lease.txt').hover();
  // Waiting for this button first proves that the actions are drawn; otherwise the missing stack
  // button could just be late.
  await expect.element(screen.getByRole('button', { name: 'Copy link' })).toBeVisible();
  await expect
    .element(screen.getByRole('button', { name: 'Add to Stack' }))
    .not.toBeInTheDocument();
  await screen.getByRole('button', { name: 'Summarize' }).click();
  await expect.poll(() => router.state.location.pathname).toBe('/chat');
  expect(router.state.location.state).toMatchObject({
    chatSources: [{ type: 'local_file_content', fileName: 'lease.txt', content: 'The lease' }],
  });
});

it('Escape takes the selection away, and the user nowhere', async () => {
  const { screen, router } = await selectThree();
  await userEvent.keyboard('{Escape}');
  await expect.element(screen.getByRole('toolbar')).not.toBeInTheDocument();
  // C was ticked last and keeps the focus, so the keyboard user goes on from there.
  await expect.element(screen.getByRole('checkbox', { name: 'Select item: C' })).toHaveFocus();
  expect(router.state.location.pathname).toBe('/search_results');
});

it('of a document and its copies, only what is ticked is selected', async () => {
  const requests: Parameters<AddLinkToStack>[0][] = [];
  getDefaultStore().set(addLinkToStackAtom, { ask: (request) => void requests.push(request) });
  const count = searches.length;
  const { screen } = await openResultsPage('/search_results?q=exhibit');
  await expect.poll(() => searches.length).toBe(count + 1);
  // The title would serve as uuid for all three and make them one entry, so each gets its own.
  const copies = ['1', '2', '3'].map((uuid) =>
    foundResult('Exhibit A', { uuid, url: `https://docs.example/${uuid}` }),
  );
  searches.at(-1)?.batches.next(foundBatch(copies));
  const boxes = screen.getByRole('checkbox', { name: 'Select item: Exhibit A' });
  await boxes.nth(0).click();
  await boxes.nth(2).click();
  await screen.getByRole('button', { name: 'Save Stack' }).click();
  // The second copy was passed over, so only the addresses ending in 1 and 3 are sent.
  expect(requests[0]?.items?.map(({ url }) => url)).toEqual([copies[0]?.url, copies[2]?.url]);
  // Any object counts as a stack here. It clears the selection, so that nothing stays ticked after
  // the test.
  requests[0]?.onEnd({} as never);
});

it('all go into a stack; who closes the chooser keeps the selection', async () => {
  const requests: Parameters<AddLinkToStack>[0][] = [];
  getDefaultStore().set(addLinkToStackAtom, { ask: (request) => void requests.push(request) });
  const { screen } = await selectThree();
  const save = screen.getByRole('button', { name: 'Save Stack' });
  await save.click();
  expect(requests[0]?.items?.map(({ metadata_title }) => metadata_title)).toEqual(['A', 'B', 'C']);
  // Ending without a stack means that the chooser was closed, so the button must still be there
  // for the second attempt.
  requests[0]?.onEnd();
  await expect.element(save).toBeVisible();
  await save.click();
  requests[1]?.onEnd({} as never);
  await expect.element(save).not.toBeInTheDocument();
  // The list is complete and in order: both ends count three results, and the silent clearing adds
  // no entry.
  await expect.poll(reported).toEqual([
    ['click', 'close_stack_chooser', 3],
    ['click', 'add_to_stack', 3],
  ]);
});

it('a new stack takes the selection with it, so that the next one begins without', async () => {
  const requests: Parameters<AddLinkToStack>[0][] = [];
  getDefaultStore().set(addLinkToStackAtom, { ask: (request) => void requests.push(request) });
  const { screen } = await selectThree();
  await screen.getByRole('button', { name: 'Save Stack' }).click();
  // The selection goes as soon as the new stack is made. The end that follows has no stack, as
  // when the chooser is closed, and must not bring it back.
  requests[0]?.onNewStack?.();
  requests[0]?.onEnd();
  await expect.element(screen.getByRole('toolbar')).not.toBeInTheDocument();
});
