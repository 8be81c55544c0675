/*
 * Tests the results page in a real browser, from the address that opens it to the rows, messages
 * and history that follow. The search services are replaced: each search that the page starts is
 * recorded in `searches`, and the test answers it by hand with batches, an error or completion. A
 * test therefore first waits for a search by its number, then feeds it, then looks at the page.
 * The recorded lists and the search driver are shared by all tests, so they are reset around each
 * one.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import { userEvent } from 'vitest/browser';
import { ApiResponseError } from '#api/api-response-error.ts';
import { SearchTimeoutError } from '#api/search-timeout-error.ts';
import { cloudIsBack$ } from '#ui/page/queries/cloud-is-back.ts';
import { searchDriver } from '../driver/use-search-context.ts';
import {
  foundBatch,
  foundResult,
  openResultsPage,
  provideSearchServices,
} from '../testing/open-results-page.tsx';

const { others, searches, opened } = provideSearchServices([
  'vesk_2026_03_18_group_similar_results',
  'vesk_2026_04_14_image_similarity_search',
]);
const copied: string[] = [];
// Copied texts land in a list, where a test can read them without the system's clipboard.
others.provide('platform-actions', {
  copyToClipboard: async (text: string) => void copied.push(text),
});
beforeEach(() => {
  // Emptied in place, because the replaced services go on writing to these same arrays.
  searches.length = 0;
  opened.length = 0;
});
// The driver outlives the page of a single test, so a search still running would reach into the
// next one.
afterEach(() => searchDriver.stop());

/** Waits for the search that was started last, which is the so-manieth of the test. */
async function searchNumber(count: number) {
  // The number must match exactly, so this also fails if the page has started more searches than
  // expected.
  await expect.poll(() => searches.length).toBe(count);
  const search = searches[count - 1];
  if (!search) throw new Error('There is no such search');
  return search;
}

/**
 * Takes the router rather than an address, so that each poll reads the location as it is then.
 */
const addressOf = (router: { state: { location: { search: string } } }) =>
  new URLSearchParams(router.state.location.search);

it('searches for what the address says, and Enter opens what was found', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan');
  const { query, options, batches } = await searchNumber(1);
  expect(query).toBe('plan');
  expect(options).toMatchObject({ isLocalFilesEnabled: true, messagesVerticalEnabled: true });
  batches.next(foundBatch([foundResult('Plan A'), foundResult('Plan B')]));
  const first = screen.getByRole('link', { name: 'Plan A' });
  await expect.element(first).toBeVisible();
  // The arrow moves on from the focused row, so Enter opens Plan B and not Plan A.
  first.element().focus();
  await userEvent.keyboard('{ArrowDown}{Enter}');
  await expect.poll(() => opened).toEqual(['https://docs.example/Plan%20B']);
});

it('files of one name tell where they are, and the arrows go through them', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan');
  // Both have the title Plan and differ in uuid, address and folder. The second row has to name
  // its folder, River, to be told from the first, which the exact name Plan still finds.
  const results = ['Atlas', 'River'].map((displayName) => {
    const url = `https://docs.example/${displayName}`;
    return foundResult('Plan', { uuid: displayName, url, parent: { displayName } });
  });
  (await searchNumber(1)).batches.next(foundBatch([...results, foundResult('Budget')]));
  const similar = screen.getByRole('link', { name: /^Plan.*River/ });
  await expect.element(similar).toBeVisible();
  screen.getByRole('link', { name: 'Plan', exact: true }).element().focus();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(similar).toHaveFocus();
  // Nothing is selected, so the shortcut copies the address of the row that has the focus, here
  // the similar one.
  await userEvent.keyboard('{Control>}c{/Control}');
  await expect.poll(() => copied).toEqual(['https://docs.example/River']);
  // The similar row is a stop of its own between the first Plan and Budget.
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(screen.getByRole('link', { name: 'Budget' })).toHaveFocus();
});

