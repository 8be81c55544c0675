/*
 * Runs the routes of new and existing stacks in a browser, on an in-memory router with services
 * that each test provides. A shared helper sets up the process, the list of stacks and the routes,
 * and hands back the means to show the page, read the address and push new lists. Tests that make
 * a stack hold back or send its events by hand, so that they can look at the page between two
 * steps. The others answer with fixed errors or previews and check where the user ends up.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { createMemoryRouter } from 'react-router';
import { RouterProvider } from 'react-router/dom';
import { BehaviorSubject, concat, NEVER, of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Stack } from '#api/records/stack.ts';
import type { Services } from '#mesh/services.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { StackMutationEvent } from '#services/stacks/contract.ts';
import { AppThemeProvider } from '#ui/design/theme/app-theme-provider.tsx';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { sampleStack, shareId } from '../../stacks/testing/stack-page.tsx';
import { patiently } from '../testing/show-stack-page.tsx';
import { NewStackPageRoute } from './new-stack-page.tsx';
import { StackPageRoute } from './stack-page.tsx';

/**
 * Partial, so that a test gives just the methods that matter to it.
 */
type Parts = { [Name in 'stacks' | 'hvk-api' | 'vesk-auth']?: Partial<Services[Name]> };

/** The pages of stacks, with an account or without. */
function openAddress(
  addresses: readonly string[],
  { stacks, ...others }: Parts = {},
  /** Until then, the page before that of a stack stays. */
  loaded?: Promise<unknown>,
) {
  setCloudOrigin('http://127.0.0.1:9');
  const main = startTestProcess();
  // Keeps its latest list for late subscribers, so a test can push stacks before the page is shown
  // as well as after.
  const stack$ = new BehaviorSubject<Stack[]>([]);
  const account = { account_id: crypto.randomUUID() };
  const signIn = { status: 'complete' as const, isSignedIn: true, account };
  // The test's own methods are spread last and win over these two.
  main.provide('stacks', {
    observeStacks: () => stack$,
    observeStackItems: () => NEVER,
    ...stacks,
  });
  main.provide('vesk-auth', {
    // Without NEVER the stream would complete right after the sign-in, as if the service had
    // ended.
    listenForSignIn: () => concat(of(signIn), NEVER),
    ...others['vesk-auth'],
  });
  main.provide('hvk-api', others['hvk-api'] ?? {});
  main.provide('experimentation', {
    getAllCachedOrFetchFeatureFlags: async () => [],
    getCachedOrFetchFeatureValue: async () => false,
    listenForFeatures: () => of([]),
    // Visitors go on with the usual flags.
    setExperimentationAttributes: () => Promise.reject(new Error('No')),
  });
  // The client is shared by all tests of this module, and answers cached by one must not reach the
  // next.
  queryClient.clear();
  const router = createMemoryRouter(
    [
      { path: '/stacks/new', Component: NewStackPageRoute },
      {
        path: '/stacks/:shareId',
        Component: StackPageRoute,
        ...(loaded && { lazy: () => loaded.then(() => ({})) }),
      },
      { path: '*', element: <p>Elsewhere</p> },
    ],
    { initialEntries: [...addresses] },
  );
  return {
    stack$,
    router,
    // The query belongs to it, since some tests check that it survives a change of page.
    address: () => router.state.location.pathname + router.state.location.search,
    show: () =>
      render(
        <AppThemeProvider>
          <QueryClientProvider client={queryClient}>
            <main>
              <RouterProvider router={router} />
            </main>
          </QueryClientProvider>
        </AppThemeProvider>,
      ),
    // Tests declare the result with "using", so the process stops at the end of a test even when
    // an expectation throws.
    [Symbol.dispose]: () => main.stop(),
  };
}

/**
 * An error with a numeric status, which the pages read to tell a refusal from a failure.
 */
const refusal = (status: number) => Object.assign(new Error(String(status)), { status });

