import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';

const log = tagged('copy-text');

/**
 * Copies a text for the user and tells them how that went. False when it couldn't be copied.
 *
 * @param notice what they read when it is copied; by default, that it was a link.
 */
export async function copyText(
  text: string,
  notice = t('copied_link_to_clipboard'),
): Promise<boolean> {
  const isCopied = await hasCopied(getp('platform-actions').copyToClipboard(text));
  // Whoever goes through a list with the keyboard may copy the next one at once.
  if (isCopied) showSnackbar({ title: notice, takesFocus: false });
  return isCopied;
}

/** For buttons that show by themselves that something is copied: the user is told only of a failure. */
export async function hasCopied(copy: Promise<unknown>): Promise<boolean> {
  try {
    await copy;
    return true;
  } catch (error) {
    log.errorRemoteNoPii('A text could not be copied', error);
    showSnackbar({ title: t('daily_summary_feedback_copy_failed') });
    return false;
  }
}
