/*
 * Puts the daily brief tab together. One hook supplies the cards and their state, from which the
 * tools, the narrative, the card list and the teammates are all fed. The cards also go into a
 * shared atom for readers outside this tree. Loading, failure and readiness each decide about
 * blocks of their own, so a failure message can stand above cards that are still there.
 */
import { useSetAtom } from 'jotai';
import { useEffect, useMemo, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { shownBriefCardsAtom } from '../cards/brief-state.ts';
import { useDailyBriefCards } from '../cards/use-brief-cards.ts';
import type { DailyBriefingTabPanelProps } from '../entry.ts';
import { DailyBriefNarrative } from '../narrative/narrative.tsx';
import { NarrativePlace } from '../narrative/narrative-place.tsx';
import { DailyBriefingTeammates } from '../teammates/daily-briefing-teammates.tsx';
import { teammatesOf } from '../teammates/teammates.ts';
import { BriefCards } from './brief-cards.tsx';
import { BriefTools } from './brief-tools.tsx';
import { DailyBriefingSkeleton } from './briefing-skeleton.tsx';
import { DailyBriefGreeting } from './greeting.tsx';
import * as styles from './page.css.ts';

/** What needs the user today. */
export function DailyBriefingTabPanel({ isActive }: DailyBriefingTabPanelProps) {
  const { t } = useTranslation();
  const brief = useDailyBriefCards(isActive);
  const { cards, isLoading, hasFailed, isReady, isRefreshing, generatedAt, retry } = brief;
  // Kept here because the tools switch it and the cards read it. It outlasts a change of tabs as
  // long as this component stays mounted.
  const [showsJson, setShowsJson] = useState(false);
  // Worked out again only when the cards are a new array, so other renders pass on the same
  // teammates.
  const teammates = useMemo(() => teammatesOf(cards), [cards]);

  const setShownCards = useSetAtom(shownBriefCardsAtom);
  // Waits for the effect because setting an atom during a render would update other components in
  // the middle of it. It also runs while the tab is inactive.
  useEffect(() => setShownCards(cards), [cards, setShownCards]);

  // Has to stay below the hooks, which React needs in the same number and order on each render.
  if (!isActive) return null;
  // A failure outranks loading: if both hold, the alert shows and the placeholders for narrative
  // and teammates don't.
  const isThinking = isLoading && !hasFailed;
  return (
    <div role="tabpanel" aria-label={t('daily_briefing')} className={styles.page}>
      <DailyBriefGreeting />
      <BriefTools
        generatedAt={generatedAt}
        isRefreshing={isRefreshing}
        showsJson={showsJson}
        onToggleJson={() => setShowsJson(!showsJson)}
      />
      {hasFailed && (
        <div role="alert" className={styles.failure}>
          <Text size="small">{t('daily_summary_refresh_failed')}</Text>
          <Button variant="opacity" size="small" onClick={() => void retry()}>
            {t('try_again')}
          </Button>
        </div>
      )}
      {isThinking && <NarrativePlace />}
      <DailyBriefNarrative cards={cards} isReady={isReady} />
      {cards.length > 0 && (
        <BriefCards cards={cards} generatedAt={generatedAt} showDebugJson={showsJson} />
      )}
      {isReady && cards.length === 0 && <Text color="subtle">{t('daily_summary_no_cards')}</Text>}
      {isThinking ? <DailyBriefingSkeleton /> : <DailyBriefingTeammates teammates={teammates} />}
    </div>
  );
}
