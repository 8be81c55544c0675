/*
 * Runs the real stacks page in a browser against a fake cloud and fake device services. Each test
 * calls openStacks with what the cloud answers, renders the page through it, and then works by
 * roles and names as a user would. The returned handle gives the router, the stream of the
 * device's own stacks and the log of list requests, which is how tests check what was asked as
 * well as what is shown. Tests hold that handle with using, so the run is disposed of even when an
 * expectation fails.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { createMemoryRouter, RouterProvider } from 'react-router';
import { BehaviorSubject, concat, NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Stack, StackListItem } from '#api/records/stack.ts';
import type { RouteArgument } from '#api/route-table.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import type { SuggestedStack } from '#services/browser-data/contract.ts';
import type { Settings } from '#services/settings/contract.ts';
import { newTemporaryId } from '#stack-model/temporary-ids.ts';
import { AppThemeProvider } from '#ui/design/theme/app-theme-provider.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { openStackPage } from '../../stacks/testing/stack-page.tsx';
import { StacksPage } from './stacks-page.tsx';

/**
 * For waits that span several requests or a failed one, and may outlast the default timeout.
 */
const patiently = { timeout: 20_000 };
/**
 * The flags a test runs with unless it names its own. Passing an empty array turns this one off,
 * as the test for suggested stacks does.
 */
const newList = ['stacks_2026_06_04_stacks_page_v2_apis'];

type ListArgument = RouteArgument<'stacksV2ListStacks'>;

/**
 * What a test lays down. The list function returns the whole answer and openStacks cuts it into
 * pages; a rejected promise plays a cloud that can't be reached.
 */
interface Cloud {
  list: (argument: ListArgument) => StackListItem[] | Promise<StackListItem[]>;
  own?: Stack[];
  flags?: string[];
  settings?: Partial<Settings>;
  suggested?: SuggestedStack[];
}

/**
 * The id is the title in lower case, so 'Stack 119' gets 'stack 119'. A test that wants one of its
 * own stacks to match a cloud row must give it that string as sharing_id.
 */
const rows = (...names: string[]) =>
  names.map((title): StackListItem => ({ stack_id: title.toLowerCase(), title, item_count: 2 }));

/**
 * The services have to be provided before the render, because the page starts to read from them as
 * soon as it mounts.
 */
async function openStacks(cloud: Cloud) {
  const { list, own = [], flags = newList, settings = {}, suggested = [] } = cloud;
  setCloudOrigin('http://127.0.0.1:9');
  const run = openStackPage({}, [], flags);
  const asked: ListArgument[] = [];
  // A test's own settings are spread last and win over these. View 0 is the list, so stacks appear
  // as rows of a grid role, which the tests look for.
  const chosen = new BehaviorSubject<Partial<Settings>>({
    stackPageFilterPreference: 0,
    stackPageSortPreference: { option: 3 },
    stackPageViewPreference: 0,
    ...settings,
  });
  // The stack seen last, for those who ask for that order.
  localStorage.setItem(`stackViewTimes.${run.accountId}`, JSON.stringify({ 'ns-seen': 5 }));
  // A change emits just the key that was set, not the whole object, so whoever listens has to lay
  // it over the settings received before.
  run.main.provide('settings', {
    listenForSettings: () => chosen as never,
    set: async (key, value) => chosen.next({ [key]: value }),
  });
  // Kept outside the service so that a test can push a new set of stacks into the running page.
  // The items of a stack never arrive, which the list has to bear.
  const own$ = new BehaviorSubject(own);
  run.main.provide('stacks', {
    observeStacks: () => own$,
    observeStackItems: () => NEVER,
  });
  // Answers at once but does not complete, as a live subscription would.
  run.main.provide('stack-admin-settings', {
    isPublicSharingAllowed: () => concat(of(true), NEVER),
  });
  // Dismissals are remembered by name and filtered out on the next request, so a suggestion stays
  // away when the page asks again.
  const dismissed = new Set<string>();
  run.main.provide('pelloc-browser-data', {
    getSuggestedStacks: async () =>
      suggested.filter(({ stack_data }) => !dismissed.has(stack_data.name)),
    dismissStackSuggestion: async (name) => void dismissed.add(name),
  });
  run.main.provide('hvk-api', {
    callApiV2: (async (route: string, argument: ListArgument) => {
      // Other routes get an empty object, so that whatever else the page calls does not fail.
      if (route !== 'stacksV2ListStacks') return {};
      // Requests for pinned stacks are left out of the log. That way the last entry is about the
      // main list, whichever of the two requests was sent later.
      if (argument.filter?.['.tag'] !== 'pinned') asked.push(argument);
      const found = await list(argument);
      // The cursor is the offset as a string. With 120 stacks and a count of 50 the requests carry
      // no cursor, then '50', then '100'; the last slice holds 20 stacks, and 150 < 120 is false,
      // so has_more ends the paging. A list that fills its last page exactly ends there too,
      // without an empty page after it.
      const start = Number(argument.cursor ?? 0);
      const end = start + argument.count;
      const hasMore = end < found.length;
      return { stacks: found.slice(start, end), cursor: String(end), has_more: hasMore };
    }) as never,
  });
  const router = createMemoryRouter(
    [
      { path: '/stacks', element: <StacksPage /> },
      { path: '/stacks/new', element: <p>A new stack</p> },
      { path: '/stacks/:id', element: <p>The page of a stack</p> },
    ],
    // Pages remember where the user was by these keys.
    { initialEntries: [{ pathname: '/stacks', key: crypto.randomUUID() }] },
  );
  // The page takes its height from its parent and scrolls inside itself. Without a fixed height
  // here it would grow with its rows, and the scrolling tests would have nothing to scroll.
  await render(
    <AppThemeProvider>
      <QueryClientProvider client={queryClient}>
        <div style={{ height: 700 }}>
          <RouterProvider router={router} />
        </div>
      </QueryClientProvider>
    </AppThemeProvider>,
  );
  return { main: run.main, router, asked, own$, [Symbol.dispose]: () => run[Symbol.dispose]() };
}

