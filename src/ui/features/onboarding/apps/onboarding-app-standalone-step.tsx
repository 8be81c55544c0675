/*
 * Shows an onboarding step in which the user connects single apps, with the well-known ones first.
 * The apps and connections come from one hook and the connect and disconnect actions from another;
 * the step sorts the apps, cuts the list and passes both to the grid. Continue needs loaded apps
 * and a connection outside the suites, while connecting later is possible at any time, even when
 * loading has failed.
 */
import { useEffect, useState } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { ChevronDown } from '#ui/design/icons/component-glyphs.ts';
import { ChevronUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { typeOfEntry, useRowActions } from '#ui/features/connectors/entry.ts';
import { PrivacyNote } from '../dialogs/privacy-note.tsx';
import type { StepProps } from '../flow/use-desktop-onboarding-steps.ts';
import { HalvesFrame } from '../frame/halves-frame.tsx';
import { OnboardingStepFooter } from '../frame/onboarding-step-footer.tsx';
import { onboardingStepViewEvent, stepSkipEvent } from '../onboarding-events.ts';
import { leadingFirst, suiteTypes } from './app-order.ts';
import { AppsFailure } from './apps-failure.tsx';
import { AppsScene } from './apps-scene.tsx';
import { ConnectorTileGrid } from './connector-tile-grid.tsx';
import { useApps } from './use-apps.ts';

const stepName = 'app_standalone';
/**
 * Sent with both the view and the skip event, so the two can be matched to the same step.
 */
const common = { onboardingStep: stepName, veskOnboardingVariant: 'self_serve_v3' };
/**
 * Kept outside the component, so the hook gets the same object on every rendering.
 */
const options = { eventProps: { featureLine: 'onboarding' } } as const;
/** The others come when the user asks for them. */
const firstCount = 6;

/** Offers the apps that don't belong to a suite. */
export function OnboardingAppStandaloneStep({ place, onNext }: StepProps) {
  const { t } = useTranslation();
  // The empty dependency list ties the report to mounting: expanding the list or connecting an app
  // doesn't send it again.
  useEffect(() => reportPlainQepEvent(onboardingStepViewEvent(common)), []);
  const { apps, connections, isLoaded, failure, retry } = useApps();
  // The prompts are taken out because they are rendered once beside the frame, while the grid
  // needs just the actions.
  const { prompts, ...actions } = useRowActions(options);
  const [showsAll, setShowsAll] = useState(false);
  // Sorting happens before the cut to six, so a well-known app from far down the list still shows
  // without expanding. The button for more appears from seven entries on.
  const sorted = leadingFirst(apps, typeOfEntry);
  // Gmail alone gives false, Gmail and Slack give true. A connection without a type becomes an
  // empty text, which isn't in the suite list, and so it counts as connected here.
  const isConnected = connections.some((it) => !suiteTypes.includes(typeOfEntry(it) ?? ''));
  // Goes on at once, without asking. The skip is reported first, since onNext may take this step
  // off the screen.
  const skip = () => {
    reportPlainQepEvent(stepSkipEvent(common));
    onNext();
  };
  return (
    <>
      <HalvesFrame
        title={t('onboarding_app_standalone_title')}
        text={t('onboarding_app_standalone_description_connectorless')}
        scene={<AppsScene />}
        onSubmit={onNext}
        foot={
          <OnboardingStepFooter
            place={place}
            stepName={stepName}
            isNextDisabled={!isLoaded || !isConnected}
          >
            <Button variant="borderless" size="large" onClick={skip}>
              {t('onboarding_set_up_connect_later')}
            </Button>
          </OnboardingStepFooter>
        }
      >
        {failure && <AppsFailure failure={failure} onRetry={retry} />}
        {isLoaded && (
          <>
            <ConnectorTileGrid
              apps={showsAll ? sorted : sorted.slice(0, firstCount)}
              actions={actions}
            />
            {sorted.length > firstCount && (
              <Button
                variant="transparent"
                size="small"
                hasUnderline={false}
                aria-expanded={showsAll}
                withIconEnd={<UIIcon src={showsAll ? ChevronUp : ChevronDown} size="small" />}
                onClick={() => setShowsAll(!showsAll)}
              >
                {t(
                  showsAll
                    ? 'onboarding_app_standalone_show_less'
                    : 'onboarding_app_standalone_show_more',
                )}
              </Button>
            )}
          </>
        )}
        <PrivacyNote />
      </HalvesFrame>
      {prompts}
    </>
  );
}
