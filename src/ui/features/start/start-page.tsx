/*
 * Lays out the start page and leads it through its entrance. The stage from usePageEntrance goes
 * into data-entrance, where the styles use it to hide what isn't due yet; the greeting, the
 * omnibox and the contents each report their end, which lets the next one begin. Separately, the
 * home view decides what fills the main column: the onboarding checklist, or the tabs with the
 * calendar beside them. The sync banner and the introduction stand outside the columns.
 */
import { useAtomValue } from 'jotai';
import { useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { loadCalendarModule } from '#ui/features/calendar/entry.ts';
import { chatForwardTooltips } from '#ui/features/chips/entry.ts';
import { ConnectionSyncBanner } from '#ui/features/sync-banner/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import {
  smartChipsTourEligibleAtom,
  smartChipsTourStartedAtom,
} from '#ui/page/onboarding/tour-state.ts';
import { useTellHostLoaded } from '#ui/shell/page-layout/host-load-outcome.ts';
import { TwoColumnLayout } from '#ui/shell/page-layout/two-column-layout.tsx';
import { useWindowTitle } from '#ui/shell/state/use-window-title.ts';
import { AgentsLanding } from './agents-landing.tsx';
import { useHomeView } from './checklist/use-home-view.ts';
import { GreeterHeader } from './greeter-header.tsx';
import { NuxIntro } from './intro/nux-intro.tsx';
import { startPageViewEvent } from './start-events.ts';
import { StartOmnibox } from './start-omnibox.tsx';
import * as styles from './start-page.css.ts';
import { StartPageTabs } from './tabs/start-page-tabs.tsx';
import { usePageEntrance } from './use-page-entrance.ts';

/**
 * Imported dynamically, so that users who no longer see the checklist needn't load it with the
 * page.
 */
const OnboardingChecklist = latePart(
  async () => (await import('./checklist/onboarding-checklist.tsx')).OnboardingChecklist,
);
const CalendarModule = latePart(loadCalendarModule);

/** Where the user begins: a greeting, the field for whatever they want, and what the day brings. */
export function StartPage() {
  const { t } = useTranslation();
  useWindowTitle(t('home'));
  const { reportQepEvent } = useAnalytics();
  useEffect(() => {
    // The browser keeps all marks for ever.
    performance.clearMarks('HomePage start');
    performance.mark('HomePage start');
  }, []);
  const { stage, end } = usePageEntrance();
  const { view, dismissChecklist } = useHomeView();
  // The host counts as loaded as soon as the view is decided, whichever it is; the panels may
  // still be on their way.
  useTellHostLoaded(view !== 'loading');
  const hasTabs = view === 'tabbedHome';
  // The view event belongs to the tabbed home alone. A user who begins with the checklist is
  // reported once it gives way to the tabs.
  useEffect(() => {
    if (hasTabs) reportQepEvent(startPageViewEvent());
  }, [hasTabs, reportQepEvent]);
  // Animation events bubble, so an animation inside a panel would also reach the handler on the
  // contents. Comparing target with currentTarget lets only the fade of the container itself end
  // the last stage.
  return (
    <div className={styles.page} data-entrance={stage}>
      <TwoColumnLayout
        className={styles.columns}
        headerChildren={
          <>
            <GreeterHeader animateIn={stage === 'greeting'} onEntered={() => end('greeting')} />
            <StartOmnibox animateIn={stage === 'omnibox'} onEntered={() => end('omnibox')} />
          </>
        }
        mainChildren={
          <div
            className={styles.contents}
            onAnimationEnd={({ target, currentTarget }) =>
              target === currentTarget && end('contents')
            }
          >
            {view === 'onboardingChecklist' && <OnboardingChecklist onDismiss={dismissChecklist} />}
            {hasTabs && (
              <>
                <AgentsLanding />
                <StartPageTabs />
              </>
            )}
          </div>
        }
        sidebarChildren={
          hasTabs ? (
            <div className={styles.later}>
              <CalendarModule />
            </div>
          ) : undefined
        }
      />
      <SyncBanner />
      <NuxIntro />
    </div>
  );
}

/** The banner waits for what explains the page. */
function SyncBanner() {
  const hasTourStarted = useAtomValue(smartChipsTourStartedAtom);
  // Eligible but not started holds the banner back. Once the tour has started this is false, and
  // from then on only visible hints can keep the banner away.
  const isTourToCome = useAtomValue(smartChipsTourEligibleAtom) && !hasTourStarted;
  const hasHints = useAtomValue(chatForwardTooltips.areShownAtom);
  return !isTourToCome && !hasHints && <ConnectionSyncBanner />;
}
