import { type ReactNode, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { CircleCheck } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { latePart } from '#ui/page/late-part.tsx';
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

const FeedbackFormModal = latePart(
  async () => (await import('./feedback-form-modal.tsx')).FeedbackFormModal,
);

/** Asks what was good or bad about a part of the brief, and makes a ticket of the answer. */
export function useBriefFeedbackModal(): {
  feedbackModal: ReactNode;
  askForFeedback: (context: BriefFeedbackContext, direction: FeedbackDirection) => void;
} {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const isEmployee = isEmployeeAccount(useAccount()) === true;
  const [asked, setAsked] = useState<{
    context: BriefFeedbackContext;
    direction: FeedbackDirection;
  }>();

  const submit = async (values: FeedbackFormValues, context: BriefFeedbackContext) => {
    const { direction } = values;
    const isAboutCard = context.surface === 'card';
    void reportQepEvent(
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
      throw new Error('Feedback submission failed');
    }
    const { jiraIssueKey: key } = outcome;
    const { ticketsUrl } = buildSettings;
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
  return {
    askForFeedback: (context, direction) => setAsked({ context, direction }),
    feedbackModal: asked && (
      <FeedbackFormModal
        isOpen
        idPrefix="daily-summary-feedback"
        direction={asked.direction}
        onClose={() => setAsked(undefined)}
        onSubmit={(values) => submit(values, asked.context)}
      />
    ),
  };
}
