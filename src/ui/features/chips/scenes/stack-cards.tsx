/*
 * Draws three slightly fanned cards, each with a sign and two bars in place of text.
 */
import { StackSign } from '#ui/design/stack-sign/stack-sign.tsx';
import * as styles from './scenes.css.ts';

/**
 * Signs and, within a card, widths are also React keys, so they must differ. A bar has room for 64
 * pixels: a stack of 84 less 10 of padding on each side.
 */
const stacks = [
  { color: 4, sign: '📐', lines: [52, 36] },
  { color: 1, sign: '🌊', lines: [64, 44] },
  { color: 6, sign: '🚀', lines: [48, 58] },
];

/** What belongs together, in one place. */
export function StackCards({ label }: { label?: string }) {
  // An empty label counts as none and hides the picture.
  return (
    <div
      {...(label ? { role: 'img', 'aria-label': label } : { 'aria-hidden': true })}
      className={styles.stacks}
    >
      {stacks.map(({ color, sign, lines }) => (
        <div key={sign} className={styles.stack}>
          <StackSign color={color} size={32}>
            {sign}
          </StackSign>
          {lines.map((width) => (
            <span key={width} className={styles.textLine} style={{ width }} />
          ))}
        </div>
      ))}
    </div>
  );
}
