import { t } from '#i18n/i18n.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';

/** Tells what couldn't be done with a stack. */
export function showFailedAction(
  action: 'archive' | 'delete' | 'leave' | 'pin' | 'unarchive' | 'unpin',
): void {
  showSnackbar({ title: t('failed_to_action_stack', { action: t(`stack_verb_${action}`) }) });
}
