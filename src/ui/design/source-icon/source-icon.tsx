import type { ComponentPropsWithRef, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './source-icon.css.ts';

export interface SourceIconProps extends ComponentPropsWithRef<'span'> {
  /** Pixels. */
  size?: 16 | 24 | 32;
  /** The logo of the app that it comes from, where the icon shows something else. */
  withApp?: ReactNode;
  /** A logo, the icon of a file type or a person. Logos and file icons fill the size. */
  children: ReactNode;
}

/** What a thing is, and in the corner where it comes from. */
export function SourceIcon({
  size = 24,
  withApp,
  className,
  children,
  ...others
}: SourceIconProps) {
  return (
    <span
      aria-hidden="true"
      {...others}
      className={joinClasses('tvm-SourceIcon', styles.icon({ size }), className)}
    >
      <span className={styles.picture}>{children}</span>
      {withApp && (
        <span className={joinClasses('tvm-SourceIcon-app', styles.badge({ size }))}>
          <span className={styles.picture}>{withApp}</span>
        </span>
      )}
    </span>
  );
}
SourceIcon.displayName = 'SourceIcon';
