/*
 * Checks that each term is marked once, also when it ends in or contains punctuation.
 */
import { expect, test } from 'vitest';
import { createTermMarker } from './mark-terms.ts';

test('terms are explained where they first stand, whatever signs they hold', () => {
  const terms = ['follow-up', 'C++', 'I/O'].map((term) => ({ term, definition: `About ${term}` }));
  const text = 'A follow-up on C++, I/O and the next follow-up.';
  const paragraph = { type: 'element' as const, tagName: 'p', properties: {}, children: [] };
  const root = {
    type: 'root' as const,
    children: [{ ...paragraph, children: [{ type: 'text' as const, value: text }] }],
  };
  // The tree is changed in place, so the result is read from the same root.
  createTermMarker(terms)()(root);
  const marked = root.children[0]?.children.filter(({ type }) => (type as string) === 'element');
  // One element for each of the three terms: the second 'follow-up' stays plain text.
  expect(marked).toHaveLength(3);
});
