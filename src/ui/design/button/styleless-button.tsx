import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { stylelessButton } from './styleless-button.css.ts';

/** A button without a look of its own, for components that bring theirs. */
export function StylelessButton({ className, ...others }: ComponentPropsWithRef<'button'>) {
  return (
    <button
      type="button"
      {...others}
      className={joinClasses('tvm-StylelessButton', stylelessButton, className)}
    />
  );
}
StylelessButton.displayName = 'StylelessButton';
