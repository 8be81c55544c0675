/*
 * Offers the two app shortcuts as a settings tab. Each row gets its own setting plus that of the
 * other row, so both combinations are known to it.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { useSettings } from '#ui/settings-store/settings-store.ts';
import type { SettingsTab } from '../settings-tab.ts';
import { ShortcutRow } from './shortcut-row.tsx';

function KeyboardShortcuts() {
  const { t } = useTranslation();
  const { settings } = useSettings('appShortcut', 'persistentAppShortcut');
  // Nothing is drawn until the settings arrive; after that a missing shortcut becomes an empty
  // string, so the rows never get undefined.
  if (!settings) return null;
  const launcher = {
    setting: 'appShortcut',
    label: t('app_shortcut_launcher'),
    shortcut: settings.appShortcut ?? '',
  } as const;
  const main = {
    setting: 'persistentAppShortcut',
    label: t('app_shortcut_persistent'),
    shortcut: settings.persistentAppShortcut ?? '',
  } as const;
  return (
    <>
      <ShortcutRow {...launcher} other={main} />
      <ShortcutRow {...main} other={launcher} />
    </>
  );
}

const tab: SettingsTab = {
  id: 'keyboard_shortcuts',
  titleKey: 'settings_keyboard_shortcuts',
  order: 20,
  Content: KeyboardShortcuts,
};

export default tab;
