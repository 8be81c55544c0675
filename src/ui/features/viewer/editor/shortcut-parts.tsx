import type { ReactNode } from 'react';
import * as styles from './editor.css.ts';

/** For texts that name a shortcut: "Undo <span>(Ctrl+Z)</span>". */
export const shortcutParts = {
  span: (parts: ReactNode[]) => <span className={styles.shortcut}>{parts}</span>,
};
