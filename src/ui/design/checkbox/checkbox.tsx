import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { checkbox } from './checkbox.css.ts';

export interface CheckboxProps extends Omit<ComponentPropsWithRef<'input'>, 'type' | 'size'> {
  /** Only shows a state: the row around it is what is pressed, and says the state aloud. */
  readOnly?: boolean;
}

/** Yes or no. Name it by a label: `<FormLabel variant="control" withControl={<Checkbox />}>`. */
export function Checkbox({ readOnly = false, className, ...others }: CheckboxProps) {
  return (
    <input
      {...others}
      type="checkbox"
      readOnly={readOnly}
      inert={readOnly || others.inert}
      className={joinClasses('tvm-Checkbox', checkbox, className)}
    />
  );
}
Checkbox.displayName = 'Checkbox';
