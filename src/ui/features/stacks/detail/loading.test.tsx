/*
 * Follows the loading of one stack in a browser page, from the hook or the completion component
 * down to services that the tests replace. What came of it is read from the hook's result, the
 * screen or the `stackDetails` cache. That cache belongs to the module and not to a test, so the
 * two tests that need a first load clear `queryClient` after opening the page. With the detail
 * flag the stack comes from `hvk-api` in pages; without it, `fetchStackPreview` asks
 * `previewStack` of the stacks service.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render, renderHook } from 'vitest-browser-react';
import type { RouteName } from '#api/route-table.ts';
import type { StackText } from '#stack-model/unsent-texts.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import {
  openStackPage,
  StackPage,
  sampleItem,
  sampleStack,
  shareId,
} from '../testing/stack-page.tsx';
import { stackDetails } from './stack-details.ts';
import { StackItemCacheCompletion } from './stack-item-cache-completion.tsx';
import { usePreviewStack } from './use-preview-stack.ts';

/**
 * `vi.waitFor` gives up after one second by default, which can be too short where several requests
 * follow one another.
 */
const patiently = { timeout: 20_000 };
const detailFlag = 'stacks_2026_06_04_stacks_detail_page_v2_apis';

/**
 * A function and not a value, so that each call reads the test's data as it is then.
 */
type Answer = (argument: { cursor?: string }) => unknown;

/**
 * Replaces both services that `fetchWithTexts` asks. The array it returns goes on growing with
 * each call, so a test can empty it and count from there.
 */
function answerCloud(
  { main }: ReturnType<typeof openStackPage>,
  answers: Partial<Record<RouteName, Answer>>,
  unsentTexts: StackText[] = [],
) {
  const calls: [RouteName, unknown][] = [];
  main.provide('stacks', { getUnsentTexts: async () => unsentTexts });
  main.provide('hvk-api', {
    callApiV2: (async (route: RouteName, argument: { cursor?: string }) => {
      // Noted before the answer is looked up, so a route without an answer counts too. It gets
      // `{}`, which `pageOf` reads as a last page without items.
      calls.push([route, argument]);
      return answers[route]?.(argument) ?? {};
    }) as never,
  });
  return calls;
}

const idsShown = () =>
  stackDetails
    .getStackPreviewCacheData(shareId)
    ?.items.map(({ api_file_id }) => api_file_id)
    .join('');

test('a stack comes with its first items, the others follow, and all are loaded anew after an edit', async () => {
  using run = openStackPage(sampleStack, [], [detailFlag]);
  queryClient.clear();
  const items = ['1', '2', '3', '4'].map((id) => sampleItem(id));
  const stack = { ...sampleStack, item_count: { count: 4 }, max_hlc_micros: 1 };
  const calls = answerCloud(run, {
    // Three requests bring the four items: 1 and 2 with the stack, 3 for cursor "two", 4 for
    // cursor "three".
    stacksV2GetStack: () => ({ stack, items: items.slice(0, 2), next_cursor: 'two' }),
    stacksV2ListStackItems: ({ cursor }) =>
      cursor === 'two'
        ? { items: items.slice(2, 3), next_cursor: 'three' }
        : { items: items.slice(3), total_item_count: 4 },
  });
  const { result } = await renderHook(() => usePreviewStack(shareId, { refresh: true }, 'test'), {
    wrapper: StackPage,
  });
  expect(result.current.isLoading).toBe(true);
  await vi.waitFor(() => expect(idsShown()).toBe('12'), patiently);
  const loaded = { isLoading: false, stackInCache: true };
  await vi.waitFor(() => expect(result.current).toMatchObject(loaded), patiently);
  // Mounted only after the first page was seen, as it goes on to the other pages and "12" could be
  // missed.
  await render(<StackItemCacheCompletion stackSharingId={shareId} />, { wrapper: StackPage });
  await vi.waitFor(() => expect(idsShown()).toBe('1234'), patiently);
  expect(stackDetails.getStackPreviewCacheData(shareId)?.itemPaginationState).toBe('complete');

  // The first items alone don't tell whether the others have changed: the time of the stack does.
  calls.length = 0;
  await stackDetails.invalidateStackCaches(shareId);
  await vi.waitFor(
    () => expect(calls.map(([name]) => name)).toContain('stacksV2GetStack'),
    patiently,
  );
  // `takeAnswer` compares this time with `itemsHlcMicros`. Were it still 1, a complete list could
  // pass as unchanged, and item 2 would stay although 5 has replaced it.
  stack.max_hlc_micros = 2;
  items.splice(1, 1, sampleItem('5'));
  await stackDetails.invalidateStackCaches(shareId);
  // The cloud now lists 1, 5, 3, 4; what is shown is in display order.
  await vi.waitFor(() => expect(idsShown()).toBe('1345'), patiently);
});

