/*
 * Checks how names are cut to a short form and to initials in Latin, Chinese and Japanese script,
 * and what an account with an incomplete name shows.
 */
import { expect, test } from 'vitest';
import { getDisplayName, getInitials, getShortDisplayName } from './person-name.ts';

test.each([
  ['Maya Lindqvist', 'Maya L.', 'ML'],
  ['Ana Maria (Design) de Souza', 'Ana S.', 'AS'],
  ['Maya', 'Maya', 'M'],
  ['小明 王', '王 小明', '小王'],
  ['石田 春香', '石田 春香', '石春'],
  ['石田 はるか', '石田 はるか', '石は'],
  ['🦊', '🦊', '🦊'],
  ['', '', ''],
])('%o is %o or %o for short', (name, short, initials) => {
  expect([getShortDisplayName(name), getInitials(name)]).toEqual([short, initials]);
});

// Without 'ja' the single Han sign 健 would count as the family's name, and the result would be "健
// 石田".
test('a Japanese name begins with that of the family', () => {
  expect(getShortDisplayName('石田 健', 'ja')).toBe('石田 健');
});

test('an account without a name of its own has the parts of it', () => {
  const account = { account_id: 'a', name: { given_name: 'Maya' } };
  expect(getDisplayName(account)).toBe('Maya');
  expect(getDisplayName({ account_id: 'a' })).toBe('');
});
