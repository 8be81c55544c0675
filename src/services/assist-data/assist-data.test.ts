/*
 * Checks that stored assist data is read across pages and that unusable entries are dropped
 * without an error.
 */
import { expect, test } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { listAssistUserData } from './list-assist-user-data.ts';
import { parseAssistAction, parseComposeSession } from './parse-assist-user-data.ts';

test('all pages are listed; items that can’t be used are left out', async () => {
  using cloud = startTestProcess();
  const session = { id: 's', messagesHistory: [], sources: [], artifacts: [] };
  // Of four entries only "a" is left: "b" has no data, "d" holds broken JSON, and "c" has a text
  // as lastUpdated.
  const pages = [
    {
      items: { a: { user_data: JSON.stringify(session), rev: 3 }, b: {}, d: { user_data: '{' } },
      cursor: 'next',
    },
    { items: { c: { user_data: JSON.stringify({ ...session, lastUpdated: 'x' }) } } },
  ];
  // Each call takes the next page, so the second one must follow the cursor.
  cloud.provide('hvk-api', { callApiV2: async () => pages.shift() as never });
  expect(await listAssistUserData('sessions', parseComposeSession)).toEqual([
    { ...session, dataId: 'a', rev: 3 },
  ]);
});

// An unknown kind inside a group rejects the action, as does a missing condition.
test.each([
  [{ type: 'any', conditions: [{ type: 'web_url', url_pattern: 'https://*' }] }, true],
  [{ type: 'any', conditions: [{ type: 'other' }] }, false],
  [undefined, false],
])('an action on the condition %j is valid: %s', (condition, isValid) => {
  const instruction = { type: 'single_message', message: 'Summarize' };
  const data = JSON.stringify({ id: 'a', title: 'A', condition, instruction });
  const action = parseAssistAction({ key: 'k', data, rev: '1' }, 'team');
  expect(action?.accessConfig).toEqual(isValid ? { type: 'team', isOwned: false } : undefined);
});