/**
 * The general request returns the pinned stacks as well, so the page itself has to keep them from
 * showing twice. The arrays are read on each call: a test that changes its array changes the next
 * answer.
 */
const whenPinned = (pinned: string[], others: string[]) => (argument: ListArgument) =>
  rows(...(argument.filter?.['.tag'] === 'pinned' ? pinned : [...pinned, ...others]));

test('pinned stacks stand above the others, which are filtered, sorted and opened by keyboard', async () => {
  using stacks = await openStacks({ list: whenPinned(['Plans'], ['Maps', 'Notes']) });
  const list = page.getByRole('grid', { name: 'Stacks' });
  await expect.element(page.getByRole('article', { name: 'Plans' })).toBeVisible();
  await expect.element(list.getByText('Notes')).toBeVisible();
  // Plans came in both answers, yet belongs to the cards above only.
  expect(list.getByText('Plans').query()).toBeNull();

  await page.getByRole('button', { name: 'Created by me' }).click();
  await vi.waitFor(
    () => expect(stacks.asked.at(-1)?.filter).toEqual({ '.tag': 'created_by_me' }),
    patiently,
  );
  const sort = async (name: string) => {
    await page.getByRole('button', { name: /^Sort/ }).click();
    await page.getByRole('menuitemradio', { name }).click();
  };
  // Picking the same order twice turns it round, so the request must end up descending.
  await sort('Name (A–Z)');
  await sort('Name (A–Z)');
  await vi.waitFor(
    () =>
      expect(stacks.asked.at(-1)).toMatchObject({
        sort_by: { '.tag': 'sort_alphabetical' },
        sort_direction: { '.tag': 'sort_desc' },
      }),
    patiently,
  );
  await list.getByText('Maps').click();
  await vi.waitFor(() => expect(stacks.router.state.location.pathname).toBe('/stacks/maps'));
  await stacks.router.navigate(-1);
  await expect.element(list.getByText('Maps')).toBeVisible();
  // The fake doesn't sort, so Maps is still the first row and one step down reaches Notes. The key
  // press has to open the row that holds the focus.
  (list.getByRole('row').first().element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowDown}{Enter}');
  await vi.waitFor(() => expect(stacks.router.state.location.pathname).toBe('/stacks/notes'));
});

test('the list follows stacks that come or are archived elsewhere', async () => {
  const names = ['Maps'];
  const [maps, shared] = ['maps', 'shared'].map((id) => ({ namespace_id: id, sharing_id: id }));
  using stacks = await openStacks({ list: whenPinned([], names), own: [maps as Stack] });
  const list = page.getByRole('grid', { name: 'Stacks' });
  await expect.element(list.getByText('Maps')).toBeVisible();
  // The answer changes before the device's stacks do. The new emission is what makes the page ask
  // again, and by then the cloud must already know the stack.
  names.push('Shared');
  stacks.own$.next([maps as Stack, shared as Stack]);
  await expect.element(list.getByText('Shared')).toBeVisible();
  names.pop();
  const stack_data = { archive_data: { is_archived: true } };
  stacks.own$.next([maps as Stack, { ...shared, stack_data } as Stack]);
  await expect.element(list.getByText('Shared')).not.toBeInTheDocument();
});

