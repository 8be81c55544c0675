import type { CSSProperties, ReactNode } from 'react';
import * as styles from './stepper.css.ts';

export interface StepLayoutProps {
  height?: CSSProperties['height'];
  /** Buttons below the content. */
  primaryActions?: ReactNode;
  /** A quiet text at the end of their line. */
  withCounter?: ReactNode;
  children?: ReactNode;
}

/** The content of a step, its actions and how far it is. */
export function StepLayout({ height, primaryActions, withCounter, children }: StepLayoutProps) {
  return (
    <div className={styles.step} style={{ height }}>
      <div className={styles.body}>{children}</div>
      <div className={styles.footer}>
        {primaryActions}
        {withCounter && <div className={styles.counter}>{withCounter}</div>}
      </div>
    </div>
  );
}
StepLayout.displayName = 'StepLayout';
