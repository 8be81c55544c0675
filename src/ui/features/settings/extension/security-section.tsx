/*
 * Shows the row for clearing the browsing history, followed by the rows that other features
 * register for the security section.
 */
import { lazy, Suspense } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { features } from '#ui/shell/feature.ts';
import { ActionRow, SettingsSection } from '../rows/settings-rows.tsx';
import { ClearBrowsingHistory } from './clear-browsing-history.tsx';

/**
 * Built once when the module loads: a lazy component made during rendering would be a new type
 * each time and lose its state. lazy expects a default export, so Row is handed over under that
 * name. Features without settingsRows add nothing.
 */
const rowsOfFeatures = features
  .flatMap(({ settingsRows = [] }) => settingsRows)
  .filter(({ section }) => section === 'security')
  .map(({ id, load }) => ({ id, Row: lazy(async () => ({ default: (await load()).Row })) }));

/** What the cloud has of the user, by the browser extension and otherwise. */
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
      <Suspense>
        {rowsOfFeatures.map(({ id, Row }) => (
          <Row key={id} />
        ))}
      </Suspense>
    </SettingsSection>
  );
}