test('a new stack that waits for the cloud stands before those of the cloud', async () => {
  // The cloud's answer holds only Maps, so New can come from nowhere but the device's own stacks.
  const waiting: Stack = {
    namespace_id: 'n',
    sharing_id: newTemporaryId(),
    stack_data: { name: 'New' },
  };
  using _ = await openStacks({ list: whenPinned([], ['Maps']), own: [waiting] });
  const list = page.getByRole('grid', { name: 'Stacks' });
  await expect.element(list.getByText('Maps')).toBeVisible();
  await expect.element(list.getByText('New')).toBeVisible();
});

test('a thousand stacks come page by page, as the user goes down', async () => {
  const many = Array.from({ length: 1000 }, (_, index) => `Stack ${index}`);
  using stacks = await openStacks({ list: whenPinned([], many) });
  const list = page.getByRole('grid', { name: 'Stacks' });
  await expect.element(list.getByText('Stack 0', { exact: true })).toBeVisible();
  // The list may be requested from the start more than once. Cutting at the last request without a
  // cursor leaves the latest run through the pages.
  const cursors = () => {
    const all = stacks.asked.map(({ cursor }) => cursor);
    return all.slice(all.lastIndexOf(undefined));
  };
  expect(cursors()).toHaveLength(1);
  // Scrolls again on each try, since every loaded page makes the list higher and moves its end
  // away. More than 100 rows means that the third page of 50 has arrived.
  await vi.waitFor(() => {
    const { parentElement: scroller } = list.element();
    scroller?.scrollTo(0, scroller.scrollHeight);
    expect(Number(list.element().getAttribute('aria-rowcount'))).toBeGreaterThan(100);
  }, patiently);
  // Only the first three are compared, because scrolling may have fetched further pages meanwhile.
  await expect.poll(() => cursors().slice(0, 3)).toEqual([undefined, '50', '100']);
});

test('the way back from a stack leads to the place where it stood', async () => {
  const many = Array.from({ length: 40 }, (_, index) => `Stack ${index}`);
  using stacks = await openStacks({ list: whenPinned([], many) });
  const list = page.getByRole('grid', { name: 'Stacks' });
  // Looked up anew at each call: the page is mounted again on the way back, and the old element is
  // gone by then.
  const scroller = () => list.element().parentElement as HTMLElement;
  await expect.element(list.getByText('Stack 0', { exact: true })).toBeVisible();
  scroller().scrollTo(0, 900);
  // This row has to be in view at 900 already. Were it not, the click would scroll to it first and
  // the position to return to would be another.
  await list.getByText('Stack 20', { exact: true }).click();
  await expect.element(page.getByText('The page of a stack')).toBeVisible();
  await stacks.router.navigate(-1);
  await vi.waitFor(() => expect(scroller().scrollTop).toBe(900), patiently);
});

test('by last view all stacks are loaded, then put in order here', async () => {
  const many = Array.from({ length: 120 }, (_, index) => `Stack ${index}`);
  // Links three things: the cloud row by sharing_id 'stack 119', and the view time in localStorage
  // by namespace_id 'ns-seen'. It is the one stack with a time, so it must rise from last of 120
  // to first, which can't happen before the page with cursor '100' is there.
  using stacks = await openStacks({
    list: whenPinned([], many),
    own: [{ sharing_id: 'stack 119', namespace_id: 'ns-seen' }],
    settings: { stackPageSortPreference: { option: 3, direction: 1 } },
  });
  const first = page.getByRole('grid', { name: 'Stacks' }).getByRole('row').first();
  await expect.element(first.getByText('Stack 119', { exact: true })).toBeVisible();
  expect(stacks.asked.at(-1)).toMatchObject({ cursor: '100' });
});