it('the most recent come first, by the times that their rows tell', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan');
  // A time without a zone is read as local time, so noon falls on the given day wherever the test
  // runs.
  const day = (date: string) => Date.parse(`${date}T12:00`);
  // The mail counts by its creation on 1 March, the event by its start on 15 April, the other two
  // by their updates on 1 April and 1 May. That gives Memo, Hearing, Budget, Old mail. By updates
  // alone the mail would come first, with 1 June, and the hearing last, with 1 February.
  (await searchNumber(1)).batches.next(
    foundBatch([
      foundResult('Old mail, read today', {
        fileTypeInfo: { id: 'email' },
        providerCreatedAtMs: day('2025-03-01'),
        providerUpdateAtMs: day('2025-06-01'),
      }),
      foundResult('Budget', { providerUpdateAtMs: day('2025-04-01') }),
      foundResult('Hearing', {
        logicalType: 'event',
        startTime: day('2025-04-15'),
        endTime: day('2025-04-15') + 3_600_000,
        providerUpdateAtMs: day('2025-02-01'),
      }),
      foundResult('Memo', { providerUpdateAtMs: day('2025-05-01') }),
    ]),
  );
  await screen.getByRole('button', { name: /^Sort/ }).click();
  await screen.getByRole('menuitem', { name: 'Most recent' }).click();
  // Reads the rows in the order of the page and reduces each to its title, since a row's text
  // holds more than that.
  const titles = () =>
    screen
      .getByRole('link', { name: /^(Old mail|Budget|Memo|Hearing)/ })
      .elements()
      .map((row) => /Old mail|Budget|Memo|Hearing/.exec(row.textContent)?.[0]);
  await expect.poll(titles).toEqual(['Memo', 'Hearing', 'Budget', 'Old mail']);
});

it('going back leads to the same place in the same order, and the keyboard to the same result', async () => {
  const address = '/search_results?q=plan&suppressAnswerCard=true';
  const { screen, router } = await openResultsPage(address);
  const found = Array.from({ length: 30 }, (_, index) => foundResult(`Exhibit ${index}`));
  (await searchNumber(1)).batches.next(foundBatch(found));
  await screen.getByRole('button', { name: /^Sort/ }).click();
  await screen.getByRole('menuitem', { name: 'Most recent' }).click();
  const main = screen.getByRole('main').element();
  // Scrolling to 400 would stop short if the rows weren't laid out yet, so this waits until there
  // is that much to scroll.
  await expect.poll(() => main.scrollHeight).toBeGreaterThan(main.clientHeight + 400);
  main.scrollTo(0, 400);
  // Focusing would otherwise scroll the row into view and could change the 400 that is checked
  // later.
  screen.getByRole('link', { name: 'Exhibit 7' }).element().focus({ preventScroll: true });
  // The page notes it by then.
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)));

  await router.navigate('/elsewhere');
  await expect.element(screen.getByText('Another page')).toBeVisible();
  await router.navigate(-1);
  // Coming back starts a new search. The place can be found again only once the same 30 results
  // fill the page.
  (await searchNumber(2)).batches.next(foundBatch(found));
  // `main` was looked up before leaving, so this relies on the element staying while the pages
  // within it change.
  await expect.poll(() => main.scrollTop).toBe(400);
  await expect.element(screen.getByRole('button', { name: /^Sort.*Most recent/ })).toBeVisible();
  await expect.element(screen.getByRole('link', { name: 'Exhibit 7' })).toHaveFocus();
});

it('what the omnibox hands over counts once, and starts no second search', async () => {
  const prefetchedResults = [foundResult('Known already')];
  const state = { prefetchedResults, querySubmissionTimestamp: 1 };
  const { screen, router } = await openResultsPage('/search_results?q=plan', state);
  const { batches } = await searchNumber(1);
  // The results are taken out of the history entry once they are used, while the timestamp stays.
  // Coming back to the entry later thus finds none to show again.
  await expect.poll(() => router.state.location.state).toEqual({ querySubmissionTimestamp: 1 });
  batches.next(foundBatch([foundResult('New')], { localMixinPosition: 2 }));
  // The batch from the search joins the results handed over instead of replacing them, so both
  // rows are there.
  await expect.element(screen.getByRole('link', { name: 'Known already' })).toBeVisible();
  await expect.element(screen.getByRole('link', { name: 'New' })).toBeVisible();
  expect(searches).toHaveLength(1);
});

