/*
 * Runs changeDraft on small drafts with one plain wish each, and mostly compares the whole result,
 * so that harm to what should stay is noticed as well as a wrong change. No tone or language is
 * passed, so places to fill in stay in English. A wish that can't shorten anything gives an answer
 * without a draft, and one about a single paragraph gives undefined.
 */
import { expect, test } from 'vitest';
import { changeDraft } from './change-draft.ts';

/**
 * The blank line inside matters: a split at every blank line would tear the block in two.
 */
const code = '```ts\nlet a = 1;\n\nlet b = 2;\n```';

// In the second row, half of four is two, so "One." and "Two." stay by their place and "On
// [date]." because it is still to be filled in. In its list, "[c](d)" is a link and goes, while
// "[Name]" stays.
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
  ['Remove Ann', 'Ann asks. It is planned.', 'It is planned.'],
  ['Replace Ann with Bo', 'Ann and Hannah, Ann’s friend', 'Bo and Hannah, Bo’s friend'],
  ['Fix the typos', 'The the plan , is good.', 'The plan, is good.'],
  ['Replace 猫 with 犬', '黒い猫です。', '黒い犬です。'],
])('"%s" leaves code, sentences and what is to be filled in whole', (text, before, draft) => {
  expect(changeDraft(before, { text })?.draft).toBe(draft);
});

test.each([
  ['Remove the section Risks', '# Plan\n\n## Now\n\nA risk.\n\n## Next\n\nB.'],
  ['Remove the "Risks" section', '# Plan\n\n## Now\n\nA risk.\n\n## Next\n\nB.'],
  ['Delete Now', '# Plan\n\n## Risks\n\nSnow.\n\n### More\n\n- Ice\n\n## Next\n\nB.'],
])('"%s" takes out the heading with all that stands below it', (text, draft) => {
  // "### More" is deeper than "## Risks" and goes with it; "## Next" is of the same level and ends
  // the section.
  const before =
    '# Plan\n\n## Now\n\nA risk.\n\n## Risks\n\nSnow.\n\n### More\n\n- Ice\n\n## Next\n\nB.';
  expect(changeDraft(before, { text })?.draft).toBe(draft);
});

test('a section that is wished for has its heading, and a place for what only the user knows', () => {
  // The title loses its "the" and gets a capital. With no section to copy the level from, the
  // heading has two signs.
  const { draft } = changeDraft('# Plan\n\nOne.', { text: 'Add a section about the budget' }) ?? {};
  expect(draft).toBe('# Plan\n\nOne.\n\n## Budget\n\n[details]');
});

test('a short draft stays as it is, and the answer says so', () => {
  const { text, draft } = changeDraft('# Plan\n\nOne sentence.', { text: 'Make it shorter' }) ?? {};
  expect(draft).toBeUndefined();
  expect(text).toContain('left it as it is');
});

/**
 * The closing isn't the last paragraph in either: a postscript follows the first, and the second
 * has its signature in a paragraph of its own.
 */
const endings = [
  'Kind regards,\nMaya Lindqvist\nBrightwater Ltd\n\nPS: Call me.',
  'Yours faithfully,\n\nMaya Lindqvist\n7 Harbour Road, Kiel',
];

// Of the five sentences below "Terms", the first three stay by their place when it is shortened,
// the fourth as a term, and "See you." goes.
test.each([
  ['Remove the terms', 'Hi Ann,\n\nOne.'],
  [
    'Add that it is blue',
    'Hi Ann,\n\nOne.\n\n## Terms\n\nOffer. Two. It costs €5. Valid for 30 days. See you.\n\nIt is blue.',
  ],
  ['Make it shorter', 'Hi Ann,\n\nOne.\n\n## Terms\n\nOffer. Two. It costs €5. Valid for 30 days.'],
  [
    'Turn it into a list',
    'Hi Ann,\n\n- One.\n\n## Terms\n\n- Offer.\n- Two.\n- It costs €5.\n- Valid for 30 days.\n- See you.',
  ],
])('"%s" leaves prices, terms and the end of a letter', (text, draft) => {
  const before =
    'Hi Ann,\n\nOne.\n\n## Terms\n\nOffer. Two. It costs €5. Valid for 30 days. See you.';
  for (const ending of endings) {
    expect(changeDraft(`${before}\n\n${ending}`, { text })?.draft).toBe(`${draft}\n\n${ending}`);
  }
});

test('what is wished for one paragraph changes no other', () => {
  // It speaks of one paragraph, so it is turned down before the check for "shorter", which would
  // cut both.
  const text = 'Make the first paragraph shorter';
  expect(changeDraft('One. Two.\n\nThree. Four.', { text })).toBeUndefined();
});
