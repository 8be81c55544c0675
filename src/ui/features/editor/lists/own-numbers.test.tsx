/*
 * Types into numbered and plain lists in a browser and checks the result twice: the markdown that
 * the owner gets last, and the numbers that the items carry on the page. The table of cases covers
 * lists whose numbers are kept and lists that are counted. The other tests read markdown back into
 * a new editor, or press Enter where an item has a second line.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { openEditor } from '../testing/open-editor.tsx';
import { selectText } from '../testing/select-text.ts';

const clauses = '2. Liability\n5. Fees\n    3. Late\n    7. Early\n9. End';

/**
 * An item that holds a nested list gives an empty array, which flatMap drops, so only the
 * innermost items count, as in "3 Late".
 */
function readNumbers(text: Element): string[] {
  return [...text.querySelectorAll('li')].flatMap((item) =>
    item.querySelector('li') ? [] : `${item.value} ${item.textContent}`,
  );
}

test.each([
  [
    'edited',
    clauses,
    'End',
    'Ends{Enter}More',
    '2. Liability\n5. Fees\n    3. Late\n    7. Early\n9. Ends\n10. More',
  ],
  [
    'divided by a new item',
    clauses,
    'Liability',
    '{ArrowRight}{Enter}New',
    clauses.replace('\n', '\n3. New\n'),
  ],
  [
    'written with gaps',
    '1. a\n2. b',
    'b',
    '{ArrowRight}{Enter}{Enter}5. c{Enter}d',
    '1. a\n2. b\n5. c\n6. d',
  ],
  ['counted', '1. a\n2. b\n3. c', 'a', '{ArrowRight}{Enter}New', '1. a\n2. New\n3. b\n4. c'],
] as const)(
  'a list that is %s has the numbers that its writer means',
  async (_, before, place, typed, after) => {
    const { text, got } = await openEditor(before);
    await userEvent.click(text);
    // The word is selected whole: "Ends" replaces "End", while {ArrowRight} first drops the
    // selection and leaves the caret behind the word.
    selectText(text, place, place);
    await userEvent.keyboard(typed);
    await expect.poll(() => got.at(-1)).toBe(after);
    // "    3. Late" becomes "3 Late", the form that readNumbers returns.
    const numbers = after.split('\n').map((line) => line.trim().replace('.', ''));
    expect(readNumbers(text)).toEqual(numbers);
  },
);

test('two lists that only an empty line parts are still two when they are read again', async () => {
  const { text, got, screen } = await openEditor('1. a\n2. b\n\nThen\n\n1. c\n2. d');
  await userEvent.click(text);
  selectText(text, 'Then', 'Then');
  await userEvent.keyboard('{Delete}');
  await expect.poll(() => got.at(-1)).not.toContain('Then');
  await screen.unmount();
  // Starts from the markdown alone. Lists that had grown into one would count from 1 to 4 here.
  const again = await openEditor(got.at(-1) ?? '');
  expect(readNumbers(again.text)).toEqual(['1 a', '2 b', '1 c', '2 d']);
});

test('an item whose first line is taken away keeps the others', async () => {
  const { text, got } = await openEditor('- a\nb');
  await userEvent.click(text);
  selectText(text, 'a', 'a');
  await userEvent.keyboard('{ArrowRight}{Enter}');
  await expect.poll(() => got.at(-1)).toBe('- a\n- b');
});
