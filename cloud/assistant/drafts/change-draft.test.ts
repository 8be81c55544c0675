import { expect, test } from 'vitest';
import { changeDraft } from './change-draft.ts';

const code = '```ts\nlet a = 1;\n\nlet b = 2;\n```';

test.each([
  ['Make it shorter', `One. Two.\n\n${code}\n\n- a\n- b`, `One.\n\n${code}\n\n- a`],
  [
    'Make it shorter',
    'One. Two. Three. On [date].\n\n- a\n- b\n- [c](d)\n- [Name]',
    'One. Two. On [date].\n\n- a\n- b\n- [Name]',
  ],
  [
    'Turn it into a list',
    `Dr. Lee asks. See [v. 2. now](https://a.example/b.%20c). End.\n\n${code}`,
    `- Dr. Lee asks.\n- See [v. 2. now](https://a.example/b.%20c).\n- End.\n\n${code}`,
  ],
  ['Remove the lake', `The lake. The river.\n\nA lake\n\n${code}`, `The river.\n\n${code}`],
])('"%s" leaves code, sentences and what is to be filled in whole', (text, before, draft) => {
  expect(changeDraft(before, { text })?.draft).toBe(draft);
});

test('a short draft stays as it is, and the answer says so', () => {
  const { text, draft } = changeDraft('# Plan\n\nOne sentence.', { text: 'Make it shorter' }) ?? {};
  expect(draft).toBeUndefined();
  expect(text).toContain('left it as it is');
});
