/*
 * Checks which keys are found for plain strings, strings with gaps and stems of plurals.
 */
import { expect, test } from 'vitest';
import { findKeys } from './texts-of-chunks.ts';

const keys = ['close', 'greeting_morning', 'greeting_of_friends', 'files_one', 'files_other', 'hi'];
const gap = (code: string) => `$\{${code}}`;

// `greeting_` keeps nine letters beside its gap and becomes a pattern. In the last case zero and
// one remain, fewer than five, so even `hi` isn't found.
test.each([
  ["t('close')", ['close']],
  ['<Text i18nKey="close" /> // hi', ['close']],
  [`t(\`greeting_${gap('time')}\`)`, ['greeting_morning', 'greeting_of_friends']],
  [`t(\`greeting_${gap('type.replace("a", "")')}_friends\`)`, ['greeting_of_friends']],
  ["t('files', { count })", ['files_one', 'files_other']],
  [`\`${gap('a')}${gap('b')}\` + \`h${gap('i')}\``, []],
])('%s names %j', (code, expected) => {
  expect([...findKeys(code, keys)]).toEqual(expected);
});
