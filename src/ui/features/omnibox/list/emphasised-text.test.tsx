import { expect, test } from 'vitest';
import { parseInlineEmphasis } from './emphasised-text.tsx';
import { findTypedWords } from './find-typed-words.ts';

test('texts of chat apps keep their emphasis', () => {
  expect(parseInlineEmphasis('*now* or _never_ ** x')).toEqual([
    { text: 'now', emphasis: 'bold' },
    { text: ' or ' },
    { text: 'never', emphasis: 'italic' },
    { text: ' ** x' },
  ]);
});

test.each([
  ['what is', 'Is this history?', ['Is']],
  ['watch t', 'Tidewatch today', ['T', 'watch', 't']],
  ['潮', '海潮表', ['潮']],
])('"%s" stands out in "%s" as %j', (query, text, expected) => {
  const found = findTypedWords(query)(text).map(({ start, end }) => text.slice(start, end));
  expect(found).toEqual(expected);
});
