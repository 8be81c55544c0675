/*
 * Puts together the general tab of the settings from its sections. Which of them show is decided
 * mostly by the visibility flags; the account section depends on the embedding instead, and the
 * calculator section is rendered without a condition here. Theme and motion are drawn in place
 * from the two settings read here, and a choice goes back through set. The preference rows are
 * given just the name of their setting, while the remaining sections get no props and look after
 * themselves.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { getEnvironmentContext, isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import type { Appearance } from '#services/settings/contract.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { useSettingsSectionVisibility } from '#ui/shell/settings-section-visibility.ts';
import { ExtensionSection } from '../extension/extension-section.tsx';
import { SecuritySection } from '../extension/security-section.tsx';
import { RadioRows } from '../rows/radio-rows.tsx';
import { SettingCheckboxRow } from '../rows/setting-checkbox-row.tsx';
import { SettingsSection } from '../rows/settings-rows.tsx';
import { AccountSection } from './account-section.tsx';
import { CalculatorSection } from './calculator-section.tsx';
import { DebugSection } from './debug-section.tsx';
import { LanguageSection } from './language-section.tsx';
import { MoreSection } from './more-section.tsx';

/** How the application looks and behaves. */
export function Tab() {
  const { t } = useTranslation();
  // Despite their names neither setting is a boolean: both hold an Appearance number. For the
  // theme 2 follows the system, 0 is light and 1 is dark; for motion 2 is automatic, 0 is full and
  // 1 is reduced. Treating them as true or false would mix up 1 and 2.
  const { settings, set } = useSettings('enableDarkMode', 'enableReducedMotion');
  const { general: sections } = useSettingsSectionVisibility();
  // Governs a single row of the preferences. It is read up here because a hook may not come after
  // the early return below.
  const hasMeetingStatusBar = useFeatureEnabled('vesk_2026_03_10_meeting_status_bar');
  // Those that open files of the cloud by their links.
  const hasOfficeApps = getEnvironmentContext()?.platform !== 'linux';
  // Until the settings have arrived the whole tab stays empty, including sections that don't need
  // these two. That way no radio row is drawn without a value.
  if (!settings) return null;

  // The flags act on whole sections, so the rows for office apps and for the meeting bar also need
  // sections.preferences. The office row is left out on Linux alone: with no environment context
  // the comparison still holds, and the row shows.
  return (
    <>
      {/* Programs that hold our pages have no other way there. */}
      {isEmbeddedDesktopExperience() && <AccountSection />}
      {sections.theme && (
        <SettingsSection title={t('settings_section_theme')}>
          <RadioRows<Appearance>
            aria-label={t('settings_section_theme')}
            value={settings.enableDarkMode}
            onChange={(value) => void set('enableDarkMode', value)}
            options={[
              {
                value: 2,
                label: t('settings_theme_system'),
                'aria-label': t('settings_theme_aria_label_system'),
              },
              {
                value: 0,
                label: t('settings_theme_light'),
                'aria-label': t('settings_theme_aria_label_light'),
              },
              {
                value: 1,
                label: t('settings_theme_dark'),
                'aria-label': t('settings_theme_aria_label_dark'),
              },
            ]}
          />
        </SettingsSection>
      )}
      {sections.motion && (
        <SettingsSection title={t('settings_section_motion')}>
          <RadioRows<Appearance>
            aria-label={t('settings_section_motion')}
            value={settings.enableReducedMotion}
            onChange={(value) => void set('enableReducedMotion', value)}
            options={[
              {
                value: 2,
                label: t('settings_motion_auto'),
                'aria-label': t('settings_motion_aria_label_auto'),
              },
              {
                value: 0,
                label: t('settings_motion_full_motion'),
                'aria-label': t('settings_motion_aria_label_full_motion'),
              },
              {
                value: 1,
                label: t('settings_motion_reduce'),
                'aria-label': t('settings_motion_aria_label_reduce'),
              },
            ]}
          />
        </SettingsSection>
      )}
      {sections.locale && <LanguageSection />}
      <CalculatorSection />
      {sections.preferences && (
        <SettingsSection title={t('settings_section_preferences')}>
          <SettingCheckboxRow
            setting="hideAppOnStartup"
            isInverted
            label={t('settings_hide_app_on_start')}
          />
          {hasOfficeApps && (
            <SettingCheckboxRow
              setting="openFilesInDesktopAppsV2"
              label={t('settings_open_files_in_desktop_apps')}
            />
          )}
          <SettingCheckboxRow
            setting="disableStackChatAutoOpen"
            label={t('settings_disable_stack_chat_auto_open')}
          />
          {hasMeetingStatusBar && (
            <SettingCheckboxRow
              setting="meetingStatusBar"
              label={t('settings_meeting_status_bar')}
            />
          )}
        </SettingsSection>
      )}
      {sections.extension && <ExtensionSection />}
      {sections.security && <SecuritySection />}
      {sections.debug && <DebugSection />}
      {sections.more && <MoreSection />}
    </>
  );
}
