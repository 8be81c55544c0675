/*
 * Draws one card of the brief together with its thumbs, which lie beside the card in a common
 * wrapper. The card props travel on unchanged, while the edition, the debug switch and the
 * feedback callback stay here. A thumb leaves by two ways: onFeedback hands card and direction to
 * the parent, and onChange goes to analytics.
 */
import { useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { briefFeedbackEvent, feedbackTypeOf } from '../brief-events.ts';
import type { DailyBriefCard } from '../cards/brief-card.ts';
import type { FeedbackDirection } from '../feedback/brief-feedback.ts';
import { DailySummaryFeedback } from '../feedback/feedback-controls.tsx';
import type { CardViewProps } from './card-view.ts';
import { DailyBriefCardView } from './render-card.tsx';
import * as styles from './views.css.ts';

export interface DailyBriefCardWithFeedbackProps extends CardViewProps {
  /** When the brief was written. */
  generatedAt: number;
  /** Lets developers read the card as JSON. */
  showDebugJson: boolean;
  /** Called when the user has chosen a thumb, and may want to say why. */
  onFeedback: (card: DailyBriefCard, direction: FeedbackDirection) => void;
}

export function DailyBriefCardWithFeedback({
  generatedAt,
  showDebugJson,
  onFeedback,
  ...view
}: DailyBriefCardWithFeedbackProps) {
  const { card } = view;
  const { reportQepEvent } = useAnalytics();
  // The direction may be undefined, and then no event goes out, because feedbackTypeOf needs a
  // real one. The event carries the kind of the card, not its words.
  const reportThumb = (direction: FeedbackDirection | undefined) => {
    if (!direction) return;
    reportQepEvent(
      briefFeedbackEvent({
        feedbackSurface: 'daily_briefing_card',
        cardSet: card.type,
        feedbackType: feedbackTypeOf(direction),
      }),
    );
  };
  return (
    <div className={styles.cardWithFeedback}>
      {showDebugJson ? <WithJson {...view} /> : <DailyBriefCardView {...view} />}
      <div className={styles.feedback}>
        <DailySummaryFeedback
          subject="card"
          edition={generatedAt}
          title={card.title}
          onFeedback={(direction) => onFeedback(card, direction)}
          onChange={reportThumb}
        />
      </div>
    </div>
  );
}

/**
 * Shows the card or its JSON, not both at once. Going to JSON unmounts the card's view, so what
 * that view keeps in state, such as unfolded rows, is gone on the way back.
 */
function WithJson(view: CardViewProps) {
  const [isJson, setIsJson] = useState(false);
  return (
    <>
      <StylelessButton
        aria-expanded={isJson}
        aria-label={isJson ? 'Hide card JSON' : 'Show card JSON'}
        onClick={() => setIsJson(!isJson)}
      >
        {isJson ? '▲' : '▼'}
      </StylelessButton>
      {isJson ? (
        <pre className={styles.json}>{JSON.stringify(view.card, null, 2)}</pre>
      ) : (
        <DailyBriefCardView {...view} />
      )}
    </>
  );
}
