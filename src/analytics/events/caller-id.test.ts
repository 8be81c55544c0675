/*
 * Checks the tags that failures are counted by, cut at 25 characters, and the path of calls that
 * names a caller.
 */
import { expect, test } from 'vitest';
import { _generateCallerID, getTagFromErrorMessage } from './caller-id.ts';

test.each([
  ['', 'unknown_error'],
  ['Failed to fetch: NetworkError when attempting', 'failed-to-fetch-networker'],
  ['Timeout - 5 s!', 'timeout-5-s'],
])('"%s" is counted as %s', (message, tag) => {
  expect(getTagFromErrorMessage(message)).toBe(tag);
});

test('a caller is told by the functions before it', () => {
  // This function is the direct caller, which the path leaves out, so it begins with reportClick.
  const logEvent = () => _generateCallerID();
  function reportClick() {
    return logEvent();
  }
  function handleClick() {
    return reportClick();
  }
  expect(handleClick()).toMatch(/^\/reportClick\/handleClick\//);
});
