/*
 * Checks the emoji search, the steps of the arrow keys and the picker as a whole. The first two
 * call plain functions with made-up labels and choices; the last opens the picker on a stack page
 * and collects the updates that would be sent.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { patiently, sampleStack, showStackPage } from '../testing/show-stack-page.tsx';
import { findEmoji } from './emoji-choices.ts';
import { layOutEmoji, stepInEmoji } from './emoji-rows.ts';

test.each([
  ['rocket', '🚀'],
  ['launch', '🚀'],
  ['flag jap', '🇯🇵'],
  ['thumbs-up', '👍️'],
  ['canine', 'tvm.Dog1Line'],
  ['nourriture', '🍇'],
])('%s finds %s first', (text, emoji) => {
  // Only the food group has a French label, the others fall back to their key. "nourriture" is
  // thus found through the group, whose first emoji is expected.
  const french = { emoji_group_food: 'Nourriture et boissons' } as Record<string, string>;
  const [first] = findEmoji(text, ({ labelKey }) => french[labelKey] ?? labelKey);
  // The variation selector is dropped on both sides, so an emoji matches with or without it.
  expect(first?.value.replace('\uFE0F', '')).toBe(emoji.replace('\uFE0F', ''));
});

test('arrows lead from row to row, also where one is shorter', () => {
  const choices = (count: number) =>
    Array.from({ length: count }, (_, place) => ({ value: `${place}`, name: '', words: '' }));
  // The rows of choices begin at 0, 2 and 10 and hold 2, 8 and 3. Place 9 is column 7, so up is
  // cut to place 1 and down to place 12, the last.
  const rows = layOutEmoji([{ heading: 'Recent', choices: choices(2) }, { choices: choices(11) }]);
  expect(stepInEmoji(rows, 9, 'up')).toBe(1);
  expect(stepInEmoji(rows, 9, 'down')).toBe(12);
  expect(stepInEmoji(rows, 12, 'down')).toBe(12);
  expect(stepInEmoji(rows, 12, 'right')).toBe(12);
  expect(stepInEmoji(rows, -1, 'down')).toBe(0);
});

test('a sign is found by a word and chosen with Enter', async () => {
  using shown = await showStackPage(sampleStack, []);
  const sent: unknown[] = [];
  shown.answers.stacksUpdateStack = ({ stack_data_updates }: never) => {
    sent.push(stack_data_updates);
    return { stack: sampleStack };
  };
  await page.getByRole('button', { name: 'Stack emoji' }).click();
  const field = page.getByRole('combobox', { name: 'Search emoji' });
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard('rocket{Enter}');
  await expect.element(page.getByRole('button', { name: 'Stack emoji' })).toHaveFocus();
  await vi.waitFor(
    () => expect(sent).toEqual([[{ field: { '.tag': 'emoji_update', emoji_update: '🚀' } }]]),
    patiently,
  );
});
