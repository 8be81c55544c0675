/*
 * Draws a list of options as native radio buttons with labels, and leaves the choice to its owner.
 * `value` decides which button is checked; choosing another calls `onChange` with that option's
 * value, and the mark follows once the owner passes it back. A shared name ties the buttons
 * together, so the browser itself handles the arrow keys.
 */
import { type ComponentPropsWithRef, type ReactNode, useId } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import * as styles from './radio.css.ts';
import { Radio } from './radio.tsx';

export interface RadioOption<Value> {
  /**
   * Serves as React key and as the end of the element's id, so it must be unique as text, too: 1
   * and '1' would collide.
   */
  value: Value;
  label: ReactNode;
  /** A quiet explanation below the label. */
  subtext?: ReactNode;
  /**
   * Adds to the group's `disabled`: an option can't stay enabled in a disabled group.
   */
  disabled?: boolean | undefined;
  /** Read aloud in place of the label. */
  'aria-label'?: string | undefined;
}

/**
 * The `onChange` of a `div` is left out because this one gives a value in place of an event, and
 * `children` because the options are drawn from data.
 */
export interface RadioGroupProps<Value extends string | number>
  extends Omit<ComponentPropsWithRef<'div'>, 'onChange' | 'children'> {
  /** The question. Without it name the group by `aria-label` or `aria-labelledby`. */
  withLegend?: ReactNode;
  options: readonly RadioOption<Value>[];
  /** Absent while no option is chosen. */
  value: Value | undefined;
  onChange: (value: Value) => void;
  disabled?: boolean;
}

/** One of several. The arrow keys choose. */
export function RadioGroup<Value extends string | number>({
  withLegend,
  options,
  value,
  onChange,
  disabled = false,
  className,
  ...others
}: RadioGroupProps<Value>) {
  // Differs for each group on the page, which keeps their choices apart. It starts the ids as
  // well: option 2 gets this name followed by `-2`.
  const name = useId();
  const legendId = `${name}-legend`;
  return (
    <div
      role="radiogroup"
      aria-labelledby={withLegend ? legendId : undefined}
      aria-disabled={disabled || undefined}
      {...others}
      className={joinClasses('tvm-RadioGroup', className)}
    >
      {withLegend && (
        <div id={legendId} className={styles.legend}>
          {withLegend}
        </div>
      )}
      {options.map((option) => (
        <label
          key={option.value}
          htmlFor={`${name}-${option.value}`}
          className={joinClasses(
            'tvm-RadioGroup-option',
            styles.option({ isDisabled: disabled || (option.disabled ?? false) }),
          )}
        >
          <Radio
            id={`${name}-${option.value}`}
            name={name}
            className={styles.control}
            aria-label={option['aria-label']}
            checked={option.value === value}
            disabled={disabled || option.disabled}
            onChange={() => onChange(option.value)}
          />
          <span className={styles.texts}>
            {option.label}
            {option.subtext && <span className={styles.subtext}>{option.subtext}</span>}
          </span>
        </label>
      ))}
    </div>
  );
}
RadioGroup.displayName = 'RadioGroup';
