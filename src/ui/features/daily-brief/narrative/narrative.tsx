/*
 * Shows the narrative with its feedback controls, or else an error line, a placeholder while
 * loading, or nothing. Text takes precedence: once there is some, a running or failed refetch does
 * not remove it from view. The text is also published with its cards through
 * briefNarrativeContextAtom, from which the narrative tester imports them. Clicks on links in the
 * text and feedback on it are reported as analytics events.
 */
import { useSetAtom } from 'jotai';
import { type MouseEvent, useEffect, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { getConnectorTypeFromUrl } from '#chat-model/connector-of-url.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Text } from '#ui/design/text/text.tsx';
import { ShortResponse } from '#ui/features/answers/entry.ts';
import { briefCitationClickEvent, briefFeedbackEvent, feedbackTypeOf } from '../brief-events.ts';
import { briefNarrativeContextAtom } from '../cards/brief-state.ts';
import { DailySummaryFeedback } from '../feedback/feedback-controls.tsx';
import { useBriefFeedbackModal } from '../feedback/use-brief-feedback-modal.tsx';
import * as styles from './narrative.css.ts';
import { NarrativePlace } from './narrative-place.tsx';
import { type UseNarrativeOptions, useDailyBriefNarrative } from './use-narrative.ts';

/** The day in a few sentences, with what they are taken from. */
export function DailyBriefNarrative({ cards, isReady }: UseNarrativeOptions) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const { text, loading, error } = useDailyBriefNarrative({ cards, isReady });
  const { feedbackModal, askForFeedback } = useBriefFeedbackModal();
  // A shorter text than usual leaves the cards where the user has seen them.
  const [keepsPlace, setKeepsPlace] = useState(false);
  // Set while rendering, so React renders again before anything is painted, and the check of
  // keepsPlace itself stops this from looping. It is not reset, so the minimum height stays until
  // unmount. A text that is there from the first render does not reserve the space.
  if (loading && !text && !keepsPlace) setKeepsPlace(true);

  const setContext = useSetAtom(briefNarrativeContextAtom);
  // The cleanup runs before each new value and on unmount, so readers do not find a narrative that
  // is no longer shown. An empty text is published as null, not as a context without words.
  useEffect(() => {
    setContext(text ? { text, cards } : null);
    return () => setContext(null);
  }, [text, cards, setContext]);

  if (!text && error) {
    return (
      <Text role="alert" size="small" color="subtle">
        {t('daily_summary_narrative_error')}
      </Text>
    );
  }
  // With neither text nor error, this renders the placeholder while loading and nothing
  // afterwards.
  if (!text) return loading && <NarrativePlace displayMode="animationOnly" />;

  // The click may land on an element inside a link, so the nearest enclosing anchor is looked up,
  // and clicks elsewhere are ignored. Listening in the capture phase notes the click even if a
  // handler further down stops it.
  const noteCitation = ({ target }: MouseEvent) => {
    const link = target instanceof Element && target.closest('a');
    if (!link) return;
    // A link that belongs to no known connector is still reported, just without an app name.
    const appName = getConnectorTypeFromUrl(link.href);
    reportQepEvent(briefCitationClickEvent(appName ? { appName } : {}));
  };
  return (
    <section
      className={joinClasses(styles.narrative, keepsPlace && styles.place)}
      aria-busy={loading}
    >
      <div onClickCapture={noteCitation}>
        <ShortResponse text={text} className={styles.text} />
      </div>
      <DailySummaryFeedback
        subject="brief"
        edition={text}
        copyText={text}
        onFeedback={(direction) =>
          askForFeedback({ surface: 'narrative', cards, narrativeText: text }, direction)
        }
        onChange={(direction) => {
          // A change that carries no direction is not reported, since the event needs a feedback
          // type.
          if (!direction) return;
          reportQepEvent(
            briefFeedbackEvent({
              feedbackSurface: 'daily_briefing_narrative',
              feedbackType: feedbackTypeOf(direction),
            }),
          );
        }}
      />
      {feedbackModal}
    </section>
  );
}
