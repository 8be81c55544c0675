import type { RouteArgument } from '#api/route-table.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportNonFatalErrorSilently } from '#runtime/errors/report.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { useCloudChange } from '#ui/page/queries/cloud-query.ts';
import { useIsShown } from '#ui/page/use-is-shown.ts';

type Feedback = RouteArgument<'contextEngineAssistApiFeedback'>;

/** The answer that the user speaks of, as far as the cloud knows it. */
export interface RatedAnswer {
  /** The id that the cloud knows the conversation by. */
  conversationId?: string | undefined;
  requestId?: string | undefined;
  spanId?: string | undefined;
  braintrustProjectName?: string | undefined;
}

/**
 * Sends what the user thinks of an answer and tells them how that went.
 *
 * @param onSent isn't called after a failure, when the text stays for another try, nor once the form is closed.
 */
export function useSendFeedback(
  { conversationId, requestId, spanId, braintrustProjectName }: RatedAnswer,
  onSent: () => void,
): { send: (feedback: Feedback) => Promise<void>; isSending: boolean } {
  const { t } = useTranslation();
  const { mutateAsync, isPending } = useCloudChange('contextEngineAssistApiFeedback');
  const isShown = useIsShown();
  const send = async (feedback: Feedback) => {
    try {
      await mutateAsync({
        ...feedback,
        ...(conversationId && { conversation_id: conversationId }),
        ...(spanId && { span_id: spanId }),
        ...(requestId && { request_id: requestId }),
        ...(braintrustProjectName && { braintrust_project_name: braintrustProjectName }),
      });
      if (isShown.current) onSent();
      showSnackbar({ title: t('feedback_received') });
    } catch (error) {
      reportNonFatalErrorSilently(ensureErrorObject(error), 'feedback_failed');
      showSnackbar({ title: t('feedback_failed') });
    }
  };
  return { send, isSending: isPending };
}
