/*
 * Runs findTypedWords on pairs of query and text, and compares the pieces that stand out, in
 * order.
 */
import { expect, test } from 'vitest';
import { findTypedWords } from './find-typed-words.ts';

test.each([
  ['is hi', 'Is this history?', ['hi']],
  ['watch t', 'Tidewatch: today', ['T', 'watch', 't']],
  ['où est le budget ?', 'Let the budget be', ['budget']],
  ['潮', '海潮表', ['潮']],
  ['How is Northern Utilities?', 'Northern Utilities: how it is', ['Northern', 'Utilities', 'how']],
  ['the', 'Northern themes', ['the']],
  ['change the layout', 'ATLAS-123 Change the layout', ['Change the layout']],
  ['budgte plan', 'Company budget', ['budget']],
])('"%s" stands out in "%s" as %j', (query, text, expected) => {
  // The finder gives offsets, so pieces keep the capitals of the text: "change the layout" yields
  // "Change the layout".
  const found = findTypedWords(query)(text).map(({ start, end }) => text.slice(start, end));
  expect(found).toEqual(expected);
});
