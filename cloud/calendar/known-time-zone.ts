import type { RequestContext } from '../request-context.ts';

type Known = Pick<RequestContext, 'store' | 'user'>;

/** Where the user is, for what asks without saying so, or starts by itself. At first, where this machine is. */
export function knownTimeZone(context: Known): string {
  const known = recordsOf(context).get('')?.value;
  return known ?? Intl.DateTimeFormat().resolvedOptions().timeZone;
}

/** Names that this machine doesn't know are left out. */
export function noteTimeZone(context: Known, name: string | undefined): void {
  const records = recordsOf(context);
  if (name && name !== records.get('')?.value && isTimeZone(name)) records.put('', name);
}

function isTimeZone(name: string): boolean {
  try {
    return Boolean(Intl.DateTimeFormat('en', { timeZone: name }));
  } catch {
    return false;
  }
}

function recordsOf({ store, user }: Known) {
  return store.records<string>('time-zone', user.accountId);
}
