import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { helperText } from './form-helper-text.css.ts';

export interface FormHelperTextProps extends ComponentPropsWithRef<'div'> {
  variant?: 'default' | 'warning' | 'success' | 'alert';
  alignRight?: boolean;
  /** Puts an icon and the text side by side. */
  flex?: boolean;
}

/** Help, or what is wrong, under a field. Point to it with the field's `aria-describedby`. */
export function FormHelperText({
  variant = 'default',
  alignRight = false,
  flex = true,
  className,
  ...others
}: FormHelperTextProps) {
  return (
    <div
      {...others}
      className={joinClasses(
        'tvm-FormHelperText',
        `tvm-FormHelperText--${variant}`,
        alignRight && 'tvm-FormHelperText--alignRight',
        flex && 'tvm-FormHelperText--flex',
        helperText({ variant, alignRight, flex }),
        className,
      )}
    />
  );
}
FormHelperText.displayName = 'FormHelperText';
