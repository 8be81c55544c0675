import { expect, test } from 'vitest';
import { tellAge } from './shown-document.ts';

test.each([
  ['document', /ago|yesterday/],
  // Somebody may have accepted it yesterday. It takes place tomorrow.
  ['event', /^$/],
])('of a %s that was changed a day ago one reads %s', (id, age) => {
  const lastUpdatedMs = Date.now() - 24 * 60 * 60_000;
  expect(tellAge({ lastUpdatedMs, fileTypeInfo: { id } })).toMatch(age);
});
