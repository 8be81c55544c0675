/*
 * Shows a warning button while this window has magic flags, with a tooltip that lists each name
 * beside its value. A double click stores an empty set through the same atom that the list is read
 * from, so the badge then disappears without any state of its own.
 */
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import type { Placement } from '#ui/design/overlay/use-floating-box.ts';
import { Text } from '#ui/design/text/text.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useMagicFlags } from './magic-flags.ts';
import * as styles from './magic-flags-badge.css.ts';

/** For developers: their magic flags are in force. There is nothing while there are none. */
export function MagicFlagsBadge({ placement }: { placement?: Placement }) {
  const { list, clear } = useMagicFlags();
  // Has to come after the hook, which React needs to run on every drawing, with or without flags.
  if (list.length === 0) return null;
  return (
    <Tooltip
      placement={placement}
      ariaDescription=""
      title={
        <>
          <Text isBold color="inherit" size="small">
            Magic Flags Enabled
          </Text>
          <dl className={styles.flags}>
            {list.map(({ key, value }) => (
              <div key={key} className={styles.flag}>
                <dt>{key}</dt>
                <dd className={styles.value}>{value}</dd>
              </div>
            ))}
          </dl>
          <Text color="inherit" size="small">
            <b>Double click</b> to clear
          </Text>
        </>
      }
    >
      <IconButton
        variant="borderless"
        size="small"
        aria-label="Magic Flags Enabled"
        onDoubleClick={clear}
      >
        <UIIcon src={Warning} size="small" />
      </IconButton>
    </Tooltip>
  );
}
