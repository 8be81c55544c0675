/*
 * Asks whether a stack should be deleted and carries the answer out. The hook holds the stack in
 * question as state: `ask` sets it, `cancel` and `submit` clear it, and a dialog can open on its
 * mere presence. `submit` tells the user of success before the request is sent, then takes one of
 * two routes to the cloud, and shows a failure notice if that route throws. On the share id route
 * the lists and the cached detail change first and are put back on failure.
 */
import { useState } from 'react';
import { useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { isPublishedStack } from '#stack-model/stack.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { type StackDetails, stackDetails } from '../detail/stack-details.ts';
import { showFailedAction } from '../edits/failed-action.ts';
import { reportStackFailure } from '../edits/report-failure.ts';
import { isAddressable } from '../edits/use-update-stack-look.ts';
import {
  deleteStackModalCancelEvent,
  deleteStackModalShownEvent,
  type StackEventBuilder,
  stackDeleteEvent,
} from '../events/stack-events.ts';
import { changeListed, showInStackLists } from '../lists/list-pages.ts';
import { refreshPublishedStacks } from '../lists/published-stacks.ts';

/** Deletes a stack by its share id. It leaves all lists at once, and comes back when that fails. */
export async function deleteStackV2(
  { sharing_id: shareId }: Stack,
  details: StackDetails = stackDetails,
): Promise<void> {
  // Checked before anything is touched, so a stack without a share id leaves lists and cache as
  // they were.
  if (!shareId) throw new Error('useDeleteStackV2: sharing_id is required but missing');
  await changeListed(details.client, async () => {
    const undoInLists = await showInStackLists(details.client, shareId, {
      change: () => undefined,
    });
    // Read before the removal on the next line, because the rollback below needs it.
    const detail = details.getStackPreviewCacheData(shareId);
    details.removeStackPreviewCacheData(shareId);
    try {
      await getp('hvk-api').callApiV2('stacksDeleteStacks', { stack_ids: [shareId] });
    } catch (error) {
      undoInLists();
      // Something may have filled the cache while the request ran. `current ?? detail` keeps that
      // newer entry and puts the old one back only where there is none.
      details.setStackPreviewCacheData(shareId, (current) => current ?? detail);
      // Thrown on so that `submit` can show the failure; this function itself tells the user
      // nothing.
      throw error;
    }
  });
}

/** The question whether to delete a stack, and what follows from the answer. */
export function useDeleteStackConfirmation(useV2 = false) {
  const [stackToDelete, setStackToDelete] = useState<Stack>();
  const navigate = useNavigate();
  const { reportQepEvent } = useAnalytics();
  const report = (build: StackEventBuilder, stack: Stack, properties = {}) => {
    const context = { ...stackAnalyticsProperties(stack), featureLine: 'stacks', ...properties };
    reportQepEvent(build(context));
  };

  const ask = (stack: Stack) => {
    setStackToDelete(stack);
    report(deleteStackModalShownEvent, stack);
  };

  const cancel = () => {
    if (stackToDelete) report(deleteStackModalCancelEvent, stackToDelete);
    setStackToDelete(undefined);
  };

  /** @param returnPath where to go when the page shows nothing but this stack. */
  const submit = async (returnPath?: string): Promise<void> => {
    // Closes the question at once. The constant `stackToDelete` keeps this render's value, so the
    // lines below can still read it.
    setStackToDelete(undefined);
    if (!stackToDelete || !isAddressable(stackToDelete, useV2)) return;
    const { sharing_id, namespace_id = '' } = stackToDelete;
    report(stackDeleteEvent, stackToDelete, { actionSurfaceComponent: 'stacks_dropdown' });
    if (returnPath) navigate(returnPath);
    const stackName = getStackName(stackToDelete);
    showSnackbar({
      title: stackName
        ? t('stack_successfully_deleted_with_stackname', { stackName })
        : t('stack_successfully_deleted'),
    });
    try {
      if (useV2 && sharing_id && !isTemporaryId(sharing_id)) await deleteStackV2(stackToDelete);
      else await getp('stacks').deleteStack(namespace_id);
    } catch (error) {
      showFailedAction('delete');
      reportStackFailure('Error deleting stack', error);
    } finally {
      // Runs after success and failure alike, and isn't awaited, so `submit` settles without
      // waiting for the fresh data.
      if (sharing_id) void stackDetails.invalidateStackCaches(sharing_id);
      if (isPublishedStack(stackToDelete)) void refreshPublishedStacks();
    }
  };

  return { stackToDelete, ask, cancel, submit };
}
