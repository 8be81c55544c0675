/*
 * Checks that two pages and a third client end with the same stack after 200 random changes, while
 * about a tenth of the calls fail. Each page has its own query client and `StackDetails`, so they
 * can agree only through the services and the cloud. Changes start without waiting for one
 * another, some through a page and some through `elsewhere`. When all have settled, both pages are
 * compared with what the cloud lists.
 */
import { QueryClient, QueryObserver } from '@tanstack/react-query';
import { createStore } from 'jotai';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { type StacksRun, startStacks } from '#services/stacks/testing/start-stacks.ts';
import { completionTriggerOf } from '#stack-model/detail/detail-entry.ts';
import { queryClientDefaults } from '#ui/page/queries/query-client-options.ts';
import { deleteStackItems, editStackItems } from '../edits/edit-items.ts';
import { editStack } from '../edits/edit-stack.ts';
import { followStacks } from '../follow/follow-stacks.ts';
import { completeStackItems } from './complete-items.ts';
import { StackDetails } from './stack-details.ts';
import { stackDetailQuery } from './use-stack-detail.ts';

/**
 * For `vi.waitFor`, which tries again after each throw or rejection until the time is up.
 */
const patiently = { timeout: 60_000, interval: 50 };

let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
});
afterAll(() => cloud.close());

/** A page that shows one stack. */
function openPage(shareId: string): StackDetails & Disposable {
  // A client of its own gives each page a separate cache, as separate windows have.
  const client = new QueryClient({ defaultOptions: queryClientDefaults });
  const details = new StackDetails(client);
  const query = stackDetailQuery(shareId, { bypassCache: true }, details);
  // With calls failing at random, a page must not give up on its first load, hence many tries at
  // short intervals.
  const unsubscribe = new QueryObserver(client, { ...query, retry: 100, retryDelay: 20 }).subscribe(
    () => {
      // Plays the part of `StackItemCacheCompletion`, but remembers no failure: as long as the
      // trigger stands, each further notice from the observer starts another completion.
      const trigger = completionTriggerOf(details.getStackPreviewCacheData(shareId));
      if (!trigger) return;
      const completion =
        trigger.mode === 'progressive'
          ? ({ mode: 'progressive' } as const)
          : ({ ...trigger, publicationMode: 'preserve-current-stack' } as const);
      completeStackItems(details, shareId, completion).catch(() => {});
    },
  );
  // The page's own `details` are passed, so that what is followed lands in this page's cache.
  const unfollow = followStacks(createStore(), undefined, details);
  return Object.assign(details, {
    [Symbol.dispose]() {
      unsubscribe();
      unfollow();
      client.clear();
    },
  });
}

/**
 * Reduces a stack to what has to agree. Items stay in their order, so a different order fails the
 * comparison too, while a missing custom name counts as an empty one.
 */
const facts = (stack: Stack | null | undefined, items: readonly StackItem[] | undefined) => ({
  name: stack?.stack_data?.name,
  description: stack?.stack_data?.description,
  items: items?.map(({ api_file_id, custom_name, sort_key }) => [
    ...[api_file_id, custom_name ?? '', sort_key],
  ]),
});

/**
 * The padded sort keys make text order follow the index: item 7 gets `a0-b007V`, which sorts
 * before `a0-b011V`.
 */
async function createStack({ stacks }: StacksRun, count: number) {
  const { namespace_id: id = '', sharing_id: shareId = '' } = await stacks.createStack({
    name: 'Shared',
  });
  await stacks.createStackItemsV2({
    stackId: shareId,
    items: Array.from({ length: count }, (_, index) => ({
      url: `https://example.com/${index}`,
      sort_key: `a0-b${String(index).padStart(3, '0')}V`,
    })),
  });
  return { id, shareId };
}

