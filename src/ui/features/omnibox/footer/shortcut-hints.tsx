/*
 * Draws a footer strip: the badge in a span of its own, then one entry per hint with its keys in a
 * keycap and its translated label. Nothing is stored or handled here; the hints arrive as a prop
 * and keep their order.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Keycap } from '#ui/design/keycap/keycap.tsx';
import { getShortcutText } from '#ui/features/results/entry.ts';
import { MagicFlagsBadge } from '#ui/page/flags/magic-flags-badge.tsx';
import type { Hint } from './choose-hints.ts';
import * as styles from './shortcut-hints.css.ts';

/** The line below the list: which keys do what. */
export function ShortcutHints({ hints }: { hints: readonly Hint[] }) {
  const { t } = useTranslation();
  return (
    <div className={styles.footer}>
      <span className={styles.warnings}>
        <MagicFlagsBadge placement="right" />
      </span>
      {hints.map(({ id, keys, labelKey }) => (
        <span key={id} className={styles.hint} data-hint={id}>
          <ShortcutKeys keys={keys} />
          {t(labelKey)}
        </span>
      ))}
    </div>
  );
}

/** The keys as the keyboard of this machine calls them. */
export function ShortcutKeys({ keys }: { keys: string }) {
  const text = getShortcutText(keys);
  // The label for assistive technology drops the plus signs, so "Ctrl + K" becomes "Ctrl K".
  return (
    <Keycap
      size="xsmall"
      variant="outline"
      symbol={text}
      withAccessibleLabel={text.replaceAll(' + ', ' ')}
    />
  );
}
