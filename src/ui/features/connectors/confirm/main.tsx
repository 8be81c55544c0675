/*
 * Starts the page: services first, then the language, then the rendering. The account for the
 * language comes from the services, and the page calls the API as soon as it mounts, so they have
 * to be there before both.
 */
import '#ui/design/theme/base-styles.ts';
import { createRoot } from 'react-dom/client';
import { NEVER } from 'rxjs';
import { createLocaleChoice } from '#i18n/create-locale-choice.ts';
import { pageSurroundings } from '#i18n/page-locale.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireValue } from '#runtime/present-values.ts';
import { AppThemeProvider } from '#ui/design/theme/app-theme-provider.tsx';
import { AuthConfirmPage } from './auth-confirm-page.tsx';
import { startWebServices } from './web-services.ts';

const log = tagged('authconfirm');

const { getAccount } = startWebServices();
const { loadTranslationBundles, resolveLocale } = createLocaleChoice({
  // Neither overrides nor changes of account ever arrive here.
  overrides: () => NEVER,
  accounts: () => NEVER,
  currentAccount: getAccount,
  page: pageSurroundings,
  logError: (message, error) => log.errorRemoteNoPii(message, error),
});
// Not waited for, so rendering begins while the texts load.
void loadTranslationBundles().then(resolveLocale);

createRoot(requireValue(document.getElementById('root'), '#root')).render(
  <AppThemeProvider>
    <AuthConfirmPage />
  </AppThemeProvider>,
);
