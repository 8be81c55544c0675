/*
 * Checks that a selection is found again in a changed draft, and that answers merge with what was
 * written meanwhile.
 */
import { expect, test } from 'vitest';
import { findSelection, joinAnswer, replaceSelection } from './draft-selection.ts';

/**
 * The brackets mark the selection: 'One ⟦two⟧' gives before 'One ', selected 'two' and an empty
 * after.
 */
const select = (text: string) => {
  const [before = '', selected = '', after = ''] = text.split(/[⟦⟧]/);
  return { draft: before + selected + after, before, selected, after };
};

// In the first case 'Same.' occurs three times in the draft, and the text around it has to pick
// the last.
test.each([
  ['Same.\n\nSame. ⟦Same.⟧ End', 'New. Same.\n\nSame. Same. End', 'New. Same.\n\nSame. X End'],
  ['| ⟦a⟧ | b |', '| a | b |', '| X | b |'],
  ['One. ⟦Two.⟧ End', 'One. Two, too. End', 'One. X End'],
])('of %j only the selection changes, whatever was written since', (marked, draft, expected) => {
  const found = findSelection(select(marked), draft);
  expect(found && replaceSelection(found, 'X', draft)).toBe(expected);
});

test('rows stay rows, and what comes from elsewhere meanwhile stays', () => {
  expect(replaceSelection(select('| ⟦a⟧ | b |'), 'x | y\n\nz', '| a | b |')).toBe(
    '| x \\| y\\nz | b |',
  );
  expect(replaceSelection(select('One\n\n⟦Two⟧'), 'X', 'One, two\n\nTwo')).toBe('One, two\n\nX');
  expect(findSelection(select('One ⟦two⟧'), 'One')).toBeUndefined();
});

// The columns are the draft asked about, the answer, the draft by now and the result. An emptied
// draft simply takes the answer.
test.each([
  ['One.\n\nTwo.', 'One!\n\nTwo!', 'One.\n\nTwo.', 'One!\n\nTwo!'],
  [
    'One.\n\nTwo.',
    'One!\n\nTwo!\n\nEnd',
    'One. And more.\n\nTwo.',
    'One! And more.\n\nTwo!\n\nEnd',
  ],
  ['', '# Plan', 'Typed', 'Typed\n\n# Plan'],
  ['One.', 'One!', '', 'One!'],
])('%j rewritten as %j, and meanwhile as %j, is %j', (asked, answer, draft, expected) => {
  expect(joinAnswer(asked, answer, draft)).toBe(expected);
});
