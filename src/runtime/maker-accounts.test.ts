import { expect, test } from 'vitest';
import { buildSettings } from './build-settings.ts';
import { isEmployeeAccount, isTestAccountEmail } from './maker-accounts.ts';

const { makerTeamId, makerEmailDomain, testAccountEmailDomain } = buildSettings;
const account_id = 'hvkid:1';

test('the maker knows its people by their team or their address', () => {
  const member = { account_id, email: 'zoe@example.com', team: { id: makerTeamId } };
  expect([isEmployeeAccount(member), isEmployeeAccount(member, 0)]).toEqual([true, false]);
  const colleague = { account_id, email: `zoe@${makerEmailDomain}` };
  expect([isEmployeeAccount(colleague), isEmployeeAccount(colleague, 0)]).toEqual([true, true]);
  expect(isEmployeeAccount({ account_id, email: `zoe@not${makerEmailDomain}` })).toBe(false);
  expect(isEmployeeAccount(undefined)).toBeUndefined();
});

test('accounts for tests have an address of their own', () => {
  expect(isTestAccountEmail(`zoe.1@${testAccountEmailDomain}`)).toBe(true);
  expect(isTestAccountEmail(`zoe@${makerEmailDomain}`)).toBe(false);
});
