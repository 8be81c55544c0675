import type { ReactNode } from 'react';
import * as styles from './prompt-chips.css.ts';

/** Above the text of a prompt field: a chip for each thing that goes along. Draws nothing around none. */
export function PromptChips({ children }: { children: ReactNode }) {
  return <div className={styles.chips}>{children}</div>;
}
