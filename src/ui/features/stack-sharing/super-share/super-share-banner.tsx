/*
 * Lets a stack's owner decide about recipients who are listed as pending: confirm them as members,
 * keep the stack without them, or delete it. The outer component checks flag and ownership, the
 * inner one reads the recipients and polls the job that may still be running for the stack. All
 * three choices go through one wrapper that blocks the buttons, logs a failure and shows it.
 * Confirming and keeping both end by emptying the pending list, while deleting leaves the page.
 */
import { useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { t as translate } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isStackOwner } from '#stack-model/stack.ts';
import { Banner } from '#ui/design/banner/banner.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  deleteStackV2,
  editStack,
  stackDeleteEvent,
  useStackEventReporter,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { referenceOf } from '../dialog/use-stack-sharing.ts';
import { useLeaveStackPage } from '../page/use-leave-stack-page.ts';
import * as styles from './super-share.css.ts';
import { isUnderWay, useAutoStackJobStatus } from './use-auto-stack-job-status.ts';

const log = tagged('SuperShareConfirmBanner');
/**
 * Shared with the status snackbar hook, so that banner and snackbar are switched together.
 */
export const superShareFlag = 'vesk_stacks_2026_06_08_super_share_poc';

/** On the page of a stack that waits for its owner to say who may have it. */
export function SuperShareConfirmBanner({ stack }: { stack: Stack }) {
  const isEnabled = useFeatureEnabled(superShareFlag);
  const isOwners = isEnabled && isStackOwner(stack);
  // Called even when no banner is shown, because hooks may not depend on a condition.
  const leave = useLeaveStackPage();
  // The key gives each stack a banner of its own, so the busy state of one doesn't carry over to
  // the next.
  return isOwners ? (
    <OwnersBanner key={stack.namespace_id} stack={stack} onDeleted={leave} />
  ) : null;
}
SuperShareConfirmBanner.displayName = 'SuperShareConfirmBanner';

function OwnersBanner({ stack, onDeleted }: { stack: Stack; onDeleted: () => void }) {
  const { t } = useTranslation();
  const report = useStackEventReporter(stack);
  const useV2 = useStacksV2Apis();
  // A stack without stack_data has no recipients and no job, and then the banner renders nothing.
  const { pending_recipients: recipients = [], super_share_config } = stack.stack_data ?? {};
  // Without a job id the query stays disabled and job is undefined, which counts as not running.
  const { data: job } = useAutoStackJobStatus(super_share_config?.job_gid);
  const [isBusy, setIsBusy] = useState(false);

  /** Clears the list of those who wait, which takes the banner away. */
  const forgetRecipients = () =>
    editStack({
      stack,
      useV2,
      updates: [{ field: { '.tag': 'pending_recipients_update', pending_recipients: [] } }],
    });

  // Runs one change at a time for the three buttons. Errors end here, which is why the click
  // handlers can drop the promise with void.
  async function during(failure: string, change: () => Promise<unknown>) {
    if (isBusy) return;
    setIsBusy(true);
    try {
      await change();
    } catch (error) {
      log.errorRemoteNoPii(failure, error);
      showSnackbar({ title: translate('something_went_wrong') });
    } finally {
      // Runs after success and failure alike, so a failed change leaves the buttons usable for
      // another try.
      setIsBusy(false);
    }
  }

  const confirm = () =>
    during('Failed to confirm super share', async () => {
      // Recipients without a subject_ref can't be addressed and are left out; a missing permission
      // becomes read. Of three recipients with one lacking its subject_ref, two are sent.
      const members = recipients.flatMap(({ subject_ref, permission }) =>
        subject_ref ? [{ subject_ref, permission: permission ?? { '.tag': 'read' as const } }] : [],
      );
      await getp('hvk-api').callApiV2('stacksAddOrUpdateStackSharingMembers', {
        ...referenceOf(stack, useV2),
        members,
        notify: true,
        message: '',
      });
      // Comes after the invitation on purpose: if that call fails, the list survives and the owner
      // can confirm again.
      await forgetRecipients();
    });
  // Only empties the list; nobody is added and the stack stays.
  const keep = () => during('Failed to cancel super share', forgetRecipients);
  const remove = () =>
    during('Failed to delete super share stack', async () => {
      const where = { featureLine: 'stacks', actionSurfaceComponent: 'stack_detail' };
      // Sent before the deletion, so it is reported even when the deletion then fails.
      report(stackDeleteEvent(where));
      // The namespace id decides the route: with one the stacks service deletes, without one the
      // V2 call does.
      if (stack.namespace_id) await getp('stacks').deleteStack(stack.namespace_id);
      else await deleteStackV2(stack);
      // Reached only when the deletion succeeded; after an error the user stays on the page.
      onDeleted();
    });

  const isRunning = isUnderWay(job);
  // Either reason is enough to show something: recipients who wait, or a job that still runs.
  if (recipients.length === 0 && !isRunning) return null;
  const pending = isRunning && (
    <span className={styles.pending}>
      <Spinner size="small" aria-valuetext={t('loading')} />
      {t('super_share_pending_banner_message')}
    </span>
  );
  // Only a running job can lead here, so pending is never false in this branch, and there are no
  // choices to offer yet.
  if (recipients.length === 0) {
    return (
      <Banner type="attention">
        <Banner.Message>
          <strong>{t('super_share_pending_banner_title')}</strong>
          {pending}
        </Banner.Message>
      </Banner>
    );
  }
  // Prefers the display name, then the address of an email recipient. Others become an empty
  // string, which is filtered out of the text below but still counted: three recipients with one
  // nameless give a count of 3 and two names.
  const names = recipients.map(
    ({ display_name, subject_ref }) =>
      display_name || (subject_ref?.['.tag'] === 'email' ? subject_ref.email : ''),
  );
  return (
    <Banner type="attention">
      <Banner.Message>
        <strong>{t('super_share_confirm_banner_title')}</strong>
        {pending}
        <span>
          {t('super_share_confirm_banner_message', {
            count: recipients.length,
            recipients: names.filter(Boolean).join(', '),
          })}
        </span>
      </Banner.Message>
      <Banner.Actions>
        <Button variant="transparent" disabled={isBusy} onClick={() => void remove()}>
          {t('super_share_confirm_banner_delete_stack')}
        </Button>
        <Button variant="outline" disabled={isBusy} onClick={() => void keep()}>
          {t('super_share_confirm_banner_keep_stack')}
        </Button>
        <Button variant="primary" isLoading={isBusy} onClick={() => void confirm()}>
          {t('super_share_confirm_banner_confirm')}
        </Button>
      </Banner.Actions>
    </Banner>
  );
}
