/*
 * Checks addToStack in a browser page against a made-up cloud. openCloud puts one item into the
 * page's memory of a stack and provides a 'stacks' service that notes the size of each batch,
 * holds its answers back behind a gate and keeps what it accepts. The tests then compare the
 * returned counts, the notices and the rows on show with what that service has stored.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { StackItem } from '#api/records/stack.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { NewStackLink } from '#services/stacks/contract.ts';
import { stackDetails } from '../../stacks/detail/stack-details.ts';
import { openStackPage, sampleItem, sampleStack } from '../../stacks/testing/stack-page.tsx';
import { addToStack } from './add-to-stack.ts';

const patiently = { timeout: 20_000 };
/**
 * The service refuses any address that starts with this, so a test can append to it to get several
 * distinct refused links.
 */
const refused = 'https://refused.example/';

// addToStack waits this long before it lists the items again, unless it adds links alone by share
// id. The change holds for all tests here.
Object.assign(buildSettings, { stackItemsRefreshDelayMs: 1 });

const linksTo = (...urls: string[]): NewStackLink[] =>
  urls.map((url) => ({ url, metadata_title: url }));
/** A cloud that answers nothing until it is told to. */
function openCloud({ isAway = false, isStackGone = false } = {}) {
  const run = openStackPage();
  // What was added stays in a page's memory until the cloud lists it: another stack for each test.
  const stack = { ...sampleStack, sharing_id: crypto.randomUUID() };
  stackDetails.takeStack(stack.sharing_id, stack, [sampleItem('1')]);
  const shownItems = () => stackDetails.getStackPreviewCacheData(stack.sharing_id)?.items ?? [];
  // Once opened, the gate stays open: a test that calls answer at the start gets immediate answers
  // from then on.
  const gate = Promise.withResolvers<void>();
  const batches: number[] = [];
  const stored: StackItem[] = [sampleItem('1')];
  const store = (links: readonly NewStackLink[]) =>
    links.map((link) => {
      // A refused link leaves undefined in its position, so that the results still line up with
      // the links that were sent.
      if (link.url.startsWith(refused)) return undefined;
      // The id comes after the spread and so replaces any that the link brought along. Tests
      // recognise by "made-" that a row has taken over the id from the cloud.
      const item = { '.tag': 'shortcut', ...link, api_file_id: `made-${link.url}` };
      stored.push(item);
      return item;
    });
  const take = async (links: readonly NewStackLink[]) => {
    // Noted before the wait, so that a test can see what has been sent while nothing is answered
    // yet.
    batches.push(links.length);
    await gate.promise;
    return store(links);
  };
  run.main.provide('stacks', {
    listStackItems: async () => ({ items: [...stored] }),
    async createStackItemsV2({ items }) {
      // Thrown before take is reached, so batches stays empty for a stack that is gone.
      if (isStackGone) throw Object.assign(new Error('Not found'), { status: 404 });
      // Answers past the gate, with nothing noted in batches or stored. A test with isAway
      // therefore needn't call answer.
      if (isAway) return items.map((link) => ({ '.tag': 'shortcut', ...link }));
      const made = await take(items);
      return made.map((item) => item ?? { '.tag': 'refused' });
    },
    createStackItemsBatch: async (_id, links) => ({
      item_results: (await take(links)).map((item) => ({
        response: item
          ? { '.tag': 'create_item_response', api_file_id: item.api_file_id }
          : { '.tag': 'create_item_error' },
      })),
    }),
    async createKqzStackItemsBatch(_id, links) {
      // By the time this throws, take has stored the files that were good. The caller sees one
      // error for the whole batch and has to list the stack to learn which files arrived.
      if ((await take(links)).includes(undefined)) throw new Error('Some were refused');
      return { isKept: false };
    },
  });
  return {
    main: run.main,
    stack,
    batches,
    stored,
    shownItems,
    answer: gate.resolve,
    shownUrls: () => shownItems().map(({ url }) => url),
    [Symbol.dispose]: () => run[Symbol.dispose](),
  };
}

test.each([
  ['by share id', true],
  ['by namespace', false],
])('many links go out at once, and only what is refused goes again: %s', async (_name, useV2) => {
  using cloud = openCloud();
  const urls = Array.from({ length: 25 }, (_, index) => `https://example.com/new/${index}`);
  // Position 13 falls in the second batch, which holds 10 to 19, so the refusal has accepted links
  // on both sides of it.
  urls[13] = `${refused}13`;
  const adding = addToStack({ stack: cloud.stack, useV2, links: linksTo(...urls) });
  // The gate is still shut here: three batches can be seen only if none waits for the answer to
  // another.
  await vi.waitFor(() => expect(cloud.batches).toEqual([10, 10, 5]), patiently);
  // All 25 links show before the cloud has answered, next to the item that was there.
  expect(cloud.shownUrls()).toHaveLength(26);
  await expect.element(page.getByText('Adding 25 items...')).toBeVisible();

  cloud.answer();
  expect(await adding).toEqual({ itemsAdded: 24, totalCount: 25 });
  await expect.element(page.getByText('Added 24 of 25 items')).toBeVisible();
  const good = urls.filter((url) => !url.startsWith(refused));
  expect(cloud.shownUrls()).toEqual(['https://example.com/1', ...good]);
  const ids = cloud.shownItems().map(({ api_file_id }) => api_file_id);
  // The ids prove that each temporary row was matched with its own link, even after the refused
  // one in the middle.
  expect(ids).toEqual(['1', ...good.map((url) => `made-${url}`)]);
});

