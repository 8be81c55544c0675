import { useAtomValue } from 'jotai';
import { useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Title } from '#ui/design/text/title.tsx';
import { TypewriterText } from '#ui/design/typewriter-text/typewriter-text.tsx';
import { loadCalendarModule } from '#ui/features/calendar/entry.ts';
import {
  chatForwardTooltips,
  smartChipsTourEligibleAtom,
  smartChipsTourStartedAtom,
} from '#ui/features/chips/entry.ts';
import { ConnectionSyncBanner } from '#ui/features/sync-banner/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { AgentsLanding } from '#ui/shell/page-layout/agents-landing.tsx';
import { useTellHostLoaded } from '#ui/shell/page-layout/host-load-outcome.ts';
import { TwoColumnLayout } from '#ui/shell/page-layout/two-column-layout.tsx';
import { useHomeView } from './checklist/use-home-view.ts';
import { NuxIntro } from './intro/nux-intro.tsx';
import { StartOmnibox } from './start-omnibox.tsx';
import * as styles from './start-page.css.ts';
import { StartPageTabs } from './tabs/start-page-tabs.tsx';
import { useFirstUse } from './use-first-use.ts';
import { usePageEntrance } from './use-page-entrance.ts';

const OnboardingChecklist = latePart(
  async () => (await import('./checklist/onboarding-checklist.tsx')).OnboardingChecklist,
);
const CalendarModule = loadCalendarModule && latePart(loadCalendarModule);

/** Where the user begins: a greeting, the field for whatever they want, and their stacks. */
export function StartPage() {
  useTellHostLoaded();
  useFirstUse();
  const { stage, end } = usePageEntrance();
  const { view, dismissChecklist } = useHomeView();
  return (
    <div className={styles.page} data-entrance={stage}>
      <TwoColumnLayout
        className={styles.columns}
        headerChildren={
          <>
            <Title tagName="h1" size="large" weightVariant="emphasized">
              <TypewriterText
                text={useGreeting()}
                mode="character"
                delay={500}
                speed={30}
                duration={150}
                animate={stage === 'greeting'}
                onComplete={() => end('greeting')}
              />
            </Title>
            <StartOmnibox animateIn={stage === 'omnibox'} onEntered={() => end('omnibox')} />
          </>
        }
        mainChildren={
          <div className={styles.contents} onAnimationEnd={() => end('contents')}>
            {view === 'onboardingChecklist' && <OnboardingChecklist onDismiss={dismissChecklist} />}
            {view === 'tabbedHome' && (
              <>
                <AgentsLanding />
                <StartPageTabs />
              </>
            )}
          </div>
        }
        sidebarChildren={
          CalendarModule && view === 'tabbedHome' ? (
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

/** It waits for what explains the page. */
function SyncBanner() {
  const hasTourStarted = useAtomValue(smartChipsTourStartedAtom);
  const isTourToCome = useAtomValue(smartChipsTourEligibleAtom) && !hasTourStarted;
  const hasHints = useAtomValue(chatForwardTooltips.areShownAtom);
  return !isTourToCome && !hasHints && <ConnectionSyncBanner />;
}

function useGreeting(): string {
  const { t } = useTranslation();
  const name = useAccount()?.name?.given_name;
  const time = useTimeOfDay();
  if (time !== 'morning') return t(`greeting_with_name_${time}`);
  return name ? t('greeting_with_name_morning', { name }) : t('control_center_greeting_morning');
}

function useTimeOfDay(): 'morning' | 'afternoon' | 'evening' {
  const [hour, setHour] = useState(() => new Date().getHours());
  useEffect(() => {
    const timer = setInterval(() => setHour(new Date().getHours()), 60_000);
    return () => clearInterval(timer);
  }, []);
  if (hour < 12) return 'morning';
  return hour < 18 ? 'afternoon' : 'evening';
}
