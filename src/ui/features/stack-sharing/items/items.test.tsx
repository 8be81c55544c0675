/*
 * Checks in a browser how items get better titles, how these are stored, what the hover card shows
 * and how an image is retried. Where a page is opened, its services are replaced through the run
 * that `openStackPage` gives, and `using` disposes of that run when the test ends. Stored titles
 * are remembered by id and title for the life of the hook's module, so another test that stores
 * the same pair would see no write.
 */
import { NEVER, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render, renderHook } from 'vitest-browser-react';
import type { StackItem } from '#api/records/stack.ts';
import type { UrlMetadata } from '#services/url-metadata/contract.ts';
import {
  openStackPage,
  StackPage,
  sampleItem,
  sampleStack,
} from '../../stacks/testing/stack-page.tsx';
import { hydrateStackItem } from './item-metadata.ts';
import { RetryableImage } from './retryable-image.tsx';
import { StackItemHoverCard } from './stack-item-hover-card.tsx';
import { useHydrateStackItemTitles } from './use-hydrate-stack-item-titles.ts';

const patiently = { timeout: 20_000 };

/**
 * The address is the item's own, so a lookup by address finds this entry. `more` is spread last
 * and wins over the defaults.
 */
const metadata = (item: StackItem, more: Partial<UrlMetadata> = {}): UrlMetadata => ({
  url: item.url ?? '',
  title: 'Harbour plan',
  faviconUrl: '',
  thumbnailUrl: '',
  lastFetched: 0,
  contentLastModifiedMs: null,
  previewUrl: null,
  trace: [],
  ...more,
});

// The last column tells whether the found title has to be written back. Beside a name of the
// user's, the found title still lands in `metadata_title`, but nothing is stored.
test.each([
  ['a title that says nothing', { metadata_title: 'example.com' }, 'Harbour plan', true],
  ['the name of the site', { metadata_title: 'Example' }, 'Harbour plan', true],
  ['a title that says something', { metadata_title: 'My notes' }, 'My notes', false],
  ['a name of the user’s', { custom_name: 'Mine' }, 'Harbour plan', false],
])('%s', (_, fields, shown, isStored) => {
  const item = sampleItem('a', fields);
  const { hydratedItem, updatedItem } = hydrateStackItem(item, metadata(item));
  expect(hydratedItem.metadata_title).toBe(shown);
  expect(updatedItem !== undefined).toBe(isStored);
  // A page that is called like its address or its site brings nothing better.
  for (const title of ['example.com', 'Example']) {
    expect(hydrateStackItem(item, metadata(item, { title })).updatedItem).toBeUndefined();
  }
});

test('titles are stored one by one; one that is refused is not tried again', async () => {
  const items = ['one', 'two'].map((id) => sampleItem(id));
  using run = openStackPage(sampleStack, items);
  // Refuses the first item only: the write for the second has to follow all the same.
  const update = vi.fn(async (_id: string, { api_file_id }: { api_file_id: string }) => {
    if (api_file_id === 'one') throw new Error('No');
  });
  run.main.provide('stacks', { updateStackItem: update });
  // Keyed by address, because the hook looks up `metadata[item.url]`.
  const known = Object.fromEntries(items.map((item) => [item.url ?? '', metadata(item)]));
  const { rerender } = await renderHook(
    (props?: { items: StackItem[] }) =>
      useHydrateStackItemTitles(sampleStack, props?.items ?? items, known, true),
    { wrapper: StackPage },
  );
  await vi.waitFor(() => expect(update).toHaveBeenCalledTimes(2), patiently);
  // 'one' comes back with the same id and title, a pair that is already remembered, so it is
  // skipped. 'three' borrows the address of 'two' to find its title in `known`, and its new id
  // makes a new pair: 2 + 1 = 3 writes.
  await rerender({
    items: [items[0] as StackItem, sampleItem('three', { url: items[1]?.url ?? '' })],
  });
  await vi.waitFor(() => expect(update).toHaveBeenCalledTimes(3), patiently);
  expect(update.mock.calls.map(([, { api_file_id }]) => api_file_id)).toEqual([
    ...['one', 'two', 'three'],
  ]);
});

test('an item tells what it is while the pointer rests on it, and its summary as it comes', async () => {
  using run = openStackPage();
  // Lets the test decide when each part of the answer arrives.
  const answer = new Subject<unknown>();
  const ask = vi.fn(() => answer);
  run.main.provide('hvk-api', { grpc: { getConversationResponse: ask } as never });
  run.main.provide('url-metadata', { metadataForUrls: () => NEVER });
  const item = sampleItem('summary', {
    custom_name: 'Plan',
    url: 'https://docs.google.com/document/d/1a/edit',
    creator: { display_name: 'Ada Quist', email: 'ada@example.com' },
  });
  const known = metadata(item, { uuid: 'u', summarizableStatus: 'ok' });
  await render(
    <StackItemHoverCard item={item} urlMetadata={known}>
      <button type="button">The item</button>
    </StackItemHoverCard>,
    { wrapper: StackPage },
  );
  // Showing the item alone must not ask the assistant; that waits for the open card.
  expect(ask).not.toHaveBeenCalled();
  await userEvent.hover(page.getByText('The item'));
  // The dialog is named by the item's display title, here its `custom_name`.
  const card = page.getByRole('dialog', { name: 'Plan' });
  await expect.element(card.getByText('Ada Quist')).toBeVisible();
  await expect.element(card.getByText('Google Docs')).toBeVisible();
  await vi.waitFor(() => expect(ask).toHaveBeenCalledOnce(), patiently);
  // Each snapshot carries the whole text so far, not just the new words, in the shape that
  // `latestText` reads.
  const say = (text: string) =>
    answer.next({ messages: [{ messageType: { case: 'assistantMessage', value: { text } } }] });
  say('It is about');
  await expect.element(page.getByText('It is about', { exact: true })).toBeVisible();
  say('It is about the harbour.');
  await expect.element(page.getByText('It is about the harbour.')).toBeVisible();
  answer.complete();
});

test('an image that isn’t there yet is tried again, and given up in the end', async () => {
  using _run = openStackPage();
  const onError = vi.fn();
  const image = (src: string) => (
    <RetryableImage src={src} alt="Plan" maxRetries={2} initialRetryDelayMs={1} onError={onError} />
  );
  const { rerender } = await render(image('data:image/png;base64,AAAA'));
  // The retries wait 1 × 2⁰ = 1 ms and 1 × 2¹ = 2 ms, so the address fails three times before
  // `onError` is called once.
  await vi.waitFor(() => expect(onError).toHaveBeenCalledOnce(), patiently);
  const pixel = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
  // Another `src` is another key inside `RetryableImage`, so the retries are counted from 0 again.
  await rerender(image(pixel));
  // The image is hidden until its load event, so being visible proves that it loaded.
  await vi.waitFor(
    () => expect(getComputedStyle(document.images[0] as Element).visibility).toBe('visible'),
    patiently,
  );
  expect(onError).toHaveBeenCalledOnce();
});
