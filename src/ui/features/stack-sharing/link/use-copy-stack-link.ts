import { useCallback } from 'react';
import { cloudHosts } from '#api/cloud-hosts.ts';
import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { stacksActionEvent, useStackEventReporter } from '#ui/features/stacks/entry.ts';

const log = tagged('stack-link');

/** Where others find the stack in their browser. Undefined for one that is only being made. */
export function stackWebAddress(stack: Stack | undefined): string | undefined {
  const url = stack?.sharing_data?.shared_link?.url;
  const shareId = getStackShareId(stack);
  if (url || !shareId || isTemporaryId(shareId)) return url;
  return `${buildSettings.webOrigin || cloudHosts().api}/stacks/${shareId}`;
}

/** For what nobody can do with a stack before the cloud has made it. */
export function tellMadeLater(stack: Stack | undefined): void {
  const stackName = getStackName(stack);
  if (stackName) showSnackbar({ title: t('stack_created_later', { stackName }) });
}

/**
 * Gives what puts the stack's link on the clipboard. It answers whether that worked; a failure has
 * told the user already.
 *
 * @param surface where on the screen the user asks for it, as events call it.
 */
export function useCopyStackLink(
  stack: Stack | undefined,
  surface: string,
): () => Promise<boolean> {
  const report = useStackEventReporter(stack);
  return useCallback(async () => {
    const address = stackWebAddress(stack);
    if (!address) {
      tellMadeLater(stack);
      return false;
    }
    try {
      await navigator.clipboard.writeText(address);
    } catch (error) {
      log.warnLocal('The link of a stack could not be copied', error);
      showSnackbar({ title: t('something_went_wrong') });
      return false;
    }
    const where = { featureLine: 'stacks', actionSurfaceComponent: surface };
    report(stacksActionEvent({ ...where, stacksAction: 'copy_link' }));
    return true;
  }, [stack, surface, report]);
}
