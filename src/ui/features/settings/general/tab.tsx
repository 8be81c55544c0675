import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { tagged } from '#runtime/logging/logger.ts';
import type { Appearance, Switch } from '#services/settings/contract.ts';
import { RadioGroup } from '#ui/design/radio/radio-group.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { manualCheckForUpdates } from '#ui/shell/exit/exit-clients.ts';
import { useSettingsSectionVisibility } from '#ui/shell/settings-section-visibility.ts';
import { ButtonRow, CheckboxRow, SettingsSection } from '../rows/settings-rows.tsx';
import { CalculatorSection } from './calculator-section.tsx';
import { LanguageSection } from './language-section.tsx';

const log = tagged('settings');

/** How the application looks and behaves. */
export function Tab() {
  const { t } = useTranslation();
  const { settings, set } = useSettings(
    'enableDarkMode',
    'enableReducedMotion',
    'hideAppOnStartup',
    'openFilesInDesktopAppsV2',
  );
  const { general: sections } = useSettingsSectionVisibility();
  const { version } = useEnvironmentContext();
  const toSwitch = (isOn: boolean): Switch => (isOn ? 1 : 0);
  if (!settings) return null;

  return (
    <>
      <SettingsSection title={t('settings_section_theme')}>
        <RadioGroup<Appearance>
          value={settings.enableDarkMode}
          onChange={(value) => void set('enableDarkMode', value)}
          options={[
            { value: 2, label: t('settings_theme_system') },
            { value: 0, label: t('settings_theme_light') },
            { value: 1, label: t('settings_theme_dark') },
          ]}
        />
      </SettingsSection>
      {sections.motion && (
        <SettingsSection title={t('settings_section_motion')}>
          <RadioGroup<Appearance>
            value={settings.enableReducedMotion}
            onChange={(value) => void set('enableReducedMotion', value)}
            options={[
              { value: 2, label: t('settings_motion_auto') },
              { value: 0, label: t('settings_motion_full_motion') },
              { value: 1, label: t('settings_motion_reduce') },
            ]}
          />
        </SettingsSection>
      )}
      <LanguageSection />
      <CalculatorSection />
      <SettingsSection title={t('settings_section_preferences')}>
        <CheckboxRow
          label={t('settings_hide_app_on_start')}
          checked={settings.hideAppOnStartup === 0}
          onChange={(shows) => void set('hideAppOnStartup', toSwitch(!shows))}
        />
        <CheckboxRow
          label={t('settings_open_files_in_desktop_apps')}
          checked={settings.openFilesInDesktopAppsV2 === 1}
          onChange={(opens) => void set('openFilesInDesktopAppsV2', toSwitch(opens))}
        />
      </SettingsSection>
      <SettingsSection title={t('settings_section_more')}>
        <ButtonRow
          label={t('check_for_updates')}
          value={t('settings_vesk_version_copy_text', { appVersion: version })}
          onClick={() =>
            void manualCheckForUpdates().catch((error: unknown) => {
              log.warnLocal('The check for updates did not start', error);
              showSnackbar({ title: t('error_checking_update') });
            })
          }
        />
        <ButtonRow
          label={t('package_log_files')}
          onClick={() =>
            void getp('logging')
              .exportLogs()
              .catch(() => {})
          }
        />
      </SettingsSection>
    </>
  );
}
