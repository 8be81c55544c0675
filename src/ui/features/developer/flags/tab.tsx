import { useTranslation } from '#i18n/use-translation.ts';
import { SettingsSection } from '#ui/features/settings/entry.ts';
import { FeatureFlagTable } from './feature-flag-table.tsx';
import { FeatureRingDebug } from './feature-ring-debug.tsx';
import { MagicFlagsEditor } from './magic-flags-editor.tsx';

/** For those who work on the product: which features are on, and which they try. */
export function Tab() {
  const { t } = useTranslation();
  return (
    <>
      <SettingsSection title={t('feature_ring')}>
        <FeatureRingDebug />
      </SettingsSection>
      <SettingsSection title="Feature flags">
        <FeatureFlagTable />
      </SettingsSection>
      <SettingsSection title="Magic flags">
        <MagicFlagsEditor />
      </SettingsSection>
    </>
  );
}
