/*
 * Runs SectionState through creating, titling and deleting sections, and checks the list functions
 * and the deletion check on small stacks. The tests about a new section feed the state's active
 * create record to the list functions, so they cover what a page would show after each step. Order
 * matters within a test, since each call works on the state the former ones left. Each test that
 * needs a state makes its own.
 */
import { expect, test, vi } from 'vitest';
import type { StackItem, StackSection } from '#api/records/stack.ts';
import { checkSectionDeleteConsistency } from './section-delete-check.ts';
import {
  deriveVisibleSections,
  generateSectionKeyBetween,
  itemsNeedCompositeKeys,
  linksBySection,
  mergeFetchedCreatedSection,
  reuseUnchangedLists,
} from './section-list.ts';
import { SectionState } from './section-state.ts';

const start = { id: 'default_stack_section', title: '', sort_key: 'a0' };
/**
 * Optional fields are left out rather than set to undefined, so a link without a section has no
 * such property at all.
 */
const link = (id: string, parent_section_id?: string, sort_key?: string): StackItem => ({
  '.tag': 'shortcut',
  api_file_id: id,
  ...(parent_section_id && { parent_section_id }),
  ...(sort_key && { sort_key }),
});
const titles = (sections: readonly StackSection[]) => sections.map(({ title }) => title);

test('one operation for all sections, or one for each', () => {
  const state = new SectionState();
  const operation = (sectionId: string) =>
    ({ scope: 'section', type: 'section-title', sectionId }) as const;
  // The first two have equal contents but are different objects, which matters when they are ended
  // below.
  const [first, again, other] = [operation('a'), operation('a'), operation('b')];
  const reorder = { scope: 'all-sections', type: 'section-reorder' } as const;
  // The second is refused because section a is taken, b is free, and the reorder needs that no
  // operation at all is active.
  expect([first, again, other, reorder].map((one) => state.tryBeginSectionOperation(one))).toEqual([
    true,
    false,
    true,
    false,
  ]);
  // Ending goes by identity: the equal copy can't end the first one's operation, and the first can
  // end it just once.
  expect([again, first, first, other].map((one) => state.endSectionOperation(one))).toEqual([
    false,
    true,
    false,
    true,
  ]);
  expect(state.tryBeginSectionOperation(reorder)).toBe(true);
  // The reorder is still active, so a deletion can't begin, and this call throws where
  // tryBeginSectionOperation would return false.
  expect(() => state.beginSectionDelete({ sectionId: 'a', deleteItems: true, items: [] })).toThrow(
    'active',
  );
});

test('a title that is typed while its section is made outlives all answers', () => {
  const state = new SectionState();
  const listener = vi.fn();
  state.subscribe(listener);
  const section = { title: 'New', sort_key: 'a1' };
  // Index 9 is past the end of the one-section list used below. It is clamped to 1, so the new
  // section comes last.
  const key = state.beginSectionCreate({ section, temporaryId: 'temporary', insertionIndex: 9 });
  expect(state.setSectionCreateDraftTitle(key, 'Typed')).toBe(true);
  const visible = (cached: StackSection[]) =>
    titles(deriveVisibleSections(cached, state.activeSectionCreate, state.activeSectionDelete));
  expect(visible([start])).toEqual(['', 'Typed']);
  const made = { id: 'real', title: 'New', sort_key: 'a1' };
  state.observeServerSectionForCreate(key, made);
  // The list now has the section under its real id. It is found by that id and gets the typed
  // title laid over it, so it neither shows twice nor falls back to New.
  expect(visible([start, made])).toEqual(['', 'Typed']);
  expect([state.getSectionKeyForId('real'), state.getSectionIdForKey(key)]).toEqual([key, 'real']);

  // Taking the title moves its state from draft to saving, which is why the next draft is refused.
  expect(state.takeSectionCreateTitleForSaving(key)).toBe('Typed');
  expect(state.setSectionCreateDraftTitle(key, 'Too late')).toBe(false);
  expect(state.getSectionModel(key, made).titleInteraction).toEqual({ type: 'saving' });
  // The user has moved it while a list was on its way.
  const moved = { ...made, sort_key: 'a5' };
  const merged = mergeFetchedCreatedSection({
    activeCreate: state.activeSectionCreate,
    currentSections: [start, moved],
    fetchedSections: [start, { ...made, description: 'd' }],
  });
  // The current key a5 differs from the baseline's a1, so it counts as moved and stays, while the
  // description comes from the fetched section.
  expect(merged[1]).toEqual({ ...moved, description: 'd' });
  expect(state.markSectionCreateTitlePersisted(key, made)).toBe(true);
  expect(state.activeSectionCreate?.titleState).toEqual({
    status: 'awaiting-preview-cache',
    title: 'Typed',
  });
  state.resetSectionKeys();
  // A reset in the middle of a creation must not lose the link between the real id and the key the
  // page already uses.
  expect(state.getSectionKeyForId('real')).toBe(key);
  state.abortSectionCreate(key);
  // With the creation gone nothing is laid over the list any more, so the title the list itself
  // has shows again.
  expect([state.hasActiveSectionOperation, visible([start, made])]).toEqual([false, ['', 'New']]);
  // The listener has to hear of each version exactly once. It was subscribed before the first
  // change, so both numbers can be compared directly.
  expect(listener.mock.calls.length).toBe(state.version);
});

