/*
 * Draws a row of options as a tab list, with an indicator placed at the selected one. Options get
 * the shown value, the tab stop and the functions to register and to choose through context.
 * Registered elements, kept in page order, tell the indicator what to measure. A choice is shown
 * at once and then reported, while a new value from the owner, or a changed set of options, puts
 * the owner's value back. Keys work on the page's elements: they focus a tab and click it, so a
 * key takes the same path as a pointer.
 */
import {
  type ComponentPropsWithRef,
  type KeyboardEvent,
  useCallback,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { byDocumentOrder } from '../element/by-document-order.ts';
import { joinClasses } from '../element/join-classes.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import { useTheme } from '../theme/use-theme.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './segmented-control.css.ts';
import { SegmentedControlContext, type SegmentValue } from './segmented-control-context.ts';
import { SegmentedControlOption } from './segmented-control-option.tsx';
import { useIndicator } from './use-indicator.ts';

export interface SegmentedControlProps extends ComponentPropsWithRef<'div'> {
  selectedValue?: SegmentValue | undefined;
  /** The user has chosen an option. */
  onSelection?: (value: SegmentValue) => void;
  /** The value has changed, by the user or by the owner. */
  onValueChange?: (value: SegmentValue | undefined) => void;
  /** Drawn in the opposite mode. */
  inverse?: boolean;
}

/** One of a few options, all in view. */
export function SegmentedControl({
  ref,
  selectedValue,
  onSelection,
  onValueChange,
  inverse = false,
  onKeyDown,
  className,
  children,
  ...others
}: SegmentedControlProps) {
  const rootRef = useRef<HTMLDivElement>(null);
  const { options, register } = useOptions();
  // Can run ahead of selectedValue: a choice the owner doesn't take up stays shown until
  // selectedValue or the options change.
  const [shownValue, setShownValue] = useState(selectedValue);
  const indicator = useIndicator(rootRef, optionOf(shownValue));
  // The opposite of the theme when inverse: dark with inverse gives true !== true, so the
  // indicator is drawn bright.
  const isDark = (useTheme().mode === 'dark') !== inverse;

  // biome-ignore lint/correctness/useExhaustiveDependencies: new options show the owner's value again
  useLayoutEffect(() => setShownValue(selectedValue), [selectedValue, options]);

  // Starts with the first value, so mounting reports nothing.
  const reportedValue = useRef(selectedValue);
  useLayoutEffect(() => {
    if (reportedValue.current === selectedValue) return;
    reportedValue.current = selectedValue;
    onValueChange?.(selectedValue);
  }, [selectedValue, onValueChange]);

  function optionOf(value: SegmentValue | undefined) {
    return options.find((option) => option.value === value)?.element;
  }

  // Holds the callbacks of the last render, so that choose can keep one identity. Otherwise inline
  // callbacks of the owner would change the context value on each render.
  const latest = useRef({ onSelection, onValueChange });
  useLayoutEffect(() => {
    latest.current = { onSelection, onValueChange };
  });
  const choose = useCallback((value: SegmentValue) => {
    setShownValue(value);
    latest.current.onValueChange?.(value);
    latest.current.onSelection?.(value);
  }, []);

  // When no option has the shown value, the first option takes the tab stop: with options a and b
  // and the value c it is a. Without options it is undefined.
  const tabStop = optionOf(shownValue) ? shownValue : options[0]?.value;
  const context = useMemo(
    () => ({ shownValue, tabStop, choose, register }),
    [shownValue, tabStop, choose, register],
  );

  return (
    <div
      {...others}
      ref={useMergedRef(rootRef, ref)}
      role="tablist"
      onKeyDown={(event) => {
        // The owner's handler goes first and can switch the arrow keys off with preventDefault.
        onKeyDown?.(event);
        if (!event.defaultPrevented) moveFocus(event);
      }}
      className={joinClasses(
        'tvm-SegmentedControl',
        styles.control({ inverse }),
        useInverseClass(inverse),
        className,
      )}
    >
      {indicator && (
        <span
          aria-hidden="true"
          className={joinClasses(
            'tvm-SegmentedControl-indicator',
            styles.indicator({
              mode: isDark ? 'dark' : 'bright',
              isSliding: indicator.isSliding,
            }),
          )}
          style={inlineVars({
            [styles.indicatorOffset]: `${indicator.offset}px`,
            [styles.indicatorWidth]: `${indicator.width}px`,
          })}
        />
      )}
      <SegmentedControlContext value={context}>{children}</SegmentedControlContext>
    </div>
  );
}
SegmentedControl.displayName = 'SegmentedControl';
SegmentedControl.Option = SegmentedControlOption;

interface Option {
  value: SegmentValue;
  element: HTMLElement;
}

/** The options in the order of the page. */
function useOptions() {
  const [options, setOptions] = useState<readonly Option[]>([]);
  const register = useCallback((value: SegmentValue, element: HTMLElement) => {
    // Cleanup finds this very object by identity, so removing one registration leaves another with
    // the same value alone.
    const option = { value, element };
    setOptions((current) =>
      [...current, option].sort((a, b) => byDocumentOrder(a.element, b.element)),
    );
    return () => setOptions((current) => current.filter((other) => other !== option));
  }, []);
  return { options, register };
}

/** Arrows go round the options, Home and End to the first and the last, and choose them. */
function moveFocus(event: KeyboardEvent<HTMLDivElement>) {
  const tabs = [
    ...event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]:not(:disabled)'),
  ];
  // Counts among enabled tabs only. It is -1 when the focus is elsewhere, and the key is then left
  // alone.
  const current = tabs.findIndex((tab) => tab.matches(':focus'));
  if (current < 0) return;
  const forward = getComputedStyle(event.currentTarget).direction === 'rtl' ? -1 : 1;
  const targets: Readonly<Record<string, number>> = {
    ArrowRight: current + forward,
    ArrowLeft: current - forward,
    Home: 0,
    End: tabs.length - 1,
  };
  const target = targets[event.key];
  if (target === undefined) return;
  event.preventDefault();
  // Wraps at both ends. With three tabs, right from the last gives (3 + 3) % 3 = 0, and left from
  // the first gives (-1 + 3) % 3 = 2.
  const tab = tabs[(target + tabs.length) % tabs.length];
  tab?.focus();
  tab?.click();
}
