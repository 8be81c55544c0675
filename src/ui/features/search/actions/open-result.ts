import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { openDocument, openOutside } from '#ui/features/omnibox/entry.ts';
import type { ShownResult } from '#ui/features/results/entry.ts';
import { isLauncherWindow } from '#ui/shell/start/window-kind.ts';

const log = tagged('SearchResultsPage');

/** Opens a found thing where it belongs; the launcher makes room for it. The user hears of a failure. */
export async function openResult(result: ShownResult): Promise<void> {
  try {
    await openOutside({ isLauncher: isLauncherWindow }, () => openDocument(result));
  } catch (error) {
    log.errorRemoteNoPii('A result did not open', error);
    showSnackbar({ title: t('control_center_missed_open_failed') });
  }
}
