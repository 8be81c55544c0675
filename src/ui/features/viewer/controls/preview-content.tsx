import type { ReactNode } from 'react';
import * as styles from './preview-content.css.ts';

/** The frame around every preview. */
export function PreviewContent({ children }: { children: ReactNode }) {
  return <div className={styles.frame}>{children}</div>;
}
