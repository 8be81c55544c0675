import type { ComponentPropsWithRef, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import type { Glyph } from '../icons/glyph.tsx';
import * as styles from './badge.css.ts';

export interface BadgeProps extends ComponentPropsWithRef<'span'> {
  /** Without a text, a number or an icon the badge is a dot. */
  children?: ReactNode;
  tone?: 'neutral' | 'subtle' | 'alert' | 'success' | 'attention' | 'warning';
  /** 16 and 28 pixels high. */
  size?: 'xsmall' | 'small';
  /** An icon after the text. */
  withIconEnd?: Glyph | undefined;
}

/** A small pill that names or counts something, or a dot that points at it. */
export function Badge({
  children,
  tone = 'neutral',
  size = 'xsmall',
  withIconEnd: Icon,
  className,
  ...others
}: BadgeProps) {
  const hasChildren = Boolean(children) || children === 0;
  const isDot = !hasChildren && !Icon;
  const iconPixels = size === 'small' ? 20 : 16;
  return (
    <span
      {...others}
      className={joinClasses(
        'tvm-Badge',
        `tvm-Badge--${size}`,
        Boolean(Icon) && 'tvm-Badge--with-icon-end',
        isDot && 'tvm-Badge--no-children',
        styles.badge({ tone, size, isDot, withIconEnd: Boolean(Icon) }),
        className,
      )}
    >
      {hasChildren && <span className={styles.text}>{children}</span>}
      {Icon && (
        <span className={joinClasses('tvm-Badge-Icon', `tvm-Badge-Icon--${size}`)}>
          <span aria-hidden="true" className={styles.icon({ size })}>
            <Icon width={iconPixels} height={iconPixels} focusable="false" />
          </span>
        </span>
      )}
    </span>
  );
}
Badge.displayName = 'Badge';
