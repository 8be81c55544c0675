import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { type ScopedMode, scopedModes } from './modes.ts';
import * as styles from './moving-sign.css.ts';

/** The sign of asking, writing or organizing, in a button. It moves when the pointer comes. */
export function MovingSign({ of }: { of: ScopedMode }) {
  return <UIIcon src={scopedModes[of].sign} className={styles.sign({ of })} />;
}
