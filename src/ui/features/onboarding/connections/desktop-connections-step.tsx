/*
 * Offers browser profiles and local folders side by side where the surface is the desktop, and
 * connector buttons elsewhere. The step owns the profile selection: the browser part reports
 * changes upwards, and submit writes the last of them, reports the events and calls onNext. Folder
 * choices bypass that submit; the folder button reads them from useLocalFolders and opens a modal
 * with their grid.
 */
import { useEffect, useState } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Apps } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { setSetting } from '#ui/page/settings/settings-store.ts';
import type { StepProps } from '../flow/use-desktop-onboarding-steps.ts';
import * as tileStyles from '../frame/choice-tile.css.ts';
import { OnboardingStepFooter } from '../frame/onboarding-step-footer.tsx';
import { OnboardingStepLayout } from '../frame/onboarding-step-layout.tsx';
import {
  browserProfilesSaveEvent,
  onboardingStepCompleteEvent,
  onboardingStepViewEvent,
} from '../onboarding-events.ts';
import { FolderGrid } from '../steps/folder-grid.tsx';
import { FolderSign } from '../steps/folder-sign.tsx';
import { OnlyYouBadge } from '../steps/only-you-badge.tsx';
import * as styles from '../steps/steps.css.ts';
import { useLocalFolders } from '../steps/use-local-folders.ts';
import { BrowserProfileConnections } from './browser-profile-connections.tsx';
import { ConnectionButton } from './connection-button.tsx';
import { ConnectionOptionsModal } from './connection-options-modal.tsx';
import { OnboardingConnectorButtons } from './onboarding-connector-buttons.tsx';
import type { ProfileSelection } from './profile-selection.ts';

const stepName = 'add_connectors';
const common = { onboardingStep: stepName, veskOnboardingVariant: 'desktop_v2' };

/** Browsers and folders on one page, or work accounts where neither can be read, for the shorter onboarding of former versions. */
export function DesktopConnectionsStep({ place, onNext }: StepProps) {
  const { t } = useTranslation();
  // Sent on mount and not again on later renders, thanks to the empty list; without it a change of
  // the selection would send one more view.
  useEffect(() => reportPlainQepEvent(onboardingStepViewEvent(common)), []);
  // Stays undefined until the browser part calls onChange. Submit tells that apart from {}: the
  // first skips the save, the second is truthy and overwrites the setting with no profiles.
  const [selection, setSelection] = useState<ProfileSelection>();
  // Without an environment context the comparison is false, and the step falls back to the
  // connector buttons.
  const isDesktop = getEnvironmentContext()?.surface === 'desktop';
  const submit = async () => {
    if (selection) {
      // The save is awaited so that a failure stops here, before any event or onNext. Object.keys
      // gives browsers and no profile names: { chrome: ['Default', 'Profile 1'] } is reported as
      // 'chrome'.
      await setSetting('browserProfiles', selection);
      reportPlainQepEvent(
        browserProfilesSaveEvent({ browserNames: Object.keys(selection).join() }),
      );
    }
    // Completion is reported also when no profile was chosen, as the step may be passed without a
    // choice.
    reportPlainQepEvent(onboardingStepCompleteEvent(common));
    onNext();
  };
  return (
    <OnboardingStepLayout
      title={t('onboarding_connectors_title')}
      subtitle={t('onboarding_connectors_description')}
      onSubmit={submit}
      foot={<OnboardingStepFooter place={place} stepName={stepName} />}
    >
      <div className={styles.pairs}>
        {isDesktop && (
          <BrowserProfileConnections selection={selection ?? {}} onChange={setSelection} />
        )}
        {isDesktop ? <FolderConnectionButton /> : <OnboardingConnectorButtons />}
        <div className={joinClasses(tileStyles.tile, tileStyles.quiet, styles.wide)}>
          <UIIcon src={Apps} width={18} height={18} />
          {t('onboarding_connectors_add_connectors')}
        </div>
      </div>
      <OnlyYouBadge />
    </OnboardingStepLayout>
  );
}

function FolderConnectionButton() {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  // One folder switched on is enough for the sign and the button to show as chosen; an empty list
  // gives false.
  const isChosen = useLocalFolders().folders.some(({ isOn }) => isOn);
  return (
    <>
      <ConnectionButton
        icon={<FolderSign isOn={isChosen} />}
        name={t('onboarding_folders')}
        description={t('onboarding_your_computer')}
        isChosen={isChosen}
        onClick={() => setIsOpen(true)}
      />
      {isOpen && (
        <ConnectionOptionsModal
          title={t('onboarding_folders')}
          description={t('onboarding_folders_description')}
          veskModal="folders"
          width={600}
          onClose={() => setIsOpen(false)}
        >
          <FolderGrid />
        </ConnectionOptionsModal>
      )}
    </>
  );
}
