/*
 * Connects the feedback form to analytics, the ticket service and the snackbar. On submit it
 * reports an event, sends the ticket built from the answers and the context, and then shows the
 * outcome. Failure is passed on to the form as a rejected promise, which is how the form knows to
 * stay open.
 */
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { CircleCheck } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { submitFeedback } from '#ui/shell/feedback/submit-feedback.ts';
import { briefFeedbackEvent } from '../brief-events.ts';
import {
  type BriefFeedbackContext,
  briefFeedbackTitle,
  buildBriefFeedbackBody,
  type FeedbackDirection,
  type FeedbackFormValues,
} from './brief-feedback.ts';
import { FeedbackFormModal } from './feedback-form-modal.tsx';

export interface DailySummaryFeedbackModalProps {
  context: BriefFeedbackContext;
  direction: FeedbackDirection;
  onClose: () => void;
}

/** Asks what was good or bad about a part of the brief, and makes a ticket of the answer. */
export function DailySummaryFeedbackModal({
  context,
  direction,
  onClose,
}: DailySummaryFeedbackModalProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  // Anything but `true` counts as not an employee, which leaves out the ticket button below.
  const isEmployee = isEmployeeAccount(useAccount()) === true;

  const submit = async (values: FeedbackFormValues) => {
    // The check may sit in a constant: TypeScript still narrows `context` where it is used,
    // because `context` is never reassigned.
    const isAboutCard = context.surface === 'card';
    // Reported before the ticket is sent, so the event also counts attempts that fail, and a
    // second try reports it again.
    reportQepEvent(
      briefFeedbackEvent({
        feedbackSurface: isAboutCard ? 'daily_briefing_card' : 'daily_briefing_narrative',
        feedbackType: 'feature_request',
        feedbackCategory: direction,
        ...(isAboutCard && { cardSet: context.card.type }),
      }),
    );
    const outcome = await submitFeedback({
      title: briefFeedbackTitle(values),
      body: buildBriefFeedbackBody(values, context),
      feedbackType: direction === 'positive' ? 'Suggestion' : 'Bug',
      titlePrefix: '[DailySummary]',
      projectOverride: 'VRAST',
    });
    if (!outcome.success) {
      showSnackbar({ title: t('feedback_failed') });
      // The form closes itself when this promise resolves. Throwing keeps it open with the answers
      // in place, so that the user can send them again.
      throw new Error('Feedback submission failed');
    }
    const { jiraIssueKey: key } = outcome;
    const { ticketsUrl } = buildSettings;
    // The button needs an employee, an issue key and a tracker address. If one is lacking, the
    // spread gets a falsy value and adds nothing, which leaves a plain confirmation.
    showSnackbar({
      title: t('feedback_received'),
      accessory: <UIIcon src={CircleCheck} />,
      ...(isEmployee &&
        key &&
        ticketsUrl && {
          buttons: [{ label: key, onClick: () => openExternalUrl(`${ticketsUrl}/${key}`) }],
        }),
    });
  };
  return (
    <FeedbackFormModal
      isOpen
      idPrefix="daily-summary-feedback"
      direction={direction}
      onClose={onClose}
      onSubmit={submit}
    />
  );
}
