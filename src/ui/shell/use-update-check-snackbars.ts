/*
 * Follows the notifications of the updater while the component is mounted and turns those that
 * have a message into snackbars. An error of the stream ends in an empty handler, so the user sees
 * nothing of it.
 */
import { useEffect } from 'react';
import { type PlainMessageKey, t } from '#i18n/i18n.ts';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import type { UpdateNotification } from '#services/updater/contract.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';

/**
 * Partial on purpose of the lookup below: a notification without an entry gives undefined there
 * and shows no snackbar.
 */
const messages: Partial<Record<UpdateNotification, PlainMessageKey>> = {
  'checking-for-update': 'checking_for_updates',
  error: 'error_checking_update',
  'update-available': 'update_available_and_download',
  'update-check-starting': 'update_check_starting',
  'update-not-available': 'update_not_available_title',
};

/** Tells how a check for updates goes. */
export function useUpdateCheckSnackbars(): void {
  useEffect(() => {
    const subscription = followStream(() =>
      get('pelloc-auto-updater').listenForUpdateNotifications(),
    ).subscribe({
      next(notification) {
        const message = messages[notification];
        if (message) showSnackbar({ title: t(message) });
      },
      // Without an updater there is nothing to tell.
      error() {},
    });
    return () => subscription.unsubscribe();
  }, []);
}
