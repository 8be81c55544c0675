/*
 * Mounts the stack detail page in a real browser over faked services and hands a test the means to
 * steer and watch it. Calls to the cloud's client run through one mock that looks up its answer by
 * route name, while item edits, removals and opened links are noted in arrays. Services have to be
 * provided before the render, because the page asks for them once it mounts. The returned object
 * shares those arrays and the answer table with the fakes, so a test can add answers after the
 * page is up.
 */
import { getDefaultStore } from 'jotai';
import { NEVER } from 'rxjs';
import { vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Stack, StackItem, StackSection } from '#api/records/stack.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import type { TestProcess } from '#runtime/test-process.ts';
import type { CommentsService } from '#services/comments2/contract.ts';
import type { StackItemEdit, StacksService } from '#services/stacks/contract.ts';
import { buildSectionFieldUpdates } from '#stack-model/sections.ts';
import { currentPathAtom, useTrackCurrentPath } from '#ui/shell/state/current-path.ts';
import { stackDetails } from '../../stacks/detail/stack-details.ts';
import {
  openStackPage,
  StackPage,
  shareId,
  updateSharedStack,
} from '../../stacks/testing/stack-page.tsx';
import { StackDetailPage } from '../page/stack-detail-page.tsx';

export { sampleItem, sampleStack, shareId } from '../../stacks/testing/stack-page.tsx';

export const patiently = { timeout: 20_000 };

/** Stacks are loaded and changed by their share ids, and sections have keys. */
export const newRoads = [
  'stacks_2026_06_04_stacks_detail_page_v2_apis',
  'vesk_2026_06_15_stacks_composite_sort_keys',
];

interface ShownParts {
  flags?: readonly string[];
  comments?: Partial<CommentsService>;
  stacks?: Partial<StacksService>;
  /** Further methods of the cloud's client. */
  api?: object;
  /** Offers further services. */
  provide?: (main: TestProcess) => void;
  /** How wide the window is, in pixels. */
  width?: number;
  /** The stack is only being made. */
  isNew?: boolean;
}

/** The whole page of a stack over services that note what they are asked to change. */
export async function showStackPage(
  stack: Stack,
  items: readonly StackItem[],
  {
    flags = newRoads,
    comments = {},
    stacks,
    api,
    provide,
    width = 1120,
    isNew = false,
  }: ShownParts = {},
) {
  await page.viewport(width, 760);
  // Points the cloud's origin at this machine's loopback, so that a request that goes past the
  // fakes doesn't go to the real cloud.
  setCloudOrigin('http://127.0.0.1:9');
  const run = openStackPage(stack, items, flags);
  const edits: StackItemEdit[][] = [];
  const removed: string[][] = [];
  const openedUrls: string[] = [];
  /** What the cloud answers, by route name. An answer that throws reaches the page as a refusal. */
  const answers: Record<string, (argument: never) => unknown> = {};
  // A route without an answer resolves to an empty object. As the function is async, an answer
  // that throws becomes a rejected promise, just as a refused request would.
  const callApiV2 = vi.fn(
    async (route: string, argument: never) => answers[route]?.(argument) ?? {},
  );
  // The caller's methods are spread last, so an entry named callApiV2 in them would take the place
  // of the mock.
  run.main.provide('hvk-api', { callApiV2: callApiV2 as never, ...api });
  run.main.provide('stacks', {
    updateSharedStack,
    untilTextsSettled: async () => {},
    // Goes through callApiV2 so that a test can answer or refuse it by route. The id is taken out
    // first, which leaves just the changed fields for the updates.
    async updateStackSection({ stackId: stack_id, section: { id: section_id, ...fields } }) {
      const argument = { stack_id, section_id, updates: buildSectionFieldUpdates(fields) };
      const answer = await callApiV2('stacksV2UpdateSection', argument as never);
      return (answer as { section: StackSection }).section;
    },
    // The id that the page made up is dropped; the section in the answer brings the one that
    // counts.
    async createStackSection({ stackId: stack_id, section: { id: _, ...fields } }) {
      const answer = await callApiV2('stacksV2CreateSection', { stack_id, ...fields } as never);
      return (answer as { section: StackSection }).section;
    },
    // One entry per call, in the order of the calls. The older updateStackItems below notes into
    // the same array, so a test reads edits the same way with either set of flags.
    updateStackItemsV2: async ({ updates }) => void edits.push(updates),
    deleteStackItemsV2: async ({ itemIds }) => void removed.push(itemIds),
    updateStackItems: async (_id, updates) => void edits.push(updates),
    previewStack: async () => ({ stack, items: [...items] }),
    ...stacks,
  });
  run.main.provide('comments2', {
    listStackThreads: async () => ({ threads: [], zelt_info: {} }),
    hasUnsent: async () => false,
    threadsObservable: () => NEVER,
    resetSubscribedStackSharingId: async () => {},
    ...comments,
  } as Partial<CommentsService>);
  run.main.provide('platform-actions', {
    openURL: async (url: string) => void openedUrls.push(url),
  });
  // Runs before the render, so that what it offers is there when the page mounts.
  provide?.(run.main);
  await render(
    <StackPage>
      <TrackPath />
      <div style={{ height: '100vh' }}>
        {isNew ? (
          <StackDetailPage shareId="" creation={{}} />
        ) : (
          <StackDetailPage shareId={shareId} />
        )}
      </div>
    </StackPage>,
  );
  return {
    run,
    edits,
    removed,
    openedUrls,
    answers,
    callApiV2,
    path: () => getDefaultStore().get(currentPathAtom),
    /** The items of each section as they are shown. */
    order: () => {
      // Reads the query cache and not the DOM, so it tells the order that the page holds,
      // including changes made ahead of the cloud. Without cached data the result is an empty
      // list.
      const { stack: shown, items: all = [] } =
        stackDetails.getStackPreviewCacheData(shareId) ?? {};
      const sections = shown?.stack_data?.section_data?.sections ?? [];
      // One string per section, in section order. Items a (no parent), b and c (both in s1) under
      // the sections default_stack_section and s1 give ['a', 'bc'].
      return sections.map(({ id }: StackSection) =>
        all
          .filter((item) => (item.parent_section_id ?? 'default_stack_section') === id)
          .map(({ api_file_id }) => api_file_id)
          .join(''),
      );
    },
    [Symbol.dispose]: () => run[Symbol.dispose](),
  };
}

/**
 * Draws nothing; a hook needs a component inside the page to run in.
 */
function TrackPath() {
  useTrackCurrentPath();
  return null;
}
