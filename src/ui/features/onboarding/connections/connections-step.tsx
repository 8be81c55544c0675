/*
 * Lets a newcomer connect browsers and folders on the desktop, or work accounts on other surfaces,
 * in one step. Browser profiles are gathered in the state of the step and written to the settings
 * when the frame submits, followed by the events and then onNext. Folders take another path: their
 * tile opens a dialog of its own, and its mark follows useFolderChoices, not the submit.
 */
import { useEffect, useState } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Apps } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { setSetting } from '#ui/page/settings/settings-store.ts';
import type { StepProps } from '../flow/use-onboarding-flow.ts';
import * as tileStyles from '../frame/choice-tile.css.ts';
import { StepFoot } from '../frame/step-foot.tsx';
import { StepFrame } from '../frame/step-frame.tsx';
import {
  browserProfilesSaveEvent,
  onboardingStepCompleteEvent,
  onboardingStepViewEvent,
} from '../onboarding-events.ts';
import { FolderGrid } from '../steps/folder-grid.tsx';
import { FolderSign } from '../steps/folder-sign.tsx';
import { OnlyYouNote } from '../steps/only-you-note.tsx';
import * as styles from '../steps/steps.css.ts';
import { useFolderChoices } from '../steps/use-folder-choices.ts';
import { BrowserTiles } from './browser-tiles.tsx';
import { OpenerTile } from './opener-tile.tsx';
import { OptionsDialog } from './options-dialog.tsx';
import type { ProfileSelection } from './profile-selection.ts';
import { WorkAccountTiles } from './work-account-tiles.tsx';

const stepName = 'add_connectors';
const common = { onboardingStep: stepName, veskOnboardingVariant: 'desktop_v2' };

/** Browsers and folders on one page, or work accounts where neither can be read, for the shorter onboarding of former versions. */
export function ConnectionsStep({ place, onNext }: StepProps) {
  const { t } = useTranslation();
  // The empty dependency list ties the view event to mounting, so that choosing profiles, which
  // renders the step again, doesn't count as another view.
  useEffect(() => reportPlainQepEvent(onboardingStepViewEvent(common)), []);
  // Undefined means that nothing was changed, and submit then leaves the setting alone. An empty
  // object is truthy and would be saved, so the two must not be merged; the {} handed to the tiles
  // below doesn't reach this state by itself.
  const [selection, setSelection] = useState<ProfileSelection>();
  const isDesktop = getEnvironmentContext()?.surface === 'desktop';
  const submit = async () => {
    if (selection) {
      // Awaited first: if saving fails, neither event is sent and onNext isn't called. The event
      // names browsers without their profiles, so { chrome: ['Default'], firefox: ['a.work'] } is
      // reported as 'chrome,firefox'.
      await setSetting('browserProfiles', selection);
      reportPlainQepEvent(
        browserProfilesSaveEvent({ browserNames: Object.keys(selection).join() }),
      );
    }
    reportPlainQepEvent(onboardingStepCompleteEvent(common));
    onNext();
  };
  return (
    <StepFrame
      title={t('onboarding_connectors_title')}
      subtitle={t('onboarding_connectors_description')}
      onSubmit={submit}
      foot={<StepFoot place={place} stepName={stepName} />}
    >
      <div className={styles.pairs}>
        {isDesktop && <BrowserTiles selection={selection ?? {}} onChange={setSelection} />}
        {isDesktop ? <FoldersTile /> : <WorkAccountTiles />}
        <div className={joinClasses(tileStyles.tile, tileStyles.quiet, styles.wide)}>
          <UIIcon src={Apps} width={18} height={18} />
          {t('onboarding_connectors_add_connectors')}
        </div>
      </div>
      <OnlyYouNote />
    </StepFrame>
  );
}

function FoldersTile() {
  const { t } = useTranslation();
  // Closing unmounts the dialog, so whatever FolderGrid holds in its own state is lost then; the
  // tile reads the choice from the hook instead.
  const [isOpen, setIsOpen] = useState(false);
  const isChosen = useFolderChoices().folders.some(({ isOn }) => isOn);
  return (
    <>
      <OpenerTile
        icon={<FolderSign isOn={isChosen} />}
        name={t('onboarding_folders')}
        description={t('onboarding_your_computer')}
        isChosen={isChosen}
        onClick={() => setIsOpen(true)}
      />
      {isOpen && (
        <OptionsDialog
          title={t('onboarding_folders')}
          description={t('onboarding_folders_description')}
          veskModal="folders"
          width={600}
          onClose={() => setIsOpen(false)}
        >
          <FolderGrid />
        </OptionsDialog>
      )}
    </>
  );
}
