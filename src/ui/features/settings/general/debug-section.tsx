import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { ButtonRow, SettingsSection } from '../rows/settings-rows.tsx';

/** For those who work on the product: where their own tab is. */
export function DebugSection() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  return (
    <SettingsSection title={t('settings_section_debug')}>
      <ButtonRow
        label={t('settings_debug_moved_note')}
        onClick={() => void navigate('/settings/developer')}
      />
    </SettingsSection>
  );
}
