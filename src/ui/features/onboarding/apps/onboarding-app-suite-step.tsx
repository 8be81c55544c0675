/*
 * Shows an onboarding step in which the user connects a whole suite through one sign-in.
 * Connections, loading state and failure come from a hook, the suites themselves from a shared
 * atom, and each suite gets a card that reports how an attempt ended. Continue opens as soon as an
 * app of a suite is connected. Until then the step holds the user, unless one of several
 * conditions makes skipping possible, and skipping has to be confirmed in a dialog.
 */
import { useAtomValue } from 'jotai';
import { useEffect, useState } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import { connectorGroupsAtom, typeOfEntry } from '#ui/features/connectors/entry.ts';
import { useFeatureValue } from '#ui/page/flags/use-feature.ts';
import { PrivacyNote } from '../dialogs/privacy-note.tsx';
import { SkipAppSuiteModal } from '../dialogs/skip-app-suite-modal.tsx';
import type { StepProps } from '../flow/use-desktop-onboarding-steps.ts';
import { HalvesFrame } from '../frame/halves-frame.tsx';
import { OnboardingStepFooter } from '../frame/onboarding-step-footer.tsx';
import { onboardingStepViewEvent, stepSkipEvent } from '../onboarding-events.ts';
import { suiteTypes } from './app-order.ts';
import { AppSuiteGroupCard } from './app-suite-group-card.tsx';
import * as styles from './apps.css.ts';
import { AppsFailure } from './apps-failure.tsx';
import { SuiteScene } from './suite-scene.tsx';
import { useApps } from './use-apps.ts';

const stepName = 'app_suite';
const common = { onboardingStep: stepName, veskOnboardingVariant: 'self_serve_v3' };

/** Offers mail, calendar and files of one maker, which one sign-in connects. */
export function OnboardingAppSuiteStep({ place, onNext }: StepProps) {
  const { t } = useTranslation();
  // Reported on mounting only, not when a connection or a failure renders the step again.
  useEffect(() => reportPlainQepEvent(onboardingStepViewEvent(common)), []);
  // Only the exact value "V1" makes the step optional; with any other value a connection is
  // required.
  const isOptional =
    useFeatureValue('vesk_growth_2026_04_27_enable_connectorless_onboarding') === 'V1';
  const { connections, isLoaded, failure, retry } = useApps();
  // An empty list means that there are no suites only once loading is done, which is why the skip
  // condition below checks isLoaded along with the length.
  const groups = useAtomValue(connectorGroupsAtom);
  // Holds the outcome of the latest attempt on any card: a failure allows skipping, and a later
  // success takes that back, at which point the connection itself should open Continue.
  const [hasConnectFailed, setHasConnectFailed] = useState(false);
  // Outlook gives true; Slack, which isn't in a suite, and the team's storage alone give false. A
  // connection without a type doesn't count either, as the empty text isn't in the list.
  const isConnected = connections.some((connection) => {
    const type = typeOfEntry(connection) ?? '';
    // The team's own storage is there for everybody.
    return type !== 'havlund' && suiteTypes.includes(type);
  });
  // Nobody stays here because of somebody else's failure.
  const canSkip =
    isOptional || failure !== undefined || hasConnectFailed || (isLoaded && groups.length === 0);
  // Only opens the dialog. Nothing is reported and the step stays until the user confirms, so
  // closing the dialog leaves no trace of a skip.
  const skip = () => {
    // The dialog lives outside this step and wouldn't go away with it, so it is closed before
    // moving on.
    const confirm = () => {
      hideModal();
      reportPlainQepEvent(stepSkipEvent(common));
      onNext();
    };
    showModal(<SkipAppSuiteModal onConfirmSkip={confirm} onRequestClose={hideModal} />);
  };
  // The skip button also disappears once a suite is connected, because Continue is open then.
  // Cards are upright only from two suites on, when they stand beside each other.
  return (
    <HalvesFrame
      title={t('onboarding_app_suite_title')}
      text={t('onboarding_app_suite_description')}
      scene={<SuiteScene isRecommended={isOptional} />}
      onSubmit={onNext}
      foot={
        <OnboardingStepFooter
          place={place}
          stepName={stepName}
          isNextDisabled={!isConnected}
          whyDisabled={t('onboarding_connector_required_tooltip')}
        >
          {canSkip && !isConnected && (
            <Button variant="borderless" size="large" onClick={skip}>
              {t('onboarding_skip_connect_later')}
            </Button>
          )}
        </OnboardingStepFooter>
      }
    >
      {failure && <AppsFailure failure={failure} onRetry={retry} />}
      {isLoaded && (
        <div className={styles.suites}>
          {groups.map((group) => (
            <AppSuiteGroupCard
              key={group.groupId}
              group={group}
              isUpright={groups.length > 1}
              onOutcome={(isSuccess) => setHasConnectFailed(!isSuccess)}
            />
          ))}
        </div>
      )}
      <PrivacyNote />
    </HalvesFrame>
  );
}
