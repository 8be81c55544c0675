import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { openExternalUrlOrFail } from '#runtime/service-clients/open-external-url.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';

const log = tagged('open-link');

/** Opens a page in the user's own browser, and tells them when it can't be opened. */
export function openLink(url: string): void {
  openExternalUrlOrFail(url).catch((error: unknown) => {
    log.errorRemoteNoPii('A link could not be opened', error);
    showSnackbar({ title: t('daily_summary_calendar_unable_to_open_link') });
  });
}
