/*
 * Draws one bar of a track as an element with the role of an image, and by default wraps it in a
 * tooltip that repeats its label beside a swatch of its colour. The colours and the width reach
 * the stylesheet as inline CSS variables. The width comes from a hook that begins at 0 and moves
 * on to the real value, which gives the stylesheet's width transition something to run between.
 */
import { type ComponentPropsWithRef, type ReactNode, useEffect, useState } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { usePrefersReducedMotion } from '../theme/use-prefers-reduced-motion.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import { Tooltip } from '../tooltip/tooltip.tsx';
import * as styles from './meter.css.ts';
import { type BarColor, barColors } from './meter-colors.ts';
import { MeterSwatch } from './meter-legend.tsx';

export interface MeterBarProps extends Omit<ComponentPropsWithRef<'div'>, 'color'> {
  /** Per cent of the track. */
  value: number;
  /**
   * Left out, it becomes the primary colour; a single string serves for both rest and hover.
   */
  color?: BarColor | undefined;
  label?: string;
  /** A second line in the tooltip. */
  tooltipDescription?: ReactNode;
  /** Bars with 1, 2, 3 fill one after another. */
  animationDelayOrder?: number;
  hasTooltip?: boolean;
  shouldAnimate?: boolean;
}

/** One coloured part of a track. */
export function MeterBar({
  value,
  color,
  label,
  tooltipDescription,
  animationDelayOrder = 0,
  hasTooltip = true,
  shouldAnimate = true,
  'aria-label': ariaLabel,
  'aria-labelledby': labelledBy,
  className,
  style,
  ...others
}: MeterBarProps) {
  // Lags behind `value` while the bar fills. The `isEmpty` style goes by `value` itself, so a bar
  // that is still growing from 0 already has its minimum width.
  const shownValue = useFilling({ value, animationDelayOrder, shouldAnimate });
  const { base, hover } = barColors(color);
  const bar = (
    <div
      role="img"
      aria-label={ariaLabel ?? (labelledBy ? undefined : label || undefined)}
      aria-labelledby={labelledBy}
      {...others}
      className={joinClasses(
        'tvm-Meter-bar',
        styles.bar({ hasTooltip, isEmpty: value === 0 }),
        className,
      )}
      style={{
        ...style,
        ...inlineVars({
          [styles.barColor]: base,
          [styles.barHoverColor]: hover,
          [styles.barWidth]: `${shownValue}%`,
        }),
      }}
    />
  );
  if (!hasTooltip) return bar;
  return (
    <Tooltip
      title={
        <span className={styles.tooltip}>
          <span className={styles.tooltipLabel}>
            <MeterSwatch color={base} />
            {label}
          </span>
          {tooltipDescription && (
            <span className={styles.tooltipDescription}>{tooltipDescription}</span>
          )}
        </span>
      }
    >
      {bar}
    </Tooltip>
  );
}
MeterBar.displayName = 'Meter.Bar';

/** Milliseconds between two bars that fill one after another. */
const delayStep = 83;

/** The value to draw: 0 at first, so that the bar grows into its width. */
function useFilling({
  value,
  animationDelayOrder,
  shouldAnimate,
}: {
  value: number;
  animationDelayOrder: number;
  shouldAnimate: boolean;
}): number {
  const { hasReducedMotion } = usePrefersReducedMotion();
  const isAnimated = shouldAnimate && !hasReducedMotion;
  // Without animation the first render already has the full width, so nothing grows.
  const [shownValue, setShownValue] = useState(isAnimated ? 0 : value);

  useEffect(() => {
    // Keeps the state in step although it isn't read now: if animation is turned on later, the bar
    // starts from its present width and not from an old one.
    if (!isAnimated) {
      setShownValue(value);
      return;
    }
    let timer: ReturnType<typeof setTimeout> | undefined;
    const frame = requestAnimationFrame(() => {
      // Only a bar that stands at 0 waits for its turn: order 2 waits 2 × 83 = 166 ms. A later
      // change, such as from 40 to 60, starts with the next frame.
      const isWaiting = shownValue === 0 && value !== 0 && animationDelayOrder > 0;
      if (!isWaiting) setShownValue(value);
      else timer = setTimeout(() => setShownValue(value), animationDelayOrder * delayStep);
    });
    // A new value or an unmount drops whichever step is pending, so an outdated value can't arrive
    // late. The timer is still undefined if the frame hasn't run, which `clearTimeout` ignores.
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(timer);
    };
  }, [animationDelayOrder, isAnimated, shownValue, value]);

  // Bypasses the state when nothing is animated, since the state follows one render later.
  return isAnimated ? shownValue : value;
}
