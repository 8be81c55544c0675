/*
 * Lets the user choose browser profiles whose history is to be used. Each installed browser is a
 * button, and its profiles open in a dialog, where each toggle goes to the parent at once. The
 * parent owns the selection; here are just the query for the browsers and which dialog is open.
 * When the browsers become known, the profiles of the default browser are chosen in advance.
 */
import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { BrowserKey } from '#services/browser-data/contract.ts';
import {
  browserLooks,
  installedBrowsers,
  ProfilePicture,
} from '#ui/features/local-sources/entry.ts';
import { ChoiceTile } from '../frame/choice-tile.tsx';
import { browserProfileSelectEvent } from '../onboarding-events.ts';
import { browserOrder, getDefaultBrowser } from '../progress/default-browser.ts';
import * as styles from '../steps/steps.css.ts';
import { ConnectionButton } from './connection-button.tsx';
import { ConnectionOptionsModal } from './connection-options-modal.tsx';
import {
  countProfiles,
  type ProfileSelection,
  withProfiles,
  withToggled,
} from './profile-selection.ts';

export interface BrowserProfileConnectionsProps {
  selection: ProfileSelection;
  onChange: (selection: ProfileSelection) => void;
}

/** The browsers of this machine. Behind each are its profiles. */
export function BrowserProfileConnections({ selection, onChange }: BrowserProfileConnectionsProps) {
  const { t } = useTranslation();
  const { data, refetch } = useQuery(installedBrowsers);
  const [opened, setOpened] = useState<BrowserKey>();
  // An effect event, so it works with the selection and the onChange of the latest render without
  // making the effect below run again when they change.
  const chooseAll = useEffectEvent((browser: BrowserKey, names: readonly string[]) =>
    onChange(withProfiles(selection, browser, names)),
  );
  // Turns true once and stays so during a refetch, so new data doesn't choose again what the user
  // has taken out. If the data is cached, the effect runs on mount.
  const isKnown = data !== undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, with the profiles of that moment.
  useEffect(() => {
    const browser = getDefaultBrowser();
    // No default browser, or one without profiles, leaves the selection as it is.
    if (!browser || !data?.[browser]?.length) return;
    chooseAll(
      browser,
      data[browser].map((it) => it.profileName),
    );
  }, [isKnown]);

  // Without a browser it closes the dialog. The profiles are read again both on opening and on
  // closing, so one added meanwhile in the browser can appear.
  const show = (browser?: BrowserKey) => {
    setOpened(browser);
    void refetch();
  };
  return (
    <>
      {browserOrder.map(
        (browser) =>
          data?.[browser] && (
            <ConnectionButton
              key={browser}
              icon={browserLooks[browser].icon}
              name={browserLooks[browser].name}
              description={t('onboarding_your_browser_history')}
              isChosen={selection[browser] !== undefined}
              onClick={() => show(browser)}
            />
          ),
      )}
      {opened && (
        <ConnectionOptionsModal
          title={t('onboarding_your_extension_profiles', {
            browserName: browserLooks[opened].name,
          })}
          description={t('onboarding_your_extension_profiles_subtitle')}
          veskModal="browser_profile"
          width={500}
          onClose={() => show()}
        >
          <div className={styles.list}>
            {data?.[opened]?.map((profile) => (
              <ChoiceTile
                key={profile.profileName}
                name={profile.userName || profile.profileName}
                detail={profile.userEmail}
                icon={<ProfilePicture profile={profile} />}
                checked={selection[opened]?.includes(profile.profileName) ?? false}
                onChange={() => {
                  // The next selection is worked out first, because the prop still holds the old
                  // one; the event has to count the profiles after the click.
                  const next = withToggled(selection, opened, profile.profileName);
                  const numberOfSelectedItems = countProfiles(next);
                  reportPlainQepEvent(
                    browserProfileSelectEvent({ browserName: opened, numberOfSelectedItems }),
                  );
                  onChange(next);
                }}
              />
            ))}
          </div>
        </ConnectionOptionsModal>
      )}
    </>
  );
}
