/*
 * Renders the start page's stack panel in a browser against faked services, and checks the order
 * of the cards, the paging and the scroll event. The faked streams emit and then stay open through
 * `NEVER`, as a live subscription would.
 */
import { concat, NEVER, of } from 'rxjs';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { Stack, StackItem } from '#api/records/stack.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { openStackPage, StackPage, sampleItem } from '../../stacks/testing/stack-page.tsx';
import { StacksTabPanel } from './stacks-tab-panel.tsx';

const suggested = (name: string, created: number): Stack => ({
  namespace_id: name,
  created_time_utc_ms: created,
  stack_data: { name, lifecycle: { '.tag': 'suggested' } },
});

test('suggestions come first, empty stacks never, and more as the user goes down', async () => {
  setCloudOrigin('http://127.0.0.1:9');
  using run = openStackPage();
  const own = Array.from({ length: 25 }, (_, index): Stack => {
    const name = `Stack ${index}`;
    return { namespace_id: name, stack_data: { name }, max_hlc_micros: 100 - index };
  });
  const ideas = [1, 2, 3, 4].map((age) => suggested(`Idea ${age}`, age));
  // Stack 0 is known to be empty and drops out, while Stack 1 has an item. The others have no
  // entry, so chooseFeedStacks counts them as filled.
  const items: [string, StackItem[]][] = [
    ['Stack 0', []],
    ['Stack 1', [sampleItem('a')]],
  ];
  run.main.provide('stacks', {
    observeStacks: () => concat(of([...own, ...ideas]), NEVER),
    observeStackItems: () =>
      concat(of(...items.map(([namespaceId, all]) => ({ namespaceId, items: all }))), NEVER),
  });
  run.main.provide('settings', { listenForSettings: () => concat(of({}), NEVER) as never });
  run.main.provide('stack-admin-settings', {
    isPublicSharingAllowed: () => concat(of(true), NEVER),
  });
  run.main.provide('hvk-api', { callApiV2: (async () => ({})) as never });
  await render(
    <div data-scroller style={{ height: 400, overflowY: 'auto' }}>
      <StacksTabPanel headerButtonSlot={null} isActive />
    </div>,
    { wrapper: StackPage },
  );
  const names = () =>
    page
      .getByRole('article')
      .elements()
      .map((card) => card.getAttribute('aria-label'));
  await expect.element(page.getByRole('article', { name: 'Stack 1', exact: true })).toBeVisible();
  // Of the four ideas the three newest are left, the latest first. Stack 1 follows at once, since
  // Stack 0 is empty.
  expect(names().slice(0, 4)).toEqual(['Idea 4', 'Idea 3', 'Idea 2', 'Stack 1']);
  // Each poll scrolls to the end to bring in further cards, until 3 suggestions and 24 of the 25
  // own stacks make 27.
  await expect
    .poll(
      () => {
        const scroller = document.querySelector('[data-scroller]');
        scroller?.scrollTo(0, scroller.scrollHeight);
        return names().length;
      },
      { timeout: 20_000 },
    )
    .toBe(27);
  // `scrollDepth` counts from zero, so the last of 27 cards gives 26. Stops further up may have
  // been reported before, hence `findLast`.
  await expect
    .poll(() => run.events.findLast(({ action }) => action === 'scroll'), { timeout: 20_000 })
    .toMatchObject({ object: 'feed', properties: { scrollDepth: 26 } });
});
