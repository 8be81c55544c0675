/*
 * Tells colours by the class names of the spans in a code block, and checks that the markdown
 * handed out knows nothing of them. The first colours are polled, since their language has to
 * load; the strings come in the same pass and are checked at once.
 */
import { expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { codeColors } from '#ui/design/prose/code-colors.css.ts';
import { openEditor } from '../testing/open-editor.tsx';

const code = '```js\nconst depth = 3;\n\tmeasure("lake");\n```';

/** The texts that have the colour of a kind. */
function colored(text: HTMLElement, kind: string): (string | null)[] {
  const spans = [...text.querySelectorAll('code span')];
  return spans.filter(({ className }) => className === codeColors[kind]).map((s) => s.textContent);
}

test('code has colours also while it is written, and its markdown has none', async () => {
  const { text, got, typeAtEnd } = await openEditor(`Before\n\n${code}`);
  await expect.poll(() => colored(text, 'keyword')).toEqual(['const']);
  expect(colored(text, 'string')).toEqual(['"lake"']);
  await typeAtEnd('{Enter}return "sea" + 12');
  await expect.poll(() => colored(text, 'keyword')).toEqual(['const', 'return']);
  // The second quotation mark has joined what stood in pieces before.
  expect(colored(text, 'string')).toEqual(['"lake"', '"sea"']);
  // The first line break before a fence is that of the closing one, as nothing stands before the
  // opening one. The tab is the indent that Enter carries over.
  const withLine = (line: string) => `Before\n\n${code.replace('\n```', `\n\t${line}\n\`\`\``)}`;
  await expect.poll(() => got.at(-1)).toBe(withLine('return "sea" + 12'));
  // Five steps back over ' + 12' put the caret right behind '"sea"', and the letter has to land
  // there.
  await userEvent.keyboard('{ArrowLeft>5/}x');
  await expect.poll(() => got.at(-1)).toBe(withLine('return "sea"x + 12'));
  // One undo takes back the letter, since colouring is no step of its own.
  await userEvent.keyboard('{Control>}z{/Control}');
  await expect.poll(() => text.textContent).toContain('return "sea" + 12');
  expect(colored(text, 'keyword')).toEqual(['const', 'return']);
});

test('code of a language that nobody knows stays as it is', async () => {
  const { text, got, typeAtEnd } = await openEditor('```klingon\nif a\n```');
  await typeAtEnd(' https://example.com');
  await expect.poll(() => got.at(-1)).toBe('```klingon\nif a https://example.com\n```');
  expect(text.querySelector('a')).toBeNull();
});

test('code within a line stays there', async () => {
  const { text } = await openEditor('Run `npm start` first.');
  const code = text.querySelector('p code');
  expect(code && getComputedStyle(code).display).toBe('inline');
});
