/*
 * Follows a stack's sharing job and mirrors its state in a snackbar: a spinner while it runs, then
 * its outcome. A ref remembers whether the running message was shown, and both effects consult it.
 */
import { useEffect, useRef } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { hideSnackbar, showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { superShareFlag } from './super-share-banner.tsx';
import { useAutoStackJobStatus } from './use-auto-stack-job-status.ts';

/** Tells others than the owner how the sharing of a large stack goes on, once they have seen it run. */
export function useSuperShareStatusSnackbar(stack: Stack | undefined, enabled: boolean): void {
  const isEnabled = useFeatureEnabled(superShareFlag) && enabled;
  const jobId = stack?.stack_data?.super_share_config?.job_gid;
  // Leaving out the id disables the query, so nothing is polled while the hook is off.
  const { data: job } = useAutoStackJobStatus(isEnabled ? jobId : undefined);
  const wasRunning = useRef(false);
  const state = isEnabled ? job?.state : undefined;
  useEffect(() => {
    if (state === 'in_progress' || state === 'unknown') {
      wasRunning.current = true;
      showSnackbar({ title: t('super_share_pending_snackbar'), timeoutMs: 0, showSpinner: true });
      return;
    }
    // A job that had already ended when first seen stays silent.
    if (!wasRunning.current) return;
    // Cleared before the outcome is shown, so it is announced once. If the state becomes undefined
    // instead, the running message is just hidden.
    wasRunning.current = false;
    if (state === 'completed') showSnackbar({ title: t('super_share_complete_snackbar') });
    else if (state === 'failed') showSnackbar({ title: t('super_share_failed_snackbar') });
    else hideSnackbar();
  }, [state]);
  useEffect(
    () => () => {
      // The ref is read at unmount, so only a running message is taken down and an outcome stays
      // visible.
      if (wasRunning.current) hideSnackbar();
    },
    [],
  );
}
