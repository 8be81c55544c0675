import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { refreshPublishedStacks, stacksActionEvent } from '#ui/features/stacks/entry.ts';

/** Gives what shows a stack to the whole company, or no longer. Both tell the user how it went. */
export function usePublishing() {
  const { reportQepEvent } = useAnalytics();

  async function change(
    stack: Stack,
    isPublished: boolean,
    texts: Record<'begin' | 'success' | 'failure', string>,
  ): Promise<void> {
    const shareId = getStackShareId(stack);
    if (!shareId) return;
    showSnackbar({ title: texts.begin, timeoutMs: 0, showSpinner: true });
    const route = isPublished ? 'stacksPublishStack' : 'stacksUnpublishStack';
    try {
      await getp('hvk-api').callApiV2(route, { stack_id: shareId });
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), `${route} failed`);
      showSnackbar({ title: texts.failure });
      // Its answer may have been lost: nobody should take for private what the company sees.
      void refreshPublishedStacks();
      return;
    }
    showSnackbar({ title: texts.success });
    // The list stays as it is when it can't be loaded: that is no failure of the publishing.
    void refreshPublishedStacks();
    const event = stacksActionEvent({
      ...stackAnalyticsProperties(stack),
      stacksAction: isPublished ? 'publish_vesk_stack' : 'unpublish_vesk_stack',
      veskActionSurface: 'published_content_page',
      featureLine: 'stacks',
      actionSurfaceComponent: 'published_content',
    });
    reportQepEvent(event);
  }

  return {
    publish(stack: Stack) {
      const values = { stackName: getStackName(stack) };
      return change(stack, true, {
        begin: t('publish_stack_inprogress', values),
        success: t('publish_stack_success', values),
        failure: t('publish_stack_failure', values),
      });
    },
    unpublish(stack: Stack) {
      const values = { stackName: getStackName(stack) };
      return change(stack, false, {
        begin: t('unpublish_stack_inprogress', values),
        success: t('unpublish_stack_success', values),
        failure: t('unpublish_stack_failure', values),
      });
    },
  };
}
