import { type ReactNode, useState } from 'react';
import { latePart } from '#ui/page/late-part.tsx';
import type { BriefFeedbackContext, FeedbackDirection } from './brief-feedback.ts';

const BriefFeedbackModal = latePart(
  async () => (await import('./brief-feedback-modal.tsx')).BriefFeedbackModal,
);

/** For what can be rated: `askForFeedback` shows the form. */
export function useBriefFeedbackModal(): {
  feedbackModal: ReactNode;
  askForFeedback: (context: BriefFeedbackContext, direction: FeedbackDirection) => void;
} {
  const [asked, setAsked] = useState<{
    context: BriefFeedbackContext;
    direction: FeedbackDirection;
  }>();
  return {
    askForFeedback: (context, direction) => setAsked({ context, direction }),
    feedbackModal: asked && <BriefFeedbackModal {...asked} onClose={() => setAsked(undefined)} />,
  };
}
