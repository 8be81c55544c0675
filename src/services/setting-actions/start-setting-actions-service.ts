/*
 * Builds links to the connector pages for the account that is signed in at the time of the call,
 * and passes exits and update checks on to the functions it is given. A subscription keeps the
 * latest account id in a variable that both links read.
 */
import { get, provide } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { followStream } from '#runtime/follow-stream.ts';
import type { SettingActionsService } from './contract.ts';

/** Exits and update checks are the application's business; the links know who is signed in. */
export function startSettingActionsService(
  actions: Pick<SettingActionsService, 'manualCheckForUpdates' | 'exit'>,
) {
  // Empty before the first account arrives and again after signing out.
  let accountId = '';
  followStream(() => get('vesk-auth').listenForAccount()).subscribe((account) => {
    accountId = account?.account_id ?? '';
  });
  // Appends with `?`, so the address must not have a query already.
  const withAccount = (address: string) => `${address}?hvkid=${encodeURIComponent(accountId)}`;

  return provide(
    'setting-actions',
    {
      getConnectorsUrl: async () => withAccount(buildSettings.webConnectorsUrl),
      getVeskConnectorsUrl: async () => withAccount(buildSettings.veskConnectorsUrl),
      manualCheckForUpdates: () => actions.manualCheckForUpdates(),
      exit: (kind, reason) => actions.exit(kind, reason),
    },
    { dependencies: ['vesk-auth'] },
  );
}