it('searches for the words as they were typed; going back offers the correction again', async () => {
  const { screen, router } = await openResultsPage('/search_results?q=pricng+plan');
  // Only the first token differs from what was typed, so `pricng` is the one word expected in
  // emphasis, and `plan` stays plain.
  const annotations = {
    originalQuery: 'pricng plan',
    correctedQuery: 'pricing plan',
    tokens: [
      { token: 'pricing', originalToken: 'pricng' },
      { token: 'plan', originalToken: 'plan' },
    ],
    detectedFilters: [],
  };
  const results = [foundResult('Pricing')];
  (await searchNumber(1)).batches.next(foundBatch(results, { annotations }));
  const instead = screen.getByRole('button', { name: 'Search for the words as you typed them' });
  await expect.element(instead).toHaveTextContent('pricng plan');
  expect(instead.element().querySelector('em')?.textContent).toBe('pricng');
  await instead.click();
  const second = await searchNumber(2);
  expect(second).toMatchObject({
    query: 'pricng plan',
    options: { disableSpellCorrection: true },
  });
  // This batch comes without annotations, as nothing was corrected, and so the offer goes away.
  second.batches.next(foundBatch(results));
  await expect.element(instead).not.toBeInTheDocument();

  await router.navigate(-1);
  const third = await searchNumber(3);
  // The wish to keep the typed words belongs to the history entry that was left, so the earlier
  // one searches with correction again.
  expect(third.options.disableSpellCorrection).toBe(false);
  third.batches.next(foundBatch(results, { annotations }));
  await expect.element(instead).toBeVisible();

  // Taking the correction over changes the address, not the results.
  await screen.getByRole('button', { name: 'Search for the corrected words' }).click();
  // The address now holds the corrected words, yet the count of searches below stays at three.
  await expect.poll(() => addressOf(router).get('q')).toBe('pricing plan');
  await expect.element(instead).not.toBeInTheDocument();
  expect(searches).toHaveLength(3);
});

// The failure message looks for a status on the error. A failed fetch has none and counts as
// unreachable, while the answer with 500 counts as a search that didn't work.
it.each([
  [new SearchTimeoutError(20), 'Couldn’t reach Vesk'],
  [new TypeError('fetch failed'), 'Couldn’t reach Vesk'],
  [new ApiResponseError('nzq/search', 500, {}), 'This search didn’t work'],
])(
  'a search that ends with %s says so in plain words and can be repeated',
  async (error, title) => {
    const { screen } = await openResultsPage('/search_results?q=plan');
    (await searchNumber(1)).batches.error(error);
    await expect.element(screen.getByText(title)).toBeVisible();
    // The technical message of the error must not reach the page.
    await expect.element(screen.getByText(error.message)).not.toBeInTheDocument();
    await screen.getByRole('button', { name: 'Retry your search' }).click();
    expect((await searchNumber(2)).query).toBe('plan');
  },
);

it('a search that has found nothing for want of the cloud is made again when that is back', async () => {
  await openResultsPage('/search_results?q=plan');
  (await searchNumber(1)).batches.error(new TypeError('fetch failed'));
  // An event sent before the page listens would be lost, so this waits for a subscriber first.
  await expect.poll(() => cloudIsBack$.observed).toBe(true);
  cloudIsBack$.next();
  expect((await searchNumber(2)).query).toBe('plan');
});

it('says so when only this computer was searched, and when there is more than it shows', async () => {
  const { screen } = await openResultsPage('/search_results?q=plan');
  const { batches } = await searchNumber(1);
  // All 100 come from the local cache, so the failure that follows is worded as a search of this
  // computer alone. Their number also brings up the note about the best 100.
  const found = Array.from({ length: 100 }, (_, index) =>
    foundResult(`${index}`, { searchResultSource: 'local_cache' }),
  );
  batches.next(foundBatch(found));
  batches.error(new TypeError('fetch failed'));
  await expect.element(screen.getByText(/Only your computer was searched/)).toBeVisible();
  const cutOff = screen.getByText(/Only the best 100 results/);
  await expect.element(cutOff).toBeVisible();
  // In the first order the note is on the page but out of view; sorting by time brings it into
  // view.
  await expect.element(cutOff).not.toBeInViewport();
  // Whoever wants the latest sees at once that there may be later ones.
  await screen.getByRole('button', { name: /^Sort/ }).click();
  await screen.getByRole('menuitem', { name: 'Most recent' }).click();
  await expect.element(cutOff).toBeInViewport();
  // Only these are looked through for verified ones.
  searchDriver.updatePostFilters([{ id: 'verified', type: 'verified', parameters: {} }]);
  // The match has to be exact, or 1 would also find 10, 21 and others. The row vanishes because
  // the result isn't verified.
  await expect
    .element(screen.getByRole('link', { name: '1', exact: true }))
    .not.toBeInTheDocument();
  await expect.element(cutOff).toBeVisible();
  // These filters are kept by the shared driver and not in the address, so they would still hide
  // results in the next test.
  searchDriver.updatePostFilters([]);
});

