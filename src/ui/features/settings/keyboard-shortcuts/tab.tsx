import { useTranslation } from '#i18n/use-translation.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { ShortcutRow } from './shortcut-row.tsx';

/** The keys that call up the windows. */
export function Tab() {
  const { t } = useTranslation();
  const { settings } = useSettings('appShortcut', 'persistentAppShortcut');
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
