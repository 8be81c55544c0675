import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './floating-bar.css.ts';

/**
 * What can be done with the things that are selected, over the lower edge of the positioned element
 * around it. Name it by `aria-label`.
 */
export function FloatingBar({ className, ...others }: ComponentPropsWithRef<'div'>) {
  return (
    <div className={styles.place}>
      <div
        role="toolbar"
        {...others}
        className={joinClasses('tvm-FloatingBar', styles.bar, className)}
      />
    </div>
  );
}
FloatingBar.displayName = 'FloatingBar';
