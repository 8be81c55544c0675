import { randomUUID } from 'node:crypto';
import type { CloudState } from './cloud-state.ts';
import type { RequestContext } from './request-context.ts';

/** For work that nobody waits for: as if the user had asked for it. */
export function createBackgroundContext(
  { accounts, channels, store }: Pick<CloudState, 'accounts' | 'channels' | 'store'>,
  accountId: string,
  { origin, signal }: Pick<RequestContext, 'origin' | 'signal'>,
): RequestContext {
  const user = accounts.find(accountId);
  if (!user) throw new Error(`Nobody has the account ${accountId}`);
  const request = { origin, headers: new Headers(), requestId: randomUUID(), signal };
  return { user, isSignedIn: true, team: accounts.team, accounts, channels, store, ...request };
}
