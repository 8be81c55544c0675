/*
 * Lists the keyboard shortcuts: two that the user can change, followed by those of the navigation,
 * which are only displayed. Each editable row is handed the other editable one and the fixed ones
 * as others, so that its recorder can refuse a combination that is already taken.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { defaultShortcuts } from '#runtime/default-shortcuts.ts';
import { isWithoutDisplay } from '#runtime/environment.ts';
import { KeyCombination } from '#ui/page/key-combination.tsx';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { features } from '#ui/shell/feature.ts';
import { ActionRow, SettingsSection } from '../rows/settings-rows.tsx';
import { ShortcutRow } from './shortcut-row.tsx';

/** Shortcuts of the navigation, which stay as they are. */
const fixed = features.flatMap(({ navigationRow: row }) =>
  row?.shortcut ? [{ labelKey: row.labelKey, shortcut: row.shortcut }] : [],
);

/** The keys that call up the windows, and those that work in them. */
export function Tab() {
  const { t } = useTranslation();
  const { settings } = useSettings('appShortcut', 'persistentAppShortcut');
  // Until the settings are there nothing is drawn, so no default passes for the user's own choice.
  if (!settings) return null;
  // The || also replaces an empty stored shortcut with the default, which ?? would let through.
  const launcher = {
    setting: 'appShortcut',
    label: t('app_shortcut_launcher'),
    shortcut: settings.appShortcut || defaultShortcuts.appShortcut,
  } as const;
  const main = {
    setting: 'persistentAppShortcut',
    label: t('app_shortcut_persistent'),
    shortcut: settings.persistentAppShortcut || defaultShortcuts.persistentAppShortcut,
  } as const;
  // The labels are translated here because t exists only inside a component, while fixed is built
  // once when the module loads.
  const inPages = fixed.map(({ labelKey, shortcut }) => ({ label: t(labelKey), shortcut }));
  return (
    <SettingsSection title={t('settings_keyboard_shortcuts')}>
      {!isWithoutDisplay() && (
        <>
          <ShortcutRow {...launcher} others={[main, ...inPages]} />
          <ShortcutRow {...main} others={[launcher, ...inPages]} />
        </>
      )}
      {inPages.map(({ label, shortcut }) => (
        <ActionRow key={label} label={label}>
          <KeyCombination accelerator={shortcut} />
        </ActionRow>
      ))}
    </SettingsSection>
  );
}
