import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { statusBadge } from './status-badge.css.ts';

export interface StatusBadgeProps extends ComponentPropsWithRef<'span'> {
  tone?: 'neutral' | 'attention' | 'success' | 'warning' | 'alert';
}

/** A few quiet words on how something stands. For a number that asks to be seen, take `Badge`. */
export function StatusBadge({ tone = 'neutral', className, ...others }: StatusBadgeProps) {
  return (
    <span
      {...others}
      className={joinClasses('tvm-StatusBadge', statusBadge({ tone }), className)}
    />
  );
}
StatusBadge.displayName = 'StatusBadge';
