/*
 * Shows the profiles of the offered browser as tiles and stores which of them may be read. Two
 * queries supply the browser and its profiles, and the settings supply an earlier choice. The
 * user's own changes live in component state until the form is submitted; then the choice is
 * stored profile by profile, the events are reported and the next step follows. A failure keeps
 * the user here with a message.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { getBrowserDisplayName, getBrowserIcon } from '#ui/features/connectors/entry.ts';
import { installedBrowsers, ProfilePicture } from '#ui/features/local-sources/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import type { StepProps } from '../flow/use-desktop-onboarding-steps.ts';
import { ChoiceTile } from '../frame/choice-tile.tsx';
import { OnboardingStepFooter } from '../frame/onboarding-step-footer.tsx';
import { OnboardingStepLayout } from '../frame/onboarding-step-layout.tsx';
import {
  browserProfileSelectEvent,
  browserProfilesSaveEvent,
  onboardingStepCompleteEvent,
  onboardingStepViewEvent,
} from '../onboarding-events.ts';
import { offeredBrowser } from '../progress/default-browser.ts';
import * as styles from './steps.css.ts';

const log = tagged('desktop-onboarding');
const stepName = 'browser_profiles';
/**
 * Goes into both the view and the completion event, so the two name the same step and variant.
 */
const common = { onboardingStep: stepName, veskOnboardingVariant: 'desktop_v3' };

/** Asks from which profiles of the user's browser history and bookmarks are read. */
export function BrowserProfilesStep({ place, onNext }: StepProps) {
  const { t } = useTranslation();
  useEffect(() => reportPlainQepEvent(onboardingStepViewEvent(common)), []);
  const { data: offered } = useQuery(offeredBrowser);
  const browser = offered ?? 'chrome';
  const { data, isPending: isReading } = useQuery(installedBrowsers);
  const isPending = !offered || isReading;
  // Looks up the offered browser and not the fallback, so Chrome's profiles don't flash up before
  // another browser is known.
  const profiles = (offered && data?.[offered]) ?? [];
  const { settings } = useSettings('browserProfiles');
  const stored = settings?.browserProfiles?.[browser];
  const [ownChoice, setOwnChoice] = useState<readonly string[]>();
  const [isSaving, setIsSaving] = useState(false);
  const all = profiles.map(({ profileName }) => profileName);
  // The user's own choice wins from the first click on. Before that an earlier choice counts, less
  // the profiles that are gone: of A, B and C with B and X stored, only B is ticked. Where no list
  // is stored, all are.
  const chosen =
    ownChoice ?? (Array.isArray(stored) ? all.filter((name) => stored.includes(name)) : all);

  const toggle = (name: string) => {
    // Starts from what is shown and not from ownChoice, which is undefined until the first click.
    // So the first click keeps the other preselected profiles.
    const next = chosen.includes(name)
      ? chosen.filter((other) => other !== name)
      : [...chosen, name];
    setOwnChoice(next);
    const event = { browserName: browser, numberOfSelectedItems: next.length };
    reportPlainQepEvent(browserProfileSelectEvent(event));
  };
  const submit = async () => {
    // Without the settings, chosen would fall back to all profiles, and storing that would
    // override an earlier choice. The last check keeps a second submit from running beside the
    // first.
    if (isPending || !settings || isSaving) return;
    setIsSaving(true);
    try {
      // One by one: what was chosen of other browsers stays.
      for (const name of all) {
        // Profiles that aren't ticked are sent too, with false, so that an earlier choice is taken
        // back. If a call fails, those before it may already be stored; another submit goes
        // through all of them again.
        await getp('pelloc-browser-data').chooseProfile(browser, name, chosen.includes(name));
      }
    } catch (error) {
      log.errorRemoteNoPii('The chosen browser profiles were not stored', error);
      showSnackbar({ title: t('generic_error_message') });
      return setIsSaving(false);
    }
    // Serves only the event, which names the browsers with an entry: with Edge in the settings and
    // Firefox offered, it reports "edge,firefox". This browser is named even when nothing of it is
    // ticked.
    const browsers = { ...settings.browserProfiles, [browser]: chosen };
    reportPlainQepEvent(browserProfilesSaveEvent({ browserNames: Object.keys(browsers).join() }));
    reportPlainQepEvent(onboardingStepCompleteEvent(common));
    onNext();
  };
  const Logo = getBrowserIcon(browser);
  const browserName = getBrowserDisplayName(browser);
  return (
    <OnboardingStepLayout
      picture={<Logo size={56} />}
      title={t('desktop_onboarding_browser_profiles_title', { browserName })}
      subtitle={t('desktop_onboarding_browser_profiles_subtitle')}
      onSubmit={submit}
      foot={
        <OnboardingStepFooter
          place={place}
          stepName={stepName}
          isNextDisabled={isPending || !settings}
          isNextLoading={isSaving}
        />
      }
    >
      <fieldset
        className={styles.list}
        aria-label={t('desktop_onboarding_browser_profiles_selection')}
      >
        {settings &&
          profiles.map((profile) => {
            // The profile name identifies a tile and is what gets stored. User name and address
            // are for display, and an empty one gives way to the profile name.
            const { profileName, userName, userEmail } = profile;
            return (
              <ChoiceTile
                key={profileName}
                icon={<ProfilePicture profile={profile} size="large" />}
                name={userName || profileName}
                detail={userEmail || profileName}
                checked={chosen.includes(profileName)}
                onChange={() => toggle(profileName)}
              />
            );
          })}
      </fieldset>
    </OnboardingStepLayout>
  );
}
