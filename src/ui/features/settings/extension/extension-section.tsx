import { useTranslation } from '#i18n/use-translation.ts';
import { ActionRow, SettingsSection } from '../rows/settings-rows.tsx';
import { NewTabToggle } from './new-tab-toggle.tsx';

/** What the browser extension does in the user's browser. */
export function ExtensionSection() {
  const { t } = useTranslation();
  return (
    <SettingsSection title={t('settings_section_extension')}>
      <ActionRow
        label={t('settings_vesk_as_new_tab')}
        subtitle={t('settings_vesk_as_new_tab_subtitle')}
      >
        <NewTabToggle />
      </ActionRow>
    </SettingsSection>
  );
}