test('a title that the cloud refuses gives way to its own, and can be typed again', () => {
  const state = new SectionState();
  const section = { title: 'New' };
  const key = state.beginSectionCreate({ section, temporaryId: 'temporary', insertionIndex: 1 });
  state.observeServerSectionForCreate(key, { id: 'real', title: 'New' });
  state.setSectionCreateDraftTitle(key, 'Typed');
  state.takeSectionCreateTitleForSaving(key);
  // The title is still being saved, so no edit may start until the outcome is known.
  expect(state.beginTitleEdit(key)).toBe(false);
  expect(state.markSectionCreateTitleFailed(key)).toBe(true);
  // The refused title is replaced by the baseline's, New, and the title state is idle again, so no
  // interaction is reported and the next edit may begin.
  expect(state.getSectionModel(key, undefined)).toEqual({ section: { id: 'real', title: 'New' } });
  expect(state.beginTitleEdit(key)).toBe(true);
});

test('a deletion is compared with what the cloud says afterwards', () => {
  const state = new SectionState();
  const items = [link('1', 'a'), link('2', 'a'), link('3')];
  const operation = state.beginSectionDelete({ sectionId: 'a', deleteItems: false, items });
  const check = (data: { items: StackItem[]; count: number }, items_moved: number) =>
    checkSectionDeleteConsistency({
      data: { items: data.items, stack: { item_count: { count: data.count } } },
      elapsedMs: 1,
      operation,
      previousItemCount: 3,
      response: { items_moved },
    });
  // Two links were moved and none deleted: 3 items are expected and 3 fetched, 2 moves are
  // reported, and no link names section a any more.
  expect(check({ items: items.slice(2), count: 3 }, 2)).toBeUndefined();
  // Here each figure is off: 2 items instead of 3, 1 move instead of 2, and both links still in
  // section a.
  expect(check({ items, count: 2 }, 1)).toMatchObject({
    itemsStillInDeletedSectionCount: 2,
    fetchedItemCountMismatch: true,
    responseMismatch: true,
  });
  // Marking hands back the record to go on with. The one passed in is spent, so using it again
  // gives undefined, and the deletion is ended with the new one.
  const refreshing = state.markSectionDeleteRefreshing(operation, 4);
  expect(state.markSectionDeleteRefreshing(operation, 5)).toBeUndefined();
  expect([state.endSectionDelete(refreshing), state.endSectionDelete(refreshing)]).toEqual([
    true,
    false,
  ]);
});

test('no link is without a section, and lists that stay the same are the same', () => {
  const items = [link('1'), link('2', 'gone'), link('3', 'b'), { '.tag': 'newer' }];
  // Link 1 has no section and link 2 names one that isn't in the list, so both go to the default
  // section. The item with another tag is no link and is dropped.
  const lists = linksBySection(items, [start, { id: 'b' }]);
  expect([...lists].map(([id, links]) => [id, links.length])).toEqual([
    ['default_stack_section', 2],
    ['b', 1],
  ]);
  const idOf = (item: StackItem) => item.api_file_id;
  // The clone is equal but shares no object with the original, so getting the very same map back
  // shows that contents are compared.
  expect(reuseUnchangedLists(lists, structuredClone(lists), idOf)).toBe(lists);
  // The second entry for b replaces the cloned one, so just that list differs.
  const changed = new Map([...structuredClone(lists), ['b', [link('4', 'b')]]]);
  const reused = reuseUnchangedLists(lists, changed, idOf);
  expect(reused.get('default_stack_section')).toBe(lists.get('default_stack_section'));
  expect(reused.get('b')).toEqual([link('4', 'b')]);
});

test('a link that is put into a section while somebody moves that stands where it was put', () => {
  // The first key still begins with a1, although the section's key is a3. Two different beginnings
  // make the list sort by the links' own parts: a4, a5, a5V, a6.
  const keys = ['a1-a5V', 'a3-a4', 'a3-a5', 'a3-a6'];
  const lists = linksBySection(
    keys.map((key) => link(key, 'b', key)),
    [start, { id: 'b', sort_key: 'a3' }],
  );
  expect(lists.get('b')?.map(({ sort_key }) => sort_key)).toEqual([
    'a3-a4',
    'a3-a5',
    'a1-a5V',
    'a3-a6',
  ]);
});

test('old stacks are told by their keys', () => {
  const sections = [start, { id: 'b' }];
  const needs = (...keys: string[]) =>
    itemsNeedCompositeKeys(
      keys.map((key) => link('1', '', key)),
      sections,
    );
  // The key a0-a1 begins with the default section's a0. The key a2 has no section part, and one
  // such link is enough.
  expect([needs('a0-a1'), needs('a0-a1', 'a2')]).toEqual([false, true]);
  const between = (before?: string, after?: string) =>
    generateSectionKeyBetween(
      { ...(before && { sort_key: before }) },
      { ...(after && { sort_key: after }) },
    );
  // The first pair leaves room between its keys. In the second a3 isn't below a1, so the result
  // just follows a3. In the third the invalid key is ignored, leaving only the upper bound a1.
  expect([between('a0', 'a1'), between('a3', 'a1'), between('?', 'a1')]).toEqual([
    'a0V',
    'a4',
    'a0',
  ]);
});