// The last case has a pinned stack although the filter finds nothing: the text must still appear,
// now together with the button to create a stack.
test.each([
  ['all', 0, 'No Stacks created yet', true, []],
  ['archived', 3, 'No archived Stacks', false, []],
  ['archived, but pinned', 3, 'No archived Stacks', true, ['Maps']],
])('without %s stacks the page says so', async (_, filter, text, canCreate, pinned) => {
  using _stacks = await openStacks({
    list: ({ filter: asked }) => (asked?.['.tag'] === 'pinned' ? rows(...pinned) : []),
    settings: { stackPageFilterPreference: filter },
  });
  await expect.element(page.getByText(text)).toBeVisible();
  expect(page.getByTestId('CreateStack').elements().length > 0).toBe(canCreate);
});

test('archived stacks say so', async () => {
  // The cloud rows carry no archive state, so the badge has to come from the device's record with
  // the same id.
  const own = ['Old', 'New'].map((name) => ({
    namespace_id: name,
    sharing_id: name.toLowerCase(),
    stack_data: { name, archive_data: { is_archived: name === 'Old' } },
  }));
  using _stacks = await openStacks({
    list: ({ filter }) => (filter?.['.tag'] === 'pinned' ? [] : rows('Old', 'New')),
    own,
  });
  const row = (name: string) => page.getByRole('row').filter({ hasText: name });
  await expect.element(row('Old').getByText('Archived')).toBeVisible();
  expect(row('New').getByText('Archived').elements()).toEqual([]);
});

test('suggested stacks come first, until the user puts the list in order', async () => {
  const own = ['Notes', 'Idea'].map(
    (name): Stack => ({
      namespace_id: name,
      sharing_id: name.toLowerCase(),
      stack_data: { name, lifecycle: { '.tag': name === 'Idea' ? 'suggested' : 'promoted' } },
    }),
  );
  // Without the flag and with an empty cloud answer, both stacks come from the device's own list.
  using _stacks = await openStacks({ list: () => [], own, flags: [] });
  const list = page.getByRole('grid', { name: 'Stacks' });
  const first = list.getByRole('row').first();
  await expect.element(first.getByText('Idea')).toBeVisible();
  await expect.element(first.getByText('Suggested for you')).toBeVisible();
  // Choosing an order stores a direction, and from then on the page leaves suggested stacks out.
  // Idea must vanish while Notes stays.
  await page.getByRole('button', { name: 'Sort by' }).click();
  await page.getByRole('menuitemradio', { name: 'Name (A–Z)' }).click();
  await expect.element(list.getByText('Idea')).not.toBeInTheDocument();
  await expect.element(list.getByText('Notes')).toBeVisible();
});

test('without the cloud there are the stacks of this device', async () => {
  using _stacks = await openStacks({
    list: () => Promise.reject(new Error('offline')),
    own: [{ namespace_id: 'ns', sharing_id: 'here', stack_data: { name: 'Here' } }],
  });
  const list = page.getByRole('grid', { name: 'Stacks' });
  // The failed request comes first and the device's list after it, hence the longer wait.
  await expect.element(list.getByText('Here'), patiently).toBeVisible();
});

test('a folder of bookmarks is offered as a stack until it is one, or dismissed', async () => {
  const folder = (name: string, titles: string[]): SuggestedStack => ({
    stack_data: { name, description: 'From your bookmarks' },
    items: titles.map((title) => ({
      '.tag': 'shortcut',
      url: `https://${title}.example/`,
      metadata_title: title,
    })),
  });
  using stacks = await openStacks({
    list: () => rows('Notes'),
    flags: [...newList, 'vesk_2025_10_03_time_to_value_stacks'],
    suggested: [folder('Recipes', ['bread']), folder('Weather', ['tides', 'storms'])],
  });
  await page.getByRole('button', { name: 'Dismiss: Recipes' }).click();
  await expect.element(page.getByText('Recipes')).not.toBeInTheDocument();
  // The dismissed card takes the focused button with it. Focus must pass to the next card, or
  // keyboard users would be thrown back to the start of the page.
  await expect.element(page.getByRole('button', { name: 'Dismiss: Weather' })).toHaveFocus();

  // Looks within the offers, so that another button of that name on the page can't be meant.
  const offers = page.getByRole('list', { name: 'Suggested for you' });
  await offers.getByRole('button', { name: 'Create Stack' }).click();
  await expect.element(page.getByText('A new stack')).toBeVisible();
  // The folder travels in the router's state, where the page for a new stack can pick up its name
  // and links.
  expect(stacks.router.state.location.state).toMatchObject({
    name: 'Weather',
    creationType: 'suggested_stack',
    items: [{ url: 'https://tides.example/' }, { url: 'https://storms.example/' }],
  });
});
