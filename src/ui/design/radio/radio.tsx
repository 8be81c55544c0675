import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { radio } from './radio.css.ts';

export interface RadioProps extends Omit<ComponentPropsWithRef<'input'>, 'type' | 'size'> {
  /** Only shows a state: the row around it is what is pressed, and says the state aloud. */
  readOnly?: boolean;
}

/** The mark of one choice, for rows with a layout of their own. Elsewhere take `RadioGroup`. */
export function Radio({ readOnly = false, className, ...others }: RadioProps) {
  return (
    <input
      {...others}
      type="radio"
      readOnly={readOnly}
      inert={readOnly || others.inert}
      className={joinClasses('tvm-Radio', radio, className)}
    />
  );
}
Radio.displayName = 'Radio';