test.each([true, false])(
  'two windows and another client change a stack at random while calls fail: all end alike (by share id: %s)',
  { timeout: 120_000 },
  async (useV2) => {
    // Counted so that the test can prove at its end that calls did fail.
    let failures = 0;
    // A stack that had to wait for the cloud would be unknown to the other client.
    let isMade = false;
    // Declared before the pages, so it is disposed of after them: disposal goes in reverse order.
    await using run = await startStacks({
      cloud,
      intercept: async (call, name) => {
        const isWrite = /Update|Delete|Create/.test(name);
        const dice = Math.random();
        // One throw of the dice decides both things. For a write, 0.03 stores it and then fails,
        // 0.07 fails without storing, and 0.5 goes through. A read below 0.1 fails without being
        // sent.
        if (isMade && dice < 0.1) {
          failures += 1;
          // Half of the failed writes are stored all the same.
          if (isWrite && dice < 0.05) await call();
          throw Object.assign(new Error('offline'), { status: 503, error: {} });
        }
        return call();
      },
    });
    run.window.provide('experimentation', { getCachedOrFetchFeatureValue: async () => useV2 });
    const { stacks, elsewhere } = run;
    await vi.waitFor(() => stacks.getStacks(), patiently);
    const { id, shareId } = await createStack(run, 12);
    // From here on calls may fail; the setup above ran without injected failures.
    isMade = true;

    using one = openPage(shareId);
    using other = openPage(shareId);
    const pages = [one, other];
    // More than 5 of the 12 items are enough to begin, so edits may overlap with the loading of
    // the rest.
    await vi.waitFor(() => {
      for (const page of pages)
        expect(page.getStackPreviewCacheData(shareId)?.items.length).toBeGreaterThan(5);
    }, patiently);

    // For an empty list the index is 0 and the result is undefined despite the cast, so callers
    // with a list that may be empty have to check.
    const pick = <Value>(list: readonly Value[]): Value =>
      list[Math.floor(Math.random() * list.length)] as Value;
    const edit = async (step: number) => {
      // The stack and the item come from what this page shows at that moment. The other page or
      // client may have changed or deleted them already.
      const page = pick(pages);
      const { stack, items = [] } = page.getStackPreviewCacheData(shareId) ?? {};
      const item = pick(items)?.api_file_id;
      if (!stack || !item) return;
      const request = { stack, useV2 };
      // The step makes each text unique, and the other client's custom names end in "!", so a
      // mismatch shows which edit a page is left with.
      const text = `${step}`;
      // Picks one of seven functions and calls only that one. Moved items get keys from `a0-c100V`
      // to `a0-c299V`, so they sort after the first twelve and before those added elsewhere under
      // `a0-d`. Adding 100 keeps the number at three digits for all steps.
      await pick([
        () =>
          editStack(
            { ...request, updates: [{ field: { '.tag': 'name_update', name_update: text } }] },
            page,
          ),
        () =>
          editStackItems({ ...request, edits: [{ api_file_id: item, custom_name: text }] }, page),
        () =>
          editStackItems(
            { ...request, edits: [{ api_file_id: item, sort_key: `a0-c${step + 100}V` }] },
            page,
          ),
        () => items.length > 4 && deleteStackItems({ ...request, itemIds: [item] }, page),
        () =>
          elsewhere('stacksUpdateStack', {
            stack_id: shareId,
            stack_data_updates: [
              { field: { '.tag': 'description_update', description_update: text } },
            ],
          }),
        () =>
          elsewhere('stacksV2CreateStackItem', {
            stack_id: shareId,
            items: [{ url: `https://example.com/new-${step}`, sort_key: `a0-d${step + 100}V` }],
          }),
        () =>
          elsewhere('stacksUpdateStackItem', {
            file_id: item,
            stack_data_updates: [
              { item_field: { '.tag': 'custom_name_update', custom_name_update: `${text}!` } },
            ],
          }),
      ])();
    };
    const edits: Promise<unknown>[] = [];
    for (let step = 0; step < 200; step += 1) {
      // Not awaited, so that edits overlap. A rejected edit is expected here and must not end the
      // test.
      edits.push(edit(step).catch(() => {}));
      // A short pause after every fourth step lets answers and notices arrive between the edits.
      if (step % 4 === 0) await new Promise((resolve) => setTimeout(resolve, 5));
    }
    await Promise.all(edits);
    // Without enough failures the run would prove nothing about them.
    expect(failures).toBeGreaterThan(5);

    // The truth is read anew at each attempt, and these reads may themselves fail and be repeated.
    // Both pages have to match within the same attempt.
    await vi.waitFor(async () => {
      const { items } = await elsewhere('stacksListStackItems', { namespace_id: id });
      const { stack } = await elsewhere('stacksV2GetStack', { stack_id: shareId });
      const truth = facts(stack, items);
      for (const page of pages) {
        const detail = page.getStackPreviewCacheData(shareId);
        expect(facts(detail?.stack, detail?.items)).toEqual(truth);
      }
    }, patiently);
  },
);
