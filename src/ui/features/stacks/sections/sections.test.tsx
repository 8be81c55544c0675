import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderHook } from 'vitest-browser-react';
import type { StackSection } from '#api/records/stack.ts';
import { withStackData } from '#stack-model/stack-data-updates.ts';
import { stackDetails } from '../detail/stack-details.ts';
import {
  openStackPage,
  StackPage,
  sampleItem,
  sampleStack,
  shareId,
} from '../testing/stack-page.tsx';
import { useBackfillStackSortKeys } from './use-backfill-stack-sort-keys.ts';
import { useLegacyCreateSection } from './use-legacy-create-section.ts';
import { useLegacySectionMutations } from './use-legacy-section-mutations.ts';
import { useStackSections } from './use-stack-sections.ts';

const patiently = { timeout: 20_000 };
const sortKeysFlag = 'vesk_2026_06_15_stacks_composite_sort_keys';

function answerSectionLists({ main }: ReturnType<typeof openStackPage>) {
  const state = {
    failures: 0,
    sent: [] as StackSection[][],
    deleted: [] as string[][],
    updated: 0,
  };
  main.provide('stacks', {
    async updateStackData(_target, updates) {
      state.sent.push(updates[0]?.field.sections as StackSection[]);
      state.failures -= 1;
      if (state.failures >= 0) throw new Error('No');
      return { stack: withStackData(sampleStack, updates) };
    },
    previewStack: async () => ({ stack: sampleStack, items: [] }),
    listStackItems: async () => ({
      items: [sampleItem('1', { parent_section_id: 'later' }), sampleItem('2')],
    }),
    deleteStackItems: async (_id, ids) => void state.deleted.push(ids),
    async updateStackItems() {
      state.updated += 1;
    },
  });
  return state;
}

const idsOf = (sections: readonly StackSection[] | undefined) =>
  sections?.map(({ id }) => id).join(' ');

test('sections are made, renamed and deleted by their whole list', async () => {
  const items = ['1', '2', '3'].map((id) => sampleItem(id, { parent_section_id: 'later' }));
  using run = openStackPage(sampleStack, items, [sortKeysFlag]);
  const state = answerSectionLists(run);
  const { result } = await renderHook(
    () => ({
      sections: useStackSections(shareId),
      create: useLegacyCreateSection(),
      ...useLegacySectionMutations(),
    }),
    { wrapper: StackPage },
  );
  await vi.waitFor(() => expect(result.current.sections.allSections).toHaveLength(2), patiently);
  const created = await result.current.create({ id: 'new', title: 'New' }, 'default_stack_section');
  expect(idsOf(state.sent[0])).toBe('default_stack_section new later');
  expect(created).toEqual({ sectionId: 'new', sectionSortKey: 'a0V' });
  expect(stackDetails.getStackPreviewCacheData(shareId)?.itemPaginationState).toBe('invalidated');

  await result.current.updateSection('later', { description: '' });
  expect(state.sent[1]?.find(({ id }) => id === 'later')).toMatchObject({
    description: '',
    title: 'Later',
  });
  await result.current.updateSection('later', {});
  expect(state.sent).toHaveLength(2);

  // Somebody has moved two of the three elsewhere.
  await result.current.deleteSection('later', { itemApiFileIds: ['1', '2', '3'] });
  expect(idsOf(state.sent[2])).not.toContain('later');
  expect(state.deleted).toEqual([['1']]);
  expect(
    stackDetails.getStackPreviewCacheData(shareId)?.items.map(({ api_file_id }) => api_file_id),
  ).toEqual(['2', '3']);

  state.failures = 1;
  expect(await result.current.create('Refused')).toBeUndefined();
  await expect.element(page.getByText('Failed to update Stack')).toBeVisible();
  expect(idsOf(result.current.sections.allSections)).not.toContain('Refused');
});

test('an older stack gets the keys that it lacks, with patience', async () => {
  const sections = [{ id: 'default_stack_section' }, { id: 'later' }];
  const stack = { ...sampleStack, stack_data: { section_data: { sections } } };
  using run = openStackPage(stack, [sampleItem('9', { sort_key: 'a1' })], [sortKeysFlag]);
  const state = answerSectionLists(run);
  state.failures = 1;
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    await renderHook(
      () =>
        useBackfillStackSortKeys({
          namespaceId: 'ns-1',
          shareId,
          sortKeysEnabled: true,
          mayWrite: true,
          isItemCacheComplete: true,
        }),
      { wrapper: StackPage },
    );
    const tries = () => state.sent.length;
    await vi.waitUntil(() => state.failures === 0, patiently);
    await vi.waitUntil(() => vi.getTimerCount() > 0, patiently);
    expect(tries()).toBe(1);
    await vi.waitUntil(() => vi.advanceTimersByTime(1000) && tries() === 2, patiently);
    expect(state.sent[1]?.map(({ sort_key }) => sort_key)).toEqual(['a0', 'a1']);
    await vi.waitUntil(() => state.updated === 1, patiently);
  } finally {
    vi.useRealTimers();
  }
});