// Follows a stack from its first name to its own page: the edit is sent, shown early, confirmed by
// the cloud, and only then does the address change. Two promises hold the creation and the loading
// of the next page, so each stage can be checked by itself.
test('a new stack exists once it has a name, and its page takes the place of "new"', async () => {
  const event$ = new Subject<StackMutationEvent>();
  const created: Stack = { ...sampleStack, sharing_id: 'made', namespace_id: 'ns-9' };
  const creation = Promise.withResolvers<void>();
  // Stays pending until the test resolves the creation. Then the event tells the page which
  // namespace its request has made, and the list brings the stack with that namespace. The page
  // needs both to find it.
  const updateStackData = vi.fn(async (target: { id: string }) => {
    await creation.promise;
    event$.next({ requestId: target.id, eventType: 'stackCreated', namespaceId: 'ns-9' });
    shown.stack$.next([created]);
    return { stack: created };
  });
  const loaded = Promise.withResolvers<void>();
  const stacks = {
    updateStackData,
    stackMutationEvents: () => event$,
    previewStack: async () => ({ stack: created, items: [] }),
  };
  // The router starts at the last address. The one before is there for the step back at the end.
  using shown = openAddress(['/', '/stacks/new?x=1'], { stacks }, loaded.promise);
  await shown.show();
  await expect.element(page.getByRole('textbox', { name: 'Edit Stack title' })).toHaveFocus();
  // The second press begins to edit what the first has only just sent.
  await userEvent.keyboard('Plans{Enter}{Enter}');
  const title = page.getByRole('textbox', { name: 'Edit Stack title' });
  // The second Enter has opened the title again, and no name has come back yet that could stand in
  // it.
  await expect.element(title).toHaveValue('');
  await vi.waitFor(() => expect(updateStackData).toHaveBeenCalledOnce(), patiently);
  // Carries the id that the page has sent with its edit. An event with another id would not belong
  // to this creation.
  event$.next({
    requestId: updateStackData.mock.calls[0]?.[0].id ?? '',
    eventType: 'optimisticEdit',
    stack: { stack_data: { name: 'Plans' } },
    stackItemsForStack: [],
  });
  // The open field takes over the name that arrives, as nothing has been typed into it since.
  await expect.element(title).toHaveValue('Plans');
  creation.resolve();
  await vi.waitFor(() => expect(shown.stack$.value).toEqual([created]), patiently);
  const navigation = () => shown.router.state.navigation.state;
  // What is being written would go with the page.
  await userEvent.keyboard('More');
  // The stack has its share id by now, so only the open text holds the navigation back.
  expect(navigation()).toBe('idle');
  // Gives up "More" and ends the writing, which lets the waiting navigation start. It stops at
  // "loading" because the next route isn't resolved yet.
  await userEvent.keyboard('{Escape}');
  await vi.waitFor(() => expect(navigation()).toBe('loading'), patiently);
  // The dialog would go with this page.
  expect(page.getByTestId('ShareStack').query()).toBeNull();
  loaded.resolve();
  // The query of the first address is carried over to the page of the stack.
  await vi.waitFor(() => expect(shown.address()).toBe('/stacks/made?x=1'), patiently);
  await page.getByTestId('ShareStack').click();
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('heading', { level: 1 })).toHaveTextContent('Plans');
  // Neither the second Enter nor the text that was given up may have sent another edit.
  expect(updateStackData).toHaveBeenCalledTimes(1);
  // The stack's page has replaced the new one in the history, so one step back leads to the first
  // address and not to another empty stack.
  await shown.router.navigate(-1);
  await expect.element(page.getByText('Elsewhere')).toBeVisible();
});

// Tab sends the name and moves the focus on. The page is then exchanged under the user, and the
// focus has to be on the same control of the new one.
test('whoever goes on from the name of a new stack is at the same place on its page', async () => {
  const event$ = new Subject<StackMutationEvent>();
  const created: Stack = { ...sampleStack, sharing_id: 'made', namespace_id: 'ns-9' };
  // Answers at once, so the change of page follows the key press as closely as it can.
  const updateStackData = vi.fn(async ({ id: requestId }: { id: string }) => {
    event$.next({ requestId, eventType: 'stackCreated', namespaceId: 'ns-9' });
    shown.stack$.next([created]);
    return { stack: created };
  });
  const stacks = {
    updateStackData,
    stackMutationEvents: () => event$,
    previewStack: async () => ({ stack: created, items: [] }),
  };
  using shown = openAddress(['/stacks/new'], { stacks });
  await shown.show();
  await expect.element(page.getByRole('textbox', { name: 'Edit Stack title' })).toHaveFocus();
  await userEvent.keyboard('Plans{Tab}');
  // The address has to change first, or the focus would be checked on the page that is about to
  // go.
  await vi.waitFor(() => expect(shown.address()).toBe('/stacks/made'), patiently);
  const description = page.getByRole('button', { name: 'Describe what’s inside...' });
  await expect.element(description).toHaveFocus();
});

