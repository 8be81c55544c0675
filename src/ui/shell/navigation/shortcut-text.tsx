import { unlocalizableString } from '#i18n/text-classes.ts';
import { getNearestPlatform } from '#runtime/environment.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import * as styles from './global-navigation.css.ts';

/** The keys of a row, quieter than keycaps: "Ctrl K". */
export function ShortcutText({ shortcut }: { shortcut: string }) {
  const control = getNearestPlatform() === 'darwin' ? '⌘' : 'Ctrl';
  return (
    <kbd className={joinClasses(styles.searchShortcutLabel, unlocalizableString)}>
      {shortcut.replace(/^(CommandOr)?Control/, control).replaceAll('+', ' ')}
    </kbd>
  );
}
