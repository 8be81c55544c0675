import { useTranslation } from '#i18n/use-translation.ts';
import { ActionRow, SettingsSection } from '../rows/settings-rows.tsx';
import { ClearBrowsingHistory } from './clear-browsing-history.tsx';

/** What the cloud knows by the browser extension. */
export function SecuritySection() {
  const { t } = useTranslation();
  return (
    <SettingsSection title={t('settings_section_security')}>
      <ActionRow
        label={t('settings_clear_browsing_history')}
        subtitle={t('settings_clear_browsing_history_subtext')}
      >
        <ClearBrowsingHistory />
      </ActionRow>
    </SettingsSection>
  );
}