test('links that wait for the cloud stay, and the user is told that they do', async () => {
  using cloud = openCloud({ isAway: true });
  const links = linksTo('https://example.com/new');
  const outcome = await addToStack({ stack: cloud.stack, useV2: true, links });
  // A link that merely waits to be sent counts as added, so the outcome alone doesn't tell the two
  // cases apart; the notice does.
  expect(outcome).toEqual({ itemsAdded: 1, totalCount: 1 });
  await expect.element(page.getByText(/^Saved on this computer/)).toBeVisible();
  expect(cloud.shownUrls()).toEqual(['https://example.com/1', 'https://example.com/new']);
});

test('of files whose route fails, those that the stack has count as added', async () => {
  using cloud = openCloud();
  cloud.answer();
  // The same address was there before: that isn't the new one.
  const files = linksTo(`${refused}1`, 'https://example.com/file', `${refused}2`);
  // Has to be stored before the addition starts, to pass for an item that was there already. Of
  // the three files only the middle one is accepted, hence 1 of 3.
  cloud.stored.push({ '.tag': 'shortcut', url: `${refused}2`, api_file_id: 'old' });
  const outcome = await addToStack({ stack: cloud.stack, useV2: true, links: [], files });
  expect(outcome).toEqual({ itemsAdded: 1, totalCount: 3 });
  expect(cloud.shownUrls()).toContain('https://example.com/file');
  expect(cloud.shownUrls()).not.toContain(`${refused}1`);
});

test('the user is told once of folders and items, with what can be done next', async () => {
  using cloud = openCloud();
  cloud.answer();
  const add = (links: NewStackLink[], folders?: { added: number; failed: number }) =>
    addToStack({
      stack: cloud.stack,
      useV2: true,
      links,
      ...(folders && { folders }),
      buttons: [{ label: 'Open Stack', onClick() {} }],
    });
  await add([], { added: 1, failed: 0 });
  await expect.element(page.getByText('1 folder added!')).toBeVisible();
  // Folders have become sections before addToStack is called, so with folders alone it only shows
  // a notice and sends nothing.
  expect(cloud.batches).toEqual([]);
  await add(linksTo('https://example.com/a', 'https://example.com/b'), { added: 1, failed: 0 });
  await expect.element(page.getByText('Added 1 folder and 2 items!')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Open Stack' })).toBeVisible();
  await add(linksTo(refused));
  await expect.element(page.getByText('Failed to add 1 item')).toBeVisible();
  // The caller's buttons belong to the notice of full success. After a refusal, Retry takes their
  // place.
  expect(page.getByRole('button', { name: 'Open Stack' }).elements()).toEqual([]);
  expect(cloud.shownUrls()).not.toContain(refused);

  // The link goes again only when the stack doesn't have it after all.
  const sent = cloud.batches.length;
  // Retry lists the stack first and sends only links that it lacks. Here the refused link is still
  // absent, so exactly one more batch goes out.
  await page.getByRole('button', { name: 'Retry' }).click();
  await vi.waitFor(() => expect(cloud.batches).toHaveLength(sent + 1), patiently);
  await expect.element(page.getByRole('button', { name: 'Retry' })).toBeVisible();
  // Links are matched by address and sort key, and neither side has a sort key here. Nothing is
  // left to send, so the number of batches stays as it was.
  cloud.stored.push({ '.tag': 'shortcut', url: refused, api_file_id: 'late' });
  await page.getByRole('button', { name: 'Retry' }).click();
  await expect.element(page.getByText('Failed to add 1 item')).not.toBeInTheDocument();
  expect(cloud.batches).toHaveLength(sent + 1);
});

test('links for a stack that has gone meanwhile can still be copied', async () => {
  using cloud = openCloud({ isStackGone: true });
  const kept: string[] = [];
  cloud.main.provide('stack-refused-texts', {
    noteRefusedText: async (text) => void kept.push(text),
  });
  // Twelve links don't fit into one batch of ten, yet a single text with all of them is expected.
  const urls = Array.from({ length: 12 }, (_, index) => `https://example.com/${index}`);
  const links = urls.map((url) => ({ url }));
  await addToStack({ stack: cloud.stack, useV2: true, links });
  await expect.element(page.getByText('Failed to add 12 items')).toBeVisible();
  // A link that is refused for good isn't offered again: it goes into the text for copying
  // instead.
  expect(page.getByRole('button', { name: 'Retry' }).elements()).toEqual([]);
  // Polled, as addToStack doesn't wait until the text has been noted.
  await expect.poll(() => kept).toEqual([urls.join('\n')]);
});