test('who wants another new stack while the first is being made gets one', async () => {
  // Never settles, so the first stack is still being made when the second is begun.
  const updateStackData = vi.fn((_: { id: string }) => new Promise<never>(() => {}));
  const stacks = { updateStackData, stackMutationEvents: () => NEVER };
  using shown = openAddress(['/stacks/new'], { stacks });
  await shown.show();
  const title = page.getByRole('textbox', { name: 'Edit Stack title' });
  // Each round begins on an empty new page, names its stack and then opens the same address again.
  // The replacing navigation in between must keep the page, while the plain one after it must
  // bring a fresh one.
  for (const name of ['Plans', 'Prices']) {
    await expect.element(title).toHaveFocus();
    // As the chat does beside the stack.
    await shown.router.navigate('/stacks/new?conversationId=1', { replace: true });
    await userEvent.keyboard(`${name}{Enter}`);
    // Not a replacement, so the new location key counts as another visit and mounts the page anew
    // with its own request id.
    await shown.router.navigate('/stacks/new');
  }
  await vi.waitFor(() => expect(updateStackData).toHaveBeenCalledTimes(2), patiently);
  // Equal ids would mean that the second name had gone to the first stack.
  const [first, second] = updateStackData.mock.calls.map(([{ id }]) => id);
  expect(first).not.toBe(second);
});

// The same history entry is visited twice, first by opening it and then by going back to it. Both
// carry the same state, yet only one creation may come of it.
test('a stack that is made with links is made once, also when the user leaves its page and comes back', async () => {
  const createStack = vi.fn(() => new Promise<never>(() => {}));
  const updateStackData = vi.fn(() => new Promise<never>(() => {}));
  const stacks = { createStack, updateStackData, stackMutationEvents: () => NEVER };
  using shown = openAddress(['/'], { stacks });
  await shown.show();
  // Even an empty list is truthy, so this counts as coming with links and the name isn't offered
  // as the page's suggestion.
  const state = { name: 'Buoys', items: [] };
  for (const go of [
    () => shown.router.navigate('/stacks/new', { state }),
    () => shown.router.navigate(-1),
  ]) {
    await go();
    await expect.element(page.getByRole('textbox', { name: 'Edit Stack title' })).toHaveFocus();
    // In the second round this holds at once. The check after the loop covers a call that comes
    // later.
    await vi.waitFor(() => expect(createStack).toHaveBeenCalledOnce(), patiently);
    // The name that is proposed counts when the keyboard leaves it.
    await userEvent.tab();
    await shown.router.navigate('/elsewhere');
    await expect.element(page.getByText('Elsewhere')).toBeVisible();
  }
  expect(createStack).toHaveBeenCalledOnce();
  // Leaving the title must not send an edit, which would make a second stack beside the one from
  // the links.
  expect(updateStackData).not.toHaveBeenCalled();
});

// The stack gets its id while the user is already on the way to another page. The navigation that
// is under way has to win over the one to the new stack.
test('who opens another page while a new stack is made gets there', async () => {
  const event$ = new Subject<StackMutationEvent>();
  const created: Stack = { ...sampleStack, sharing_id: 'made', namespace_id: 'ns-9' };
  const updateStackData = vi.fn(async (_: { id: string }) => ({ stack: created }));
  const loaded = Promise.withResolvers<void>();
  const stacks = {
    updateStackData,
    stackMutationEvents: () => event$,
    previewStack: async () => ({ stack: created, items: [] }),
  };
  // Holding back the stack route keeps the new page mounted during the navigation, which is when
  // the stack arrives.
  using shown = openAddress(['/stacks/new'], { stacks }, loaded.promise);
  await shown.show();
  await expect.element(page.getByRole('textbox', { name: 'Edit Stack title' })).toHaveFocus();
  await userEvent.keyboard('Plans{Enter}');
  await vi.waitFor(() => expect(updateStackData).toHaveBeenCalledOnce(), patiently);
  // Not awaited here, since it can't end before the route is loaded further down.
  const left = shown.router.navigate('/stacks/other');
  const requestId = updateStackData.mock.calls[0]?.[0].id ?? '';
  event$.next({ requestId, eventType: 'stackCreated', namespaceId: 'ns-9' });
  shown.stack$.next([created]);
  // The title shows that the page has taken in the created stack. Loading goes on only after that,
  // so the page did have its chance to lead away.
  await vi.waitFor(() => expect(document.title).toBe('Plans'), patiently);
  loaded.resolve();
  await left;
  expect(shown.address()).toBe('/stacks/other');
});

