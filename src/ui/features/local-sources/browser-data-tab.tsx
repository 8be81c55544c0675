import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Box } from '#ui/design/layout/box.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { CheckboxRow, SettingsSection } from '#ui/features/settings/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { Browsers } from './browsers.tsx';
import { browserLooks, ProfilePicture } from './installed-browsers.tsx';

/** From which browser profiles history and bookmarks are read. */
export function Tab() {
  const { t } = useTranslation();
  const { settings } = useSettings('browserProfiles');
  if (!settings) return null;
  const isChosen = (browser: string, profileName: string) => {
    const names = settings.browserProfiles?.[browser];
    return Array.isArray(names) && names.includes(profileName);
  };
  return (
    <>
      <Box paddingTop="16">
        <Text color="subtle">{t('browser_data_settings_description')}</Text>
      </Box>
      <Browsers
        loadingTitle={t('loading_browser_profiles')}
        errorTitle={t('loading_browser_profiles_error')}
      >
        {(browsers) =>
          browsers.map(([browser, profiles]) => (
            <SettingsSection
              key={browser}
              title={browserLooks[browser].name}
              icon={browserLooks[browser].icon}
            >
              {profiles.map((profile) => {
                const { profileName, userName, userEmail } = profile;
                return (
                  <CheckboxRow
                    key={profileName}
                    label={userName || profileName}
                    subtitle={userEmail || profileName}
                    icon={<ProfilePicture profile={profile} />}
                    checked={isChosen(browser, profileName)}
                    onChange={(isOn) =>
                      void getp('pelloc-browser-data').chooseProfile(browser, profileName, isOn)
                    }
                  />
                );
              })}
            </SettingsSection>
          ))
        }
      </Browsers>
    </>
  );
}
