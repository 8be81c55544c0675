import { getNearestPlatform } from '#runtime/environment.ts';
import * as styles from './global-navigation.css.ts';

/** The keys of a row, quieter than keycaps: "Ctrl K". */
export function ShortcutText({ shortcut }: { shortcut: string }) {
  const control = getNearestPlatform() === 'darwin' ? '⌘' : 'Ctrl';
  return (
    <kbd className={styles.searchShortcutLabel}>
      {shortcut.replace(/^(CommandOr)?Control/, control).replaceAll('+', ' ')}
    </kbd>
  );
}