// Text in the prompt field has to stay through the creation, the arrival of links and the change
// of page.
test('a new stack shows the links that it got, whatever stands in the field that has it filled', async () => {
  const event$ = new Subject<StackMutationEvent>();
  const created: Stack = { ...sampleStack, sharing_id: 'made', namespace_id: 'ns-9' };
  const creation = Promise.withResolvers<void>();
  const updateStackData = vi.fn(async (target: { id: string }) => {
    await creation.promise;
    event$.next({ requestId: target.id, eventType: 'stackCreated', namespaceId: 'ns-9' });
    return { stack: created };
  });
  const stacks = {
    updateStackData,
    stackMutationEvents: () => event$,
    previewStack: async () => ({ stack: created, items: [] }),
  };
  using shown = openAddress(['/stacks/new'], { stacks });
  await shown.show();
  await expect.element(page.getByRole('textbox', { name: 'Edit Stack title' })).toHaveFocus();
  await userEvent.keyboard('Plans{Enter}');
  await vi.waitFor(() => expect(updateStackData).toHaveBeenCalledOnce(), patiently);
  const field = page.getByTestId('StackPromptField');
  await field.fill('Notes on tides');
  creation.resolve();
  // Comes before the creation event, which waits for the resolved promise. The order doesn't
  // matter, as the page looks for the stack again once it knows the namespace.
  shown.stack$.next([created]);
  await expect.element(field).toHaveValue('Notes on tides');
  // The stack has its id here, but the page stays until the list below brings a count of two
  // links.
  expect(shown.address()).toBe('/stacks/new');
  shown.stack$.next([{ ...created, item_count: { count: 2 } }]);
  await vi.waitFor(() => expect(shown.address()).toBe('/stacks/made'), patiently);
  // The address is already that of the stack, so this is the field on its page, with the text
  // carried over.
  await expect.element(field).toHaveValue('Notes on tides');
});

// Here the creation outlives the page that began it. When it ends, the user gets a button and is
// not moved from the present address.
test('who leaves while a stack is made from links is not taken to it, but can go', async () => {
  const creation = Promise.withResolvers<Stack>();
  const created: Stack = { ...sampleStack, sharing_id: 'made', namespace_id: 'ns-9' };
  const createStack = vi.fn(() => creation.promise);
  using shown = openAddress(['/'], {
    stacks: {
      createStack,
      // No event tells of this creation. Its result is what the promise resolves with.
      stackMutationEvents: () => NEVER,
      previewStack: async () => ({ stack: created, items: [] }),
    },
  });
  await shown.show();
  const state = { name: 'Found', colorIndex: 0, items: [], creationType: 'manual' };
  await shown.router.navigate('/stacks/new', { state });
  await vi.waitFor(() => expect(createStack).toHaveBeenCalledOnce(), patiently);
  await shown.router.navigate('/elsewhere');
  await expect.element(page.getByText('Elsewhere')).toBeVisible();
  // Only after the other page is visible, so that the end of the creation finds the new page gone.
  creation.resolve(created);
  const open = page.getByRole('button', { name: 'Open Stack' });
  await expect.element(open).toBeVisible();
  expect(shown.address()).toBe('/elsewhere');
  await open.click();
  await vi.waitFor(() => expect(shown.address()).toBe('/stacks/made'), patiently);
});

