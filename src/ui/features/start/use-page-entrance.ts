import { tagged } from '#runtime/logging/logger.ts';
import { useStages } from '#ui/features/omnibox/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useHasSeenCorvaneHomepageAnimation } from '#ui/page/onboarding/homepage-animation.ts';
import { useReducedMotion } from '#ui/page/settings/use-appearance.ts';

/** What appears; what comes after it is still hidden. */
const stages = ['greeting', 'omnibox', 'contents'] as const;
const longestStageMs = 3500;

const log = tagged('start-page');

/** The first time that a user sees it, the start page builds itself up. */
export function usePageEntrance() {
  const isWanted = useFeatureEnabled('vesk_2025_10_10_corvane_home_page_animate_in', false);
  const hasReducedMotion = useReducedMotion();
  const { hasSeenCorvaneHomepageAnimation: hasSeen, updateHasSeenCorvaneHomepageAnimation: note } =
    useHasSeenCorvaneHomepageAnimation();
  return useStages({
    stages,
    // Also while nobody knows yet: what is there already can't appear.
    isRunning: isWanted && !hasReducedMotion && hasSeen !== true,
    longestStageMs,
    onComplete: () =>
      void note(true).catch((error: unknown) => log.warnRemoteNoPii('It will enter again', error)),
  });
}
