/*
 * Checks the reading of metadata that was turned into JSON twice, and what is refused.
 */
import { expect, test } from 'vitest';
import { getUserMetadataObject } from './user-metadata.ts';

/**
 * Twice, because the reader parses twice: the number 2 becomes a JSON string that holds the text
 * 2.
 */
const encode = (value: unknown) => JSON.stringify(JSON.stringify(value));

test.each([
  [undefined, null],
  ['null', null],
  [encode(null), null],
  [encode({ step: 2 }), { step: 2 }],
])('metadata %j holds %j', (raw, value) => {
  expect(getUserMetadataObject('KEY', raw)).toEqual(value);
});

// '{' already fails in the outer parse; '"{"' passes that one and fails in the inner.
test.each([
  ['{', 'JSON'],
  ['"{"', 'JSON'],
  [encode([1]), 'for key "KEY", got array'],
  [encode(true), 'for key "KEY", got boolean'],
])('metadata %j is refused', (raw, message) => {
  expect(() => getUserMetadataObject('KEY', raw)).toThrow(message);
});
