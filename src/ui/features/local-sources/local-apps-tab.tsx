import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Monitor } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Box } from '#ui/design/layout/box.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { getConnectorRegistryEntry } from '#ui/features/connectors/entry.ts';
import { CheckboxRow, SettingsSection } from '#ui/features/settings/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { Browsers } from './browsers.tsx';
import { browserLooks } from './installed-browsers.tsx';

/** Where the messages of the chat app are read on this machine. */
export function Tab() {
  const { t } = useTranslation();
  const { settings } = useSettings('wharlSlackIngestion');
  if (!settings) return null;
  const chosen = settings.wharlSlackIngestion ?? {};
  const { displayName, icon: Logo } = getConnectorRegistryEntry('slack');
  return (
    <>
      <Box paddingTop="16">
        <Text color="subtle">{t('local_apps_settings_description')}</Text>
      </Box>
      <Browsers
        loadingTitle={t('local_apps_sources_loading')}
        errorTitle={t('local_apps_sources_error')}
        needsNone
      >
        {(browsers) => (
          <SettingsSection title={displayName} icon={<Logo size={20} />}>
            <CheckboxRow
              label={t('local_apps_desktop_app')}
              icon={<UIIcon src={Monitor} width={20} />}
              checked={chosen.desktopSlackApp === true}
              onChange={(isOn) =>
                void getp('pelloc-browser-data').chooseChatSource('desktopSlackApp', isOn)
              }
            />
            {browsers.flatMap(([browser, profiles]) => {
              // Firefox keeps the data of pages in a form of its own.
              if (browser === 'firefox') return [];
              const { name, icon } = browserLooks[browser];
              const names = chosen[browser];
              return profiles.map(({ profileName, userEmail }) => (
                <CheckboxRow
                  key={`${browser}-${profileName}`}
                  label={`${name} - ${userEmail || profileName}`}
                  icon={icon}
                  checked={Array.isArray(names) && names.includes(profileName)}
                  onChange={(isOn) =>
                    void getp('pelloc-browser-data').chooseChatSource(
                      { browser, profileName },
                      isOn,
                    )
                  }
                />
              ));
            })}
          </SettingsSection>
        )}
      </Browsers>
    </>
  );
}
