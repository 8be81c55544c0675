import { getNearestPlatform } from '#runtime/environment.ts';
import { buildKeymaps } from '#ui/features/results/entry.ts';
import { ShortcutKeycaps } from '../footer/typeahead-shortcut-hints.tsx';
import * as styles from './list.css.ts';

/** The keys that search for the typed text or ask it, whichever row is chosen. */
export function IntentKeys({ action }: { action: 'commitSearchIntent' | 'commitChatIntent' }) {
  const { typeahead } = buildKeymaps(getNearestPlatform(), true);
  return (
    <span className={styles.intentKeys}>
      <ShortcutKeycaps keys={typeahead[action][0]} />
    </span>
  );
}
