import { useEffect } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import type { StepProps } from '../flow/use-onboarding-flow.ts';
import { StepFoot } from '../frame/step-foot.tsx';
import { StepFrame } from '../frame/step-frame.tsx';
import { onboardingStepCompleteEvent, onboardingStepViewEvent } from '../onboarding-events.ts';
import { FolderGrid } from './folder-grid.tsx';
import { FolderSign } from './folder-sign.tsx';
import { OnlyYouNote } from './only-you-note.tsx';
import { useExtensionInstall } from './use-extension-install.ts';

const log = tagged('desktop-onboarding');
const stepName = 'add_local_files';
const common = { onboardingStep: stepName, veskOnboardingVariant: 'desktop_v3' };

/** Asks which folders are searched. Each choice counts at once. */
export function LocalFilesStep({ place, onNext }: StepProps) {
  const { t } = useTranslation();
  useEffect(() => reportPlainQepEvent(onboardingStepViewEvent(common)), []);
  useExtensionInstall('local files');
  const { settings } = useSettings('localFiles');
  const { systemDirectories = [], customDirectories = [] } = settings?.localFiles ?? {};
  const submit = () => {
    const numFoldersChecked = [...systemDirectories, ...customDirectories].filter(
      ({ enabled }) => enabled,
    ).length;
    if (numFoldersChecked > 0) {
      getp('local-file-settings')
        .toggleLocalFilesEnabled(true)
        .catch((error: unknown) => log.errorRemoteNoPii('Local files stay off', error));
    }
    reportPlainQepEvent(onboardingStepCompleteEvent({ ...common, numFoldersChecked }));
    onNext();
  };
  return (
    <StepFrame
      picture={<FolderSign isOn size={64} />}
      title={t('desktop_onboarding_local_files_title')}
      subtitle={t('desktop_onboarding_local_files_subtitle')}
      onSubmit={submit}
      foot={<StepFoot place={place} stepName={stepName} />}
    >
      <FolderGrid />
      <OnlyYouNote />
    </StepFrame>
  );
}