test.each([
  [403, 'Request access'],
  [404, 'we could not find'],
])('a stack that answers %i', async (status, text) => {
  // Gives back the id it was asked for, so there is no other address to go to and the refusal
  // itself is shown.
  const callApiV2 = vi.fn(async (_route: string, argument: { sharing_id?: string }) => ({
    canonical_sharing_id: argument.sharing_id,
  }));
  using shown = openAddress([`/stacks/refused-${status}`], {
    'hvk-api': { callApiV2: callApiV2 as never },
    stacks: { previewStack: () => Promise.reject(refusal(status)) },
  });
  await shown.show();
  await expect.element(page.getByRole('heading', { name: text, exact: false })).toBeVisible();
  // Only the 403 page has the form. For 404 the heading was all there is to check.
  if (status !== 403) return;
  await userEvent.fill(page.getByRole('textbox'), ' Please ');
  await page.getByRole('button', { name: 'Request access' }).click();
  await expect.element(page.getByText('Request sent!')).toBeVisible();
  // Looks at the last call, because the same mock also answers requests for the canonical id. The
  // spaces around the message are gone.
  expect(callApiV2).toHaveBeenLastCalledWith('stacksSendAccessRequestNotification', {
    stack_id: 'refused-403',
    message: 'Please',
  });
});

// The preview refuses the old id with 404, the cloud names another one, and the preview of that
// one succeeds. The address must change, too, not just the content.
test('an old link leads to the stack', async () => {
  using shown = openAddress(['/stacks/old'], {
    'hvk-api': { callApiV2: (async () => ({ canonical_sharing_id: shareId })) as never },
    stacks: {
      previewStack: async (id) =>
        id === 'old' ? Promise.reject(refusal(404)) : { stack: sampleStack, items: [] },
    },
  });
  await shown.show();
  await vi.waitFor(() => expect(shown.address()).toBe(`/stacks/${shareId}`), patiently);
  await expect.element(page.getByRole('heading', { name: 'Plans' })).toBeVisible();
});

// A status of 0 stands for success here. 503 has to give the error page, while 401 leads to the
// sign-in address, which only the catch-all route matches, hence "Elsewhere".
test.each([
  ['a public stack', 0, 'Plans'],
  ['a failure', 503, 'Reload page'],
  ['a stack that isn’t public', 401, 'Elsewhere'],
])('without an account: %s', async (_name, status, text) => {
  using shown = openAddress([`/stacks/public-${status}`], {
    'vesk-auth': {
      // Signed out from the start, so the route shows what visitors get.
      listenForSignIn: () => concat(of({ status: 'none' as const, isSignedIn: false }), NEVER),
      getLoginPathWithReturnRedirectURLParam: async () => '/login',
    },
    stacks: {
      async fetchPublicStackPreview(id) {
        if (status) throw refusal(status);
        return { stack: { ...sampleStack, sharing_id: id }, items: [] };
      },
    },
  });
  await shown.show();
  await expect.element(page.getByText(text).first()).toBeVisible();
  // A visitor can't add to the stack.
  await expect.element(page.getByTestId('Stacks-addButton')).not.toBeInTheDocument();
  if (status) return;
  await page.getByRole('button', { name: 'Sign in' }).click();
  await vi.waitFor(() => expect(shown.address()).toBe('/login'), patiently);
});

// The stack is open and readable at first, then vanishes from the list while its preview begins to
// refuse. The old content has to go and the reason has to appear.
test.each([
  ['was taken from the user', 403, 'Request access'],
  ['was deleted', 404, 'we could not find'],
])('an open stack that %s shows nothing any more', async (_name, status, text) => {
  const id = `gone-${status}`;
  const stack = { ...sampleStack, sharing_id: id };
  let isGone = false;
  using shown = openAddress([`/stacks/${id}`], {
    'hvk-api': { callApiV2: (async () => ({ canonical_sharing_id: id })) as never },
    stacks: {
      // Reads the flag at each call, so the same service answers first and refuses later.
      previewStack: async () => {
        if (isGone) throw refusal(status);
        return { stack, items: [] };
      },
    },
  });
  shown.stack$.next([stack]);
  await shown.show();
  await expect.element(page.getByRole('heading', { name: 'Plans' })).toBeVisible();
  // Set before the list changes, so that whatever the page asks in response is refused already.
  isGone = true;
  shown.stack$.next([]);
  await expect.element(page.getByRole('heading', { name: text, exact: false })).toBeVisible();
  await expect.element(page.getByRole('heading', { name: 'Plans' })).not.toBeInTheDocument();
  // Someone who can't see the page change has to be told, so the text must also reach the
  // assertive live region.
  const said = () => document.querySelector('[aria-live="assertive"]')?.textContent;
  await expect.poll(said, patiently).toContain(text);
});