it('says above pictures, too, that the cloud was not searched', async () => {
  const filters = [{ id: 'image', type: 'contentType', parameters: { key: 'image' } }];
  const address = `/search_results?q=hull&filters=${encodeURIComponent(JSON.stringify(filters))}`;
  const { screen } = await openResultsPage(address);
  const { batches } = await searchNumber(1);
  // This source counts as local just as the cache does, so the same message is due.
  batches.next(foundBatch([foundResult('Hull.png', { searchResultSource: 'wharl' })]));
  batches.error(new TypeError('fetch failed'));
  await expect.element(screen.getByText(/Only your computer was searched/)).toBeVisible();
  await screen.getByRole('button', { name: 'Retry your search' }).click();
  // Retrying has to keep the filter from the address, or it would search for more than pictures.
  expect((await searchNumber(2)).filters).toHaveLength(1);
});

it('a search for a picture has no answer to its words, and is repeated with the picture', async () => {
  // The picture travels in the state of the history entry, while the address carries just the
  // words.
  const state = { imageFileName: 'buoy.png', imageUuid: 'buoy' };
  const { screen } = await openResultsPage('/search_results?q=plan', state);
  const { batches } = await searchNumber(1);
  batches.next(foundBatch([foundResult('Plan A')]));
  await expect.element(screen.getByRole('link', { name: 'Plan A' })).toBeVisible();
  // This looks once, without waiting. It means something only because the row above is already
  // visible.
  expect(screen.getByText('Search results', { exact: true }).elements()).toEqual([]);
  batches.error(new SearchTimeoutError(20));
  await screen.getByRole('button', { name: 'Retry your search' }).click();
  expect((await searchNumber(2)).options).toMatchObject({ queryImageId: 'buoy' });
});

it('results that only a filter hides are back when it is cleared', async () => {
  // Set before the page opens, so the unverified Plan A is hidden from the start and the page
  // seems empty.
  searchDriver.updatePostFilters([{ id: 'verified', type: 'verified', parameters: {} }]);
  const { screen } = await openResultsPage('/search_results?q=plan');
  const { batches } = await searchNumber(1);
  batches.next(foundBatch([foundResult('Plan A')]));
  // Completion tells the page that no more is coming, so that it can say that nothing was found.
  batches.complete();
  await screen.getByRole('button', { name: 'Clear all filters' }).click();
  await expect.element(screen.getByRole('link', { name: 'Plan A' })).toBeVisible();
  // Such a filter works on results that are already there, so clearing it needs no new search.
  expect(searches).toHaveLength(1);
});

it('finding nothing with filters offers to clear them', async () => {
  const filters = [{ id: 'pdf', type: 'contentType', parameters: { key: 'pdf', label: 'PDF' } }];
  const address = `/search_results?q=plan&filters=${encodeURIComponent(JSON.stringify(filters))}`;
  const { screen } = await openResultsPage(address);
  // Completing without any batch stands for a search that found nothing.
  (await searchNumber(1)).batches.complete();
  await screen.getByRole('button', { name: 'Clear all filters' }).click();
  // Filters in the address are part of the search itself, so unlike the one in the test above,
  // clearing them starts a second search.
  expect((await searchNumber(2)).filters).toEqual([]);
});

it('without words, taking the last filter away leads back to the start page', async () => {
  const filters = [{ id: 'pdf', type: 'contentType', parameters: { key: 'pdf', label: 'PDF' } }];
  const address = `/search_results?q=&filters=${encodeURIComponent(JSON.stringify(filters))}`;
  const { screen, router } = await openResultsPage(address);
  (await searchNumber(1)).batches.complete();
  await screen.getByRole('button', { name: 'Clear all filters' }).click();
  // With neither words nor filters there is nothing left to search for, so the path changes
  // instead of a new search being awaited.
  await expect.poll(() => router.state.location.pathname).toBe('/');
});
