import type { Account } from '#services/vesk-auth/contract.ts';
import { buildSettings } from './build-settings.ts';

/**
 * Whether the account is one of the maker's own people, who see more of the application. Mode 1 asks
 * for their team or their address, mode 0 for the address alone. Undefined while nobody is signed in.
 */
export function isEmployeeAccount(account: Account, mode?: 0 | 1): boolean;
export function isEmployeeAccount(account: Account | undefined, mode?: 0 | 1): boolean | undefined;
export function isEmployeeAccount(
  account: Account | undefined,
  mode: 0 | 1 = 1,
): boolean | undefined {
  if (!account) return undefined;
  if (mode === 1 && account.team?.id === buildSettings.makerTeamId) return true;
  return isAddressAt(account.email, buildSettings.makerEmailDomain);
}

/** Whether the account exists for tests only. */
export function isTestAccountEmail(email: string | undefined): boolean {
  return isAddressAt(email, buildSettings.testAccountEmailDomain);
}

function isAddressAt(email: string | undefined, domain: string): boolean {
  return Boolean(email?.endsWith(`@${domain}`));
}
