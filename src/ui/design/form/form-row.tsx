import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { formRow } from './form-row.css.ts';

export interface FormRowProps extends ComponentPropsWithRef<'div'> {
  /** Lays the rows inside side by side. */
  split?: boolean;
  /** What the row holds: a field, a control with its label, or buttons. */
  variant?: 'field' | 'control' | 'button';
  /** At the end of the line, as for the buttons that close a form. */
  isFooter?: boolean;
}

/** One row of a form, with the distance to the next. */
export function FormRow({
  split = false,
  variant,
  isFooter = false,
  className,
  ...others
}: FormRowProps) {
  return (
    <div
      {...others}
      className={joinClasses(
        'tvm-FormRow',
        split && 'tvm-FormRow--split',
        isFooter && 'tvm-FormRow--footer',
        variant && `tvm-FormRow--${variant}`,
        formRow({ split, footer: isFooter, variant }),
        className,
      )}
    />
  );
}
FormRow.displayName = 'FormRow';
