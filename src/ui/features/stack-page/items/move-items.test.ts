/*
 * Checks planItemMove by what a user would see afterwards. The six items of section "here" have
 * rising keys, and two more stand in another section. Each case applies the planned edits to all
 * items, sorts them again and compares one string: the ids now in "here", then the number of
 * edits, as in "cdeabf 2".
 */
import { expect, test } from 'vitest';
import type { StackItem } from '#api/records/stack.ts';
import { sortStackItems } from '#stack-model/sort-items.ts';
import { planItemMove } from './move-items.ts';

const item = (id: string, key: string, section = 'here'): StackItem => ({
  '.tag': 'shortcut',
  api_file_id: id,
  sort_key: key,
  parent_section_id: section,
});
const here = ['a', 'b', 'c', 'd', 'e', 'f'].map((id, index) => item(id, `s1-a${index}`));
const elsewhere = [item('x', 's0-a0', 'there'), item('y', 's0-a1', 'there')];

function orderAfter(ids: string, position: number, items = here): string {
  const all = [...items, ...elsewhere];
  // Goes by the letters in ids, not by the list, so that "ax" moves a first and x second, wherever
  // they stood.
  const moved = [...ids].flatMap((id) => all.find(({ api_file_id }) => api_file_id === id) ?? []);
  const edits = planItemMove({
    sectionId: 'here',
    sectionKey: 's1',
    sectionItems: items,
    moved,
    position,
  });
  const changed = all.map((one) => ({
    ...one,
    ...edits.find(({ api_file_id }) => api_file_id === one.api_file_id),
  }));
  const order = sortStackItems(changed)
    .filter(({ parent_section_id }) => parent_section_id === 'here')
    .map(({ api_file_id }) => api_file_id);
  return `${order.join('')} ${edits.length}`;
}

test.each([
  // From before, from after and from both sides of the place.
  ['ab', 5, 'cdeabf 2'],
  ['a', 6, 'bcdefa 1'],
  ['bdf', 5, 'acebdf 3'],
  ['xy', 0, 'xyabcdef 2'],
  ['ax', 3, 'bcaxdef 2'],
  // Nothing would change.
  ['c', 2, 'abcdef 0'],
  ['c', 3, 'abcdef 0'],
  ['bc', 2, 'abcdef 0'],
])('%s to place %i', (ids, position, expected) => {
  expect(orderAfter(ids, position)).toBe(expected);
});

// With equal keys all three are numbered afresh, but one comes out with the key that it had and is
// left out: 2 edits. Keys without the section's prefix are all replaced, and x brings the fourth.
test('items without room between them get new keys', () => {
  const same = ['a', 'b', 'c'].map((id) => item(id, 's1-a0'));
  expect(orderAfter('c', 1, same)).toBe('acb 2');
  const bare = ['a', 'b', 'c'].map((id, index) => item(id, `a${index}`));
  expect(orderAfter('x', 1, bare)).toBe('axbc 4');
});