test('a stack that was renamed while the cloud was away has that name, also when the cloud is asked before it knows', async () => {
  using run = openStackPage(sampleStack, [], [detailFlag]);
  queryClient.clear();
  const field = { '.tag': 'name_update', name_update: 'Renamed' } as const;
  // The cloud keeps giving the old name, so the new one can only come from the unsent texts that
  // `fetchWithTexts` lays over the answer.
  const answers = { stacksV2GetStack: () => ({ stack: sampleStack, items: [] }) };
  answerCloud(run, answers, [{ updates: [{ field }] }]);
  const { result } = await renderHook(() => usePreviewStack(shareId, {}, 'test'), {
    wrapper: StackPage,
  });
  await vi.waitFor(() => expect(result.current.stack?.stack_data?.name).toBe('Renamed'), patiently);
});

test('a cloud that turns in circles is asked once for each cursor', async () => {
  using run = openStackPage(sampleStack, [sampleItem('1')]);
  const calls = answerCloud(run, {
    stacksV2ListStackItems: () => ({ items: [], next_cursor: 'same' }),
  });
  stackDetails.change(shareId, (detail) => ({ ...detail, nextCursor: 'same' }));
  const completion = <StackItemCacheCompletion stackSharingId={shareId} />;
  const screen = await render(completion, { wrapper: StackPage });
  await expect.element(page.getByText('Uhh ohh! Something went wrong.')).toBeVisible();
  // Another render with the same cursor must not start the failed request again.
  await screen.rerender(completion);
  expect(calls).toHaveLength(1);
  await expect.element(page.getByRole('progressbar')).not.toBeInTheDocument();
  stackDetails.change(shareId, (detail) => ({ ...detail, nextCursor: 'other' }));
  // "other" leads to "same", which leads to itself: two more calls after the first make three.
  await vi.waitFor(() => expect(calls).toHaveLength(3), patiently);
});

test('a stack that the user may not see any more is gone at once', async () => {
  using run = openStackPage(sampleStack, [sampleItem('1')]);
  // `isRetryableStackError` says no to 403: it isn't 429, and lies from 400 up to 499. One call is
  // therefore expected below.
  const refusal = Object.assign(new Error('403'), { status: 403, error: {} });
  const previewStack = vi.fn(async () => Promise.reject(refusal));
  run.main.provide('stacks', { previewStack });
  const { result } = await renderHook(() => usePreviewStack(shareId, { refresh: true }, 'test'), {
    wrapper: StackPage,
  });
  await vi.waitFor(() => expect(result.current.isError).toBe(true), patiently);
  expect(result.current).toMatchObject({ stack: null, items: [], error: { status: 403 } });
  expect(previewStack).toHaveBeenCalledTimes(1);
  // The entry itself has to remain, with null for its stack: a missing entry would give undefined
  // and fail here.
  expect(stackDetails.getStackPreviewCacheData(shareId)?.stack).toBeNull();
});
