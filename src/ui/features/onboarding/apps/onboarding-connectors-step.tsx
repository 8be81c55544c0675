/*
 * Shows the onboarding step in which the user connects work apps, and lets the flow go on with or
 * without them. useApps delivers the entries, isOffered drops those that are a team's matter, and
 * the rest feeds the added section, the suggestions and the search. One set of row actions serves
 * all the grids, and its prompts are rendered once beside the layout. Submitting goes straight on
 * if something is connected, otherwise a dialog asks first.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import { useProfilingKindOfWork } from '#ui/features/chat/entry.ts';
import {
  getConnectionInfo,
  isConnectorConnection,
  typeOfEntry,
  useRowActions,
} from '#ui/features/connectors/entry.ts';
import { isTeamAdmin } from '#ui/page/sign-in/is-team-admin.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { SkipAppSuiteModal } from '../dialogs/skip-app-suite-modal.tsx';
import type { StepProps } from '../flow/use-desktop-onboarding-steps.ts';
import { OnboardingStepFooter } from '../frame/onboarding-step-footer.tsx';
import { OnboardingStepLayout } from '../frame/onboarding-step-layout.tsx';
import { continueWithoutAppsEvent, onboardingStepViewEvent } from '../onboarding-events.ts';
import * as styles from './apps.css.ts';
import { AppsFailure } from './apps-failure.tsx';
import { ConnectorTileGrid } from './connector-tile-grid.tsx';
import { SearchAppsModal } from './search-apps-modal.tsx';
import { suggestApps } from './suggested-apps.ts';
import { type AppEntry, useApps } from './use-apps.ts';

const stepName = 'add_connectors';
const common = { onboardingStep: stepName, veskOnboardingVariant: 'self_serve_v2' };
/**
 * Outside the component, so that useRowActions gets the same object at each render.
 */
const options = { eventProps: { featureLine: 'onboarding' } } as const;

/** All kinds of apps on one page, those first that suit the user's work. */
export function OnboardingConnectorsStep({ place, onNext }: StepProps) {
  const { t } = useTranslation();
  useEffect(() => reportPlainQepEvent(onboardingStepViewEvent(common)), []);
  // Just the first role steers the suggestions; if there is none, suggestApps falls back to
  // 'other'.
  const { role } = useProfilingKindOfWork();
  const { apps, isLoaded, failure, retry } = useApps();
  const { prompts, ...actions } = useRowActions(options);
  // A team connection that is dropped here doesn't count as connected in submit either, so the
  // user may still be asked about skipping.
  const shown = apps.filter(isOffered);
  const connected = shown.filter(isConnectorConnection);
  const [isSearchOpen, setIsSearchOpen] = useState(false);
  const account = useAccount();
  const submit = () => {
    if (connected.length > 0) return onNext();
    const skip = () => {
      // The dialog was opened by showModal and not by state of this step, so it has to be hidden
      // by hand before the flow moves on.
      hideModal();
      const selfServeIsTeamAdmin = isTeamAdmin(account);
      reportPlainQepEvent(
        continueWithoutAppsEvent({ onboardingStep: stepName, selfServeIsTeamAdmin }),
      );
      onNext();
    };
    showModal(<SkipAppSuiteModal onConfirmSkip={skip} onRequestClose={hideModal} />);
  };
  // useApps gives a failure only while nothing is loaded, so the failure and the sections never
  // show together. The search is mounted just while it is open and so begins with an empty text
  // each time.
  return (
    <>
      <OnboardingStepLayout
        title={t('onboarding_connectors_title')}
        subtitle={t('onboarding_connectors_description')}
        onSubmit={submit}
        foot={<OnboardingStepFooter place={place} stepName={stepName} />}
      >
        <div className={styles.sections}>
          {failure && <AppsFailure failure={failure} onRetry={retry} />}
          {isLoaded && connected.length > 0 && (
            <Section title={t('onboarding_connectors_section_added')}>
              <ConnectorTileGrid apps={connected} actions={actions} />
            </Section>
          )}
          {isLoaded && (
            <Section title={t('onboarding_connectors_section_suggested')}>
              <ConnectorTileGrid apps={suggestApps(shown, connected, role[0])} actions={actions} />
              <Button variant="opacity" onClick={() => setIsSearchOpen(true)}>
                {t('show_all_apps')}
              </Button>
            </Section>
          )}
          <small className={styles.legal}>
            <TranslatedText
              i18nKey="onboarding_connectors_legal_note_1"
              components={{ bold: <b /> }}
            />
            {'\n'}
            <TranslatedText
              i18nKey="onboarding_connectors_legal_note_2"
              components={{ bold: <b /> }}
            />
          </small>
        </div>
      </OnboardingStepLayout>
      {isSearchOpen && (
        <SearchAppsModal apps={shown} actions={actions} onClose={() => setIsSearchOpen(false)} />
      )}
      {prompts}
    </>
  );
}

/**
 * The label repeats the heading because a section needs a name of its own to be a landmark for
 * screen readers.
 */
function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section aria-label={title}>
      <h2 className={styles.heading}>{title}</h2>
      {children}
    </section>
  );
}

/** What teams connect for all their members isn't for one of them to decide. */
function isOffered(entry: AppEntry): boolean {
  // Not connected yet: only an explicit true hides the app, so one without details is still
  // offered.
  if (!isConnectorConnection(entry)) return entry.details?.supports_team_auth !== true;
  // Connected: a team's connection is hidden, except for havlund, which stays in the list either
  // way.
  return typeOfEntry(entry) === 'havlund' || !getConnectionInfo(entry).teamConnector;
}
