import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { toggle } from './toggle.css.ts';

export interface ToggleProps extends Omit<ComponentPropsWithRef<'input'>, 'type' | 'size'> {
  /** Only shows a state: the row around it is what is pressed, and says the state aloud. */
  readOnly?: boolean;
}

/** A switch, for what changes at once. Name it by a label, as a check box. */
export function Toggle({ readOnly = false, className, ...others }: ToggleProps) {
  return (
    <input
      {...others}
      type="checkbox"
      // biome-ignore lint/a11y/useAriaPropsForRole: the input says by itself whether it is on
      role="switch"
      readOnly={readOnly}
      inert={readOnly || others.inert}
      className={joinClasses('tvm-Toggle', toggle, className)}
    />
  );
}
Toggle.displayName = 'Toggle';
