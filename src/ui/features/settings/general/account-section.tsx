import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { ButtonRow, SettingsSection } from '../rows/settings-rows.tsx';

/** Leads to the page where users look after their account, which belongs to more than this application. */
export function AccountSection() {
  const { t } = useTranslation();
  return (
    <SettingsSection title={t('account')}>
      <ButtonRow
        label={t('manage_account')}
        subtitle={t('account_settings_description')}
        onClick={() => openExternalUrl(buildSettings.accountUrl)}
      />
    </SettingsSection>
  );
}
