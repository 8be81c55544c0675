/*
 * Connects the choice of language to the settings, the account, the page and the log of the
 * running process. The choice is created once, when the module loads, so all importers share its
 * state.
 */
import { get, getp } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createLocaleChoice } from './create-locale-choice.ts';
import { pageSurroundings } from './page-locale.ts';

const logger = tagged('translations');

/** The language of this process, which follows the signed-in account and the settings. */
export const { loadTranslationBundles, resolveLocale, getLocaleSetting } = createLocaleChoice({
  // Wrapped in functions, so that loading this module doesn't yet ask for any service.
  overrides: () => followStream(() => get('settings').listenForSettings(['devLocaleOverride'])),
  accounts: () => followStream(() => get('vesk-auth').listenForAccount()),
  currentAccount: () => getp('vesk-auth').getCurrentAccount(),
  page: pageSurroundings,
  logError: (message, error) => logger.errorRemoteNoPii(message, error),
});
