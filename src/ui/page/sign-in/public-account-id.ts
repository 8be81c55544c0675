import type { Account } from '#services/vesk-auth/contract.ts';

/** By which experiments and surveys know the user. Empty for nobody, and for what can't be read. */
export function publicAccountId(account: Account | undefined): string {
  try {
    // The cloud writes it in Base64.
    return atob(account?.public_account_id ?? '');
  } catch {
    return '';
  }
}
