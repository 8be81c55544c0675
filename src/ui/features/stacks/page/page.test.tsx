import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import type { Stack } from '#api/records/stack.ts';
import { stackDetails } from '../detail/stack-details.ts';
import { useStackLastViewedData } from '../lists/view-times.ts';
import { useAutoPromoteSuggestedStack } from '../suggested/use-auto-promote-suggested-stack.ts';
import { openStackPage, StackPage, sampleStack, shareId } from '../testing/stack-page.tsx';
import { useVisitStackV2 } from './current-stack.ts';

const patiently = { timeout: 20_000 };

test('a visit is told once for each stack, and remembered', async () => {
  using run = openStackPage(sampleStack, [], ['stacks_2026_06_04_stacks_detail_page_v2_apis']);
  const callApiV2 = vi.fn(async () => ({}));
  run.main.provide('hvk-api', { callApiV2: callApiV2 as never });
  const auditLogUserOpenedStack = vi.fn(async (_name: string, _time: number) => {});
  run.main.provide('audit-logging', { auditLogUserOpenedStack });
  stackDetails.takeStack('other', {
    sharing_id: 'other',
    namespace_id: 'ns-2',
    stack_data: { name: 'Maps' },
  });
  const { result, rerender } = await renderHook(
    (visited?: string) => {
      const visit = { stackLoaded: true, isLoggedIn: true, publicPreview: false };
      useVisitStackV2({ ...visit, shareId: visited ?? shareId });
      return useStackLastViewedData();
    },
    { wrapper: StackPage },
  );
  await vi.waitFor(() => expect(result.current).toEqual({ 'ns-1': expect.any(Number) }), patiently);
  await vi.waitFor(() => expect(callApiV2).toHaveBeenCalledTimes(1), patiently);
  await rerender(shareId);
  await rerender('other');
  await vi.waitFor(() => expect(Object.keys(result.current)).toEqual(['ns-2', 'ns-1']), patiently);
  await vi.waitFor(
    () =>
      expect(callApiV2.mock.calls).toMatchObject([
        ['stacksV2VisitStack', { stack_id: shareId }],
        ['stacksV2VisitStack', { stack_id: 'other' }],
      ]),
    patiently,
  );
  const names = () => auditLogUserOpenedStack.mock.calls.map(([name]) => name);
  await vi.waitFor(() => expect(names()).toEqual(['Plans', 'Maps']), patiently);
});

test('a suggested stack becomes the user’s own once, with what they have changed in it', async () => {
  const suggested: Stack = {
    ...sampleStack,
    stack_data: { name: 'Suggested', lifecycle: { '.tag': 'suggested' } },
  };
  using run = openStackPage(suggested);
  const promoteSuggestedStack = vi.fn(async () => ({
    stack: {
      ...suggested,
      stack_data: { name: 'Suggested', lifecycle: { '.tag': 'promoted' } },
    } as Stack,
  }));
  run.main.provide('stacks', { promoteSuggestedStack });
  const { result } = await renderHook(() => useAutoPromoteSuggestedStack(), { wrapper: StackPage });
  stackDetails.changeStack(shareId, (stack) => ({
    ...stack,
    stack_data: { ...stack.stack_data, name: 'Changed here' },
  }));
  await Promise.all([result.current(), result.current()]);
  expect(promoteSuggestedStack).toHaveBeenCalledTimes(1);
  expect(stackDetails.getStackPreviewCacheData(shareId)?.stack?.stack_data).toEqual({
    name: 'Changed here',
    lifecycle: { '.tag': 'promoted' },
  });
  await result.current();
  expect(promoteSuggestedStack).toHaveBeenCalledTimes(1);
});
