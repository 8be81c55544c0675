import type { ComponentPropsWithRef, ReactNode } from 'react';
import { StylelessButton } from '../button/styleless-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './source-tag.css.ts';

export interface SourceTagProps extends ComponentPropsWithRef<'button'> {
  /** The last word of what the source says, which the tag never leaves. */
  withWordBefore?: ReactNode;
  /** 12 pixels. */
  withIcon?: ReactNode;
  /** Such as "+2", for further sources of the same words. */
  withCount?: ReactNode;
  /** The name of the source. */
  children: ReactNode;
}

/** Names the source of the words before it, inside a running text. */
export function SourceTag({
  withWordBefore,
  withIcon,
  withCount,
  className,
  children,
  ...others
}: SourceTagProps) {
  return (
    <span className={styles.glued}>
      {withWordBefore}{' '}
      <StylelessButton {...others} className={joinClasses('tvm-SourceTag', styles.tag, className)}>
        {withIcon && <span className={styles.icon}>{withIcon}</span>}
        <span className={styles.name}>{children}</span>
        {withCount}
      </StylelessButton>
    </span>
  );
}
SourceTag.displayName = 'SourceTag';
