/*
 * Shows the brief's cards as a plain list or as a row that scrolls sideways, depending on the
 * shared view mode. The items are built the same way for both, and feedback from each of them goes
 * to one modal. The row measures itself when it is scrolled or resized and keeps a single value
 * for the sides that still hide cards. That value enables the two arrow buttons and, as a data
 * attribute, picks the fading edges in the stylesheet.
 */
import { useAtomValue } from 'jotai';
import { useCallback, useRef, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ChevronLeft, ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { usePrefersReducedMotion } from '#ui/design/theme/use-prefers-reduced-motion.ts';
import { briefExpandEvent } from '../brief-events.ts';
import type { DailyBriefCard } from '../cards/brief-card.ts';
import { briefViewModeAtom } from '../cards/brief-state.ts';
import { useBriefFeedbackModal } from '../feedback/use-brief-feedback-modal.tsx';
import { DailyBriefCardWithFeedback } from '../views/card-with-feedback.tsx';
import * as styles from './page.css.ts';

export interface BriefCardsProps {
  cards: readonly DailyBriefCard[];
  generatedAt: number;
  showDebugJson: boolean;
}

/** All cards below each other, or in a row beside each other. */
export function BriefCards({ cards, generatedAt, showDebugJson }: BriefCardsProps) {
  const { reportQepEvent } = useAnalytics();
  const { feedbackModal, askForFeedback } = useBriefFeedbackModal();
  const isGrid = useAtomValue(briefViewModeAtom) === 'grid';
  // The position counts from 0 in the order of the cards and travels with the feedback. The
  // stylesheet reads data-layout to make some cards of the row narrower.
  const items = cards.map((card, cardPosition) => (
    <li key={card.id} className={isGrid ? styles.highlight : undefined} data-layout={card.layout}>
      <DailyBriefCardWithFeedback
        card={card}
        generatedAt={generatedAt}
        showDebugJson={showDebugJson}
        onExpand={({ type }) => reportQepEvent(briefExpandEvent({ cardSet: type }))}
        onFeedback={(rated, direction) =>
          askForFeedback({ surface: 'card', card: rated, cardPosition }, direction)
        }
      />
    </li>
  ));
  // The two layouts have different parents, so changing the mode mounts the cards anew and drops
  // whatever state they held.
  return (
    <>
      {isGrid ? <Highlights>{items}</Highlights> : <ul className={styles.list}>{items}</ul>}
      {feedbackModal}
    </>
  );
}

/** Pixels around the cards, for their focus rings. */
const tolerance = 4;

/**
 * The sides on which cards are out of view. The stylesheet selects on these same strings, so both
 * must change together.
 */
type More = 'none' | 'start' | 'end' | 'both';

function Highlights({ children }: { children: React.ReactNode }) {
  const { t } = useTranslation();
  const { hasReducedMotion } = usePrefersReducedMotion();
  const row = useRef<HTMLUListElement>(null);
  const [more, setMore] = useState<More>('none');
  // Reads only the ref and calls a state setter, so it can stay the same function for good. It may
  // run on each scroll event, because setting an equal string changes nothing.
  const look = useCallback(() => {
    if (!row.current) return;
    const { scrollLeft, clientWidth, scrollWidth } = row.current;
    const hasStart = scrollLeft > tolerance;
    // With 800 pixels in view of 1500, offset 0 gives "end" and 300 gives "both". At 698, 1498 is
    // no longer below 1496, which gives "start", although the last 2 pixels are still hidden.
    const hasEnd = scrollLeft + clientWidth < scrollWidth - tolerance;
    if (hasStart) setMore(hasEnd ? 'both' : 'start');
    else setMore(hasEnd ? 'end' : 'none');
  }, []);
  // Must keep its identity between renders: React detaches and attaches again when a ref function
  // changes, which would build a new observer each time.
  const attach = useCallback(
    (element: HTMLUListElement | null) => {
      row.current = element;
      if (!element) return;
      const sizes = new ResizeObserver(look);
      // An observer also reports once when it starts to observe, and this gives the first
      // measurement before anybody scrolls.
      sizes.observe(element);
      return () => sizes.disconnect();
    },
    [look],
  );
  const scroll = (direction: 1 | -1) => {
    const { current } = row;
    const behavior = hasReducedMotion ? 'instant' : 'smooth';
    // Moves by four fifths of the visible width, 640 pixels of 800, so that some of what was in
    // view stays there. The scroll events that follow update the arrows.
    current?.scrollBy({ left: direction * current.clientWidth * 0.8, behavior });
  };
  return (
    <section aria-label={t('daily_summary_highlights_label')}>
      <header className={styles.highlightsHead}>
        <Title tagName="h3" size="small" weightVariant="emphasized">
          {t('daily_summary_highlights_title')}
        </Title>
        <span>
          <IconButton
            variant="borderless"
            size="small"
            aria-label={t('previous')}
            disabled={more !== 'start' && more !== 'both'}
            onClick={() => scroll(-1)}
          >
            <UIIcon src={ChevronLeft} />
          </IconButton>
          <IconButton
            variant="borderless"
            size="small"
            aria-label={t('next')}
            disabled={more !== 'end' && more !== 'both'}
            onClick={() => scroll(1)}
          >
            <UIIcon src={ChevronRight} />
          </IconButton>
        </span>
      </header>
      <ul ref={attach} className={styles.highlights} data-more={more} onScroll={look}>
        {children}
      </ul>
    </section>
  );
}
