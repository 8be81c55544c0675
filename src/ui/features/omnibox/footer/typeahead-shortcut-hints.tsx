import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Keycap } from '#ui/design/keycap/keycap.tsx';
import { getShortcutText } from '#ui/features/results/entry.ts';
import { MagicFlagsBadge } from '#ui/page/flags/magic-flags-badge.tsx';
import type { Hint } from './choose-hints.ts';
import * as styles from './typeahead-shortcut-hints.css.ts';

export interface ShortcutHintsProps {
  hints: readonly Hint[];
  /** Called for hints that are about the chosen row; others can't be pressed. */
  onPress: (hint: Hint) => void;
}

/** The line below the list: which keys do what. */
export function TypeaheadShortcutHints({ hints, onPress }: ShortcutHintsProps) {
  const { t } = useTranslation();
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only leaves the keyboard where it is
    <div className={styles.footer} onMouseDown={(event) => event.preventDefault()}>
      <span className={styles.warnings}>
        <MagicFlagsBadge placement="right" />
      </span>
      {hints.map((hint) => {
        const { id, keys, labelKey, isForRow } = hint;
        const content = (
          <>
            <ShortcutKeycaps keys={keys} />
            {t(labelKey)}
          </>
        );
        return isForRow ? (
          <StylelessButton
            key={id}
            // The keyboard has the keys themselves.
            tabIndex={-1}
            className={joinClasses(styles.hint, styles.action)}
            data-hint={id}
            onClick={() => onPress(hint)}
          >
            {content}
          </StylelessButton>
        ) : (
          <span key={id} className={styles.hint} data-hint={id}>
            {content}
          </span>
        );
      })}
    </div>
  );
}

/** The keys as the keyboard of this machine calls them. */
export function ShortcutKeycaps({ keys }: { keys: string }) {
  const text = getShortcutText(keys);
  return (
    <Keycap
      size="xsmall"
      variant="outline"
      symbol={text}
      withAccessibleLabel={text.replaceAll(' + ', ' ')}
    />
  );
}
