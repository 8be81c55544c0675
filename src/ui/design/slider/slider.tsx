/*
 * Draws a slider around a native range input, which brings the keyboard and pointer handling. The
 * shown value is kept in state: the user's input changes it, and a new value from the owner
 * replaces it. Together with the range and the measured track it yields the place of the thumb,
 * the fill and the rounding, which reach the styles as CSS variables. A tracker element at the
 * place of the thumb anchors the bubble with the label. Props outside their range throw while
 * rendering.
 */
import {
  type ChangeEvent,
  type ReactNode,
  useCallback,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import { TooltipControl, type TooltipHandle } from '../tooltip/tooltip-control.tsx';
import * as styles from './slider.css.ts';
import { sliderTrackBackground, thumbPosition, trackRounding } from './slider-position.ts';

export interface SliderProps {
  /** "bi-directional" fills the track from `originPoint` instead of 0. */
  direction?: 'single' | 'bi-directional';
  /**
   * Counts in the 'bi-directional' direction alone.
   */
  originPoint?: number;
  /**
   * Stands in while `value` is undefined. Unlike the default of a native input, a later change of
   * it moves the slider.
   */
  defaultValue?: number;
  value?: number;
  min?: number;
  max?: number;
  step?: number;
  onChange?: (value: number) => void;
  isDisabled?: boolean;
  /** What the bubble above the thumb says. */
  labelFn?: (value: number) => ReactNode;
  'aria-label'?: string;
  'aria-labelledby'?: string;
  /** The value in words. */
  'aria-valuetext'?: string;
  id?: string;
}

/** Picks a number on a range. */
export function Slider({
  direction = 'single',
  originPoint = 0,
  defaultValue = 0,
  value = defaultValue,
  min = 0,
  max = 100,
  step = 1,
  onChange,
  isDisabled = false,
  labelFn,
  ...others
}: SliderProps) {
  // Looks at the props, not at the shown value. A `min` above 0 needs a value as well: with `min`
  // 5 alone, the value falls back to 0 and this throws.
  checkRange({ value, min, max, step });

  const inputRef = useRef<HTMLInputElement>(null);
  const trackerRef = useRef<HTMLSpanElement>(null);
  const bubbleRef = useRef<TooltipHandle>(null);
  const [shownValue, setShownValue] = useState(value);
  // Focus, pointer and touch all open the bubble, so one flag serves the three.
  const [isOpen, setIsOpen] = useState(false);
  const { width, isRightToLeft } = useTrack(inputRef);

  // A later value of the owner replaces what the user has moved to.
  useLayoutEffect(() => setShownValue(value), [value]);

  // A track of 112 pixels and the value 30 of 0 to 100 give 0.3 * 100 + 6 = 36 pixels.
  const position = thumbPosition(shownValue, { min, max }, width);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the bubble follows the thumb
  useEffect(() => bubbleRef.current?.update(), [position]);

  const label = labelFn ? labelFn(shownValue) : shownValue;
  // The number 0 is a label like others. A `labelFn` can hide the bubble for some values by
  // returning null, undefined, false or an empty string.
  const hasLabel = label !== null && label !== undefined && label !== '' && label !== false;
  // The origin may lie outside the range. With `min` 5 and `max` 100 the share of 0 is about -5
  // percent, so the fill begins at the edge of the track.
  const origin = direction === 'bi-directional' ? originPoint : 0;

  // A pointer that leaves or a finger that lifts must not take the bubble from someone who still
  // has the focus on the input. Losing the focus closes it in any case.
  function closeUnlessFocused() {
    if (document.activeElement !== inputRef.current) setIsOpen(false);
  }

  return (
    <div className={joinClasses('tvm-Slider', styles.slider)}>
      <span
        ref={trackerRef}
        className={joinClasses('tvm-Slider-thumb-tracker', styles.thumbTracker)}
        style={inlineVars({ [styles.thumbPosition]: `${position}px` })}
      />
      {hasLabel && (
        <TooltipControl
          ref={bubbleRef}
          triggerRef={trackerRef}
          placement="top"
          shouldDisablePointerEvents
          open={isOpen}
        >
          {label}
        </TooltipControl>
      )}
      <input
        {...others}
        ref={inputRef}
        type="range"
        data-testid="tvmSlider"
        className={joinClasses('tvm-Slider-input', styles.input)}
        min={min}
        max={max}
        step={step}
        value={shownValue}
        tabIndex={0}
        disabled={isDisabled}
        aria-disabled={isDisabled}
        aria-valuemin={min === 0 ? undefined : min}
        aria-valuemax={max === 100 ? undefined : max}
        aria-valuenow={shownValue}
        onChange={(event: ChangeEvent<HTMLInputElement>) => {
          const next = Number(event.target.value);
          // The owner hears of the new value, but the slider does not wait for an answer. An owner
          // that keeps passing the old `value` does not hold it back, as the effect above runs
          // when the prop changes.
          onChange?.(next);
          setShownValue(next);
        }}
        onFocus={() => setIsOpen(true)}
        onBlur={() => setIsOpen(false)}
        onPointerEnter={() => setIsOpen(true)}
        onPointerLeave={closeUnlessFocused}
        onTouchStart={() => setIsOpen(true)}
        onTouchEnd={closeUnlessFocused}
        style={inlineVars({
          [styles.trackBackground]: isDisabled
            ? undefined
            : sliderTrackBackground(shownValue, origin, { min, max }, isRightToLeft),
          [styles.trackRounding]: trackRounding(shownValue, { min, max }, isRightToLeft) ?? '0',
        })}
      />
    </div>
  );
}
Slider.displayName = 'Slider';

function checkRange({
  value,
  min,
  max,
  step,
}: Required<Pick<SliderProps, 'value' | 'min' | 'max' | 'step'>>) {
  // Equal ends are allowed; the position functions then put the value at the start instead of
  // dividing by zero.
  check(min <= max, 'The min of the Slider component should be less than or equal to the max.');
  check(step > 0, 'The min step should be greater than 0.');
  check(value >= min, 'The value should be equal or greater than min ');
  check(value <= max, 'The value should be equal or less than max ');
}

function check(isMet: boolean, message: string) {
  // Thrown during rendering, so the nearest error boundary receives it.
  if (!isMet) throw new Error(`tvm-components - Invariant: ${message}`);
}

/** The width of the input in pixels, and the direction that it runs in. */
function useTrack(inputRef: { readonly current: HTMLInputElement | null }) {
  // The width is 0 in the first render, as there is no element to measure yet. The layout effect
  // below measures before the browser paints, so a position based on 0 is not seen.
  const [track, setTrack] = useState({ width: 0, isRightToLeft: false });
  // Keeps its identity between renders; a new function each time would make the effect below set
  // up its observer again and again.
  const measure = useCallback(() => {
    const input = inputRef.current;
    if (!input) return;
    const next = {
      width: input.offsetWidth,
      isRightToLeft: getComputedStyle(input).direction === 'rtl',
    };
    // Handing back the current object when nothing differs lets React skip the update. A new
    // object with equal contents would count as a change.
    setTrack((current) =>
      current.width === next.width && current.isRightToLeft === next.isRightToLeft ? current : next,
    );
  }, [inputRef]);

  useLayoutEffect(() => {
    const input = inputRef.current;
    if (!input) return;
    measure();
    // The thumb position is in pixels, so it has to be worked out again whenever the input gets
    // another width, even if the value stays the same.
    const observer = new ResizeObserver(measure);
    observer.observe(input);
    return () => observer.disconnect();
  }, [inputRef, measure]);

  return track;
}
