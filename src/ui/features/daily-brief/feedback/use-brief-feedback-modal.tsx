/*
 * Keeps what the user was asked to rate and offers the form as a node for the caller to render.
 * The form's code is imported separately.
 */
import { type ReactNode, useState } from 'react';
import { latePart } from '#ui/page/late-part.tsx';
import type { BriefFeedbackContext, FeedbackDirection } from './brief-feedback.ts';

const DailySummaryFeedbackModal = latePart(
  async () => (await import('./daily-summary-feedback-modal.tsx')).DailySummaryFeedbackModal,
);

/** For what can be rated: `askForFeedback` shows the form. */
export function useBriefFeedbackModal(): {
  feedbackModal: ReactNode;
  askForFeedback: (context: BriefFeedbackContext, direction: FeedbackDirection) => void;
} {
  // Undefined means that no form is shown. `askForFeedback` fills it, which draws the modal, and
  // closing empties it again. The caller must render `feedbackModal`, or asking has no visible
  // effect.
  const [asked, setAsked] = useState<{
    context: BriefFeedbackContext;
    direction: FeedbackDirection;
  }>();
  return {
    askForFeedback: (context, direction) => setAsked({ context, direction }),
    feedbackModal: asked && (
      <DailySummaryFeedbackModal {...asked} onClose={() => setAsked(undefined)} />
    ),
  };
}
