/*
 * Types, cuts and pastes in a real browser editor and checks the markdown that it reports, so that
 * signs an edit doesn't touch come out as they went in. The reports gather in `got`, and polling
 * its last entry waits until the editor has caught up.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { openEditor } from '../testing/open-editor.tsx';
import { selectText } from '../testing/select-text.ts';

test.each([
  [
    'lists with code, quotes and tables',
    '1. Run:\n\n   ```sh\n   npm i\n   ```\n\n2. Go\n\n   > on\n\n3. old',
  ],
  ['other signs of lists', '* a\n  * b\n    - c\n* old\n\n1) d'],
  ['columns', '| a | b   |\n|:--|----:|\n| 1 | old |'],
  ['formulas', '$$\n\\sum_{i=1}^{n} x_i * y_i\n$$\nwith \\(a_1\\) old'],
  ['elements of pages', '<details>\n<summary>old</summary> <kbd>C</kbd>\n\nInside\n\n</details>'],
  ['quotes within quotes', '> A\n> old\n>> b\n>> c'],
  ['underlined headings', 'The old one\n===\nText\n\nNext\n---'],
  ['code between tildes', '~~~js\nlet a = old;\n\n# b\n~~~'],
  ['names and references', '__Loud__ &copy; <https://a.example> [b][r] old[^1]'],
] as const)('an edit leaves %s as they were written', async (_, markdown) => {
  // Each sample holds "old" exactly once: `replace` changes only the first one, and the selection
  // has to mean the same place.
  const { text, got } = await openEditor(markdown);
  await userEvent.click(text);
  selectText(text, 'old', 'old');
  await userEvent.keyboard('new');
  await expect.poll(() => got.at(-1)).toBe(markdown.replace('old', 'new'));
});

test('a block that is moved or pasted goes as it was written', async () => {
  const table = '| a | b |\n|:--|--:|\n| 1 | 2 |';
  const { text, got } = await openEditor(`First\n\n${table}\n\nSee \\(x\\)\n\nLast`);
  await userEvent.click(text);
  selectText(text, 'First', 'See (x)');
  await userEvent.cut();
  await userEvent.keyboard('{Control>}{End}{/Control}{Enter}');
  await userEvent.paste();
  // It ends at "See", so how the formula behind it is written stays open here.
  await expect.poll(() => got.at(-1)).toContain(`Last\n\nFirst\n\n${table}\n\nSee`);
  // With plain text alone on the clipboard, the blocks have to come from the markdown itself.
  const clipboardData = new DataTransfer();
  const pasted = '# Formulas\n\nWith \\(y\\) and <kbd>C</kbd>';
  clipboardData.setData('text/plain', pasted);
  await userEvent.keyboard('{Enter}');
  text.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }));
  await expect.poll(() => got.at(-1)).toContain(pasted);
});
