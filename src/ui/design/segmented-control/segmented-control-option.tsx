/*
 * Draws one option as a tab whose state comes entirely from the context of the control around it.
 * It reports its element and value there, reads back whether it is shown and whether Tab reaches
 * it, and sends clicks to `choose`. Outside a control the context's defaults apply, and a click
 * chooses nothing.
 */
import { type ComponentPropsWithRef, useContext, useLayoutEffect, useRef } from 'react';
import { StylelessButton } from '../button/styleless-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import { option } from './segmented-control.css.ts';
import { SegmentedControlContext, type SegmentValue } from './segmented-control-context.ts';

export interface SegmentedControlOptionProps
  extends Omit<ComponentPropsWithRef<'button'>, 'value'> {
  value: SegmentValue;
  /** What it shows. Name an icon or an avatar with `aria-label`. */
  variant?: 'text' | 'icon' | 'avatar';
}

/** One option of a `SegmentedControl`. */
export function SegmentedControlOption({
  ref,
  value,
  variant = 'text',
  onClick,
  className,
  ...others
}: SegmentedControlOptionProps) {
  const { shownValue, tabStop, choose, register } = useContext(SegmentedControlContext);
  const elementRef = useRef<HTMLButtonElement>(null);

  // A layout effect, so the element is known before the browser paints. What `register` returns
  // runs as the cleanup: a changed value is forgotten under its old name first.
  useLayoutEffect(() => {
    return elementRef.current ? register(value, elementRef.current) : undefined;
  }, [register, value]);

  return (
    <StylelessButton
      {...others}
      ref={useMergedRef(elementRef, ref)}
      role="tab"
      aria-selected={value === shownValue}
      tabIndex={value === tabStop ? 0 : -1}
      onClick={(event) => {
        onClick?.(event);
        // The caller's handler runs first and can prevent the choice by `preventDefault`.
        if (!event.defaultPrevented) choose(value);
      }}
      className={joinClasses('tvm-SegmentedControl-option', option({ variant }), className)}
    />
  );
}
SegmentedControlOption.displayName = 'SegmentedControl.Option';
