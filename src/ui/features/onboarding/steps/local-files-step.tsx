/*
 * Shows the folder grid as an onboarding step and reports when the step is seen and completed. The
 * grid stores the choices itself, so submitting has no folders to save: it counts the enabled ones
 * in the settings and turns the search on if there are some.
 */
import { useEffect } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import type { StepProps } from '../flow/use-desktop-onboarding-steps.ts';
import { OnboardingStepFooter } from '../frame/onboarding-step-footer.tsx';
import { OnboardingStepLayout } from '../frame/onboarding-step-layout.tsx';
import { onboardingStepCompleteEvent, onboardingStepViewEvent } from '../onboarding-events.ts';
import { FolderGrid } from './folder-grid.tsx';
import { FolderSign } from './folder-sign.tsx';
import { OnlyYouBadge } from './only-you-badge.tsx';
import { useBrowserExtensionInstall } from './use-browser-extension-install.ts';

const log = tagged('desktop-onboarding');
const stepName = 'add_local_files';
const common = { onboardingStep: stepName, veskOnboardingVariant: 'desktop_v3' };

/** Asks which folders are searched. Each choice counts at once. */
export function LocalFilesStep({ place, onNext }: StepProps) {
  const { t } = useTranslation();
  useEffect(() => reportPlainQepEvent(onboardingStepViewEvent(common)), []);
  useBrowserExtensionInstall('local files');
  const { settings } = useSettings('localFiles');
  // Until the settings are there both lists are empty, so a submit at that moment counts 0
  // folders.
  const { systemDirectories = [], customDirectories = [] } = settings?.localFiles ?? {};
  const submit = () => {
    const numFoldersChecked = [...systemDirectories, ...customDirectories].filter(
      ({ enabled }) => enabled,
    ).length;
    // With no folder enabled the switch is left as it is. The request isn't awaited: if it fails,
    // that is logged and the user still goes on.
    if (numFoldersChecked > 0) {
      getp('local-file-settings')
        .toggleLocalFilesEnabled(true)
        .catch((error: unknown) => log.errorRemoteNoPii('Local files stay off', error));
    }
    // Two system folders and one own folder enabled give 3, whatever becomes of the request above.
    reportPlainQepEvent(onboardingStepCompleteEvent({ ...common, numFoldersChecked }));
    onNext();
  };
  return (
    <OnboardingStepLayout
      picture={<FolderSign isOn size={64} />}
      title={t('desktop_onboarding_local_files_title')}
      subtitle={t('desktop_onboarding_local_files_subtitle')}
      onSubmit={submit}
      foot={<OnboardingStepFooter place={place} stepName={stepName} />}
    >
      <FolderGrid />
      <OnlyYouBadge />
    </OnboardingStepLayout>
  );
}
