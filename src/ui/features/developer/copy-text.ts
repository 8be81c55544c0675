import { i18n } from '#i18n/i18n.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';

/** Copies for the user, and tells them how it went. */
export async function copyText(text: string): Promise<void> {
  const { t } = i18n.getTranslation();
  try {
    await navigator.clipboard.writeText(text);
    showSnackbar({ title: t('copied_to_clipboard') });
  } catch {
    showSnackbar({ title: t('generic_error_message') });
  }
}
