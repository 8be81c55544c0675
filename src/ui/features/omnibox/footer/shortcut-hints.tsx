import { useTranslation } from '#i18n/use-translation.ts';
import { getNearestPlatform } from '#runtime/environment.ts';
import { Keycap } from '#ui/design/keycap/keycap.tsx';
import { keycapSymbol } from '#ui/features/results/entry.ts';
import type { Hint } from './choose-hints.ts';
import * as styles from './shortcut-hints.css.ts';

/** The line below the list: which keys do what. */
export function ShortcutHints({ hints }: { hints: readonly Hint[] }) {
  const { t } = useTranslation();
  return (
    <div className={styles.footer}>
      {hints.map(({ id, keys, labelKey }) => (
        <span key={id} className={styles.hint} data-hint={id}>
          <Keys keys={keys} />
          {t(labelKey)}
        </span>
      ))}
    </div>
  );
}

/** The keys as the keyboard of this machine calls them. */
function Keys({ keys }: { keys: string }) {
  const platform = getNearestPlatform();
  const names = keys.split('+').map((key) => {
    const name = key
      .toLowerCase()
      .replace('commandorcontrol', platform === 'darwin' ? 'command' : 'ctrl');
    return keycapSymbol(name, platform) ?? (key === 'enter' ? '⏎' : key);
  });
  const shown = platform === 'darwin' ? names.join('') : names.join(' + ');
  return (
    <Keycap size="xsmall" variant="outline" symbol={shown} withAccessibleLabel={names.join(' ')} />
  );
}
