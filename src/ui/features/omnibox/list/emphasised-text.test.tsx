/*
 * Checks that marked runs become emphasised segments, while a pair of asterisks enclosing nothing
 * stays plain text.
 */
import { expect, test } from 'vitest';
import { parseInlineEmphasis } from './emphasised-text.tsx';

test('texts of chat apps keep their emphasis', () => {
  expect(parseInlineEmphasis('*now* or _never_ ** x')).toEqual([
    { text: 'now', emphasis: 'bold' },
    { text: ' or ' },
    { text: 'never', emphasis: 'italic' },
    { text: ' ** x' },
  ]);
});
