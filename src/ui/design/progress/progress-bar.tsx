/*
 * Renders one of three bars: a static one, one with a value and a running light, or one that moves
 * without a value. The value is clamped once and then feeds both the width and the `aria-`
 * numbers. The moving bars follow the stage from `useEnterExit` and report completion from
 * `endRound`, which hears the animations of the elements inside as their events bubble up.
 */
import type { AnimationEvent, ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import * as styles from './progress-bar.css.ts';
import { type EnterExitProps, useEnterExit } from './use-enter-exit.ts';

export interface ProgressBarProps extends ComponentPropsWithRef<'div'>, EnterExitProps {
  /** Percent. */
  value?: number;
  /** Moves without telling how far it is. */
  isIndeterminate?: boolean;
  /** Shows the value without any motion. */
  isStatic?: boolean;
  /** Drawn in the opposite mode. */
  inverse?: boolean;
  /** Called when a round of the bar's motion ends at 100 percent or more. */
  onComplete?: () => void;
  /** What assistive technology says, in the user's language. */
  'aria-valuetext'?: string;
}

/**
 * Holds the generated keyframe names, which the browser hands back as `animationName`.
 */
const indeterminateAnimations = new Set([styles.indeterminateLong, styles.indeterminateShort]);

/** How far something is, as a horizontal bar. */
export function ProgressBar({
  value = 0,
  isIndeterminate = false,
  isStatic = false,
  inverse = false,
  onComplete,
  in: isIn,
  onExited,
  'aria-valuetext': valueText,
  className,
  ...others
}: ProgressBarProps) {
  // `in` and `onExited` are passed on only when given; otherwise their keys are absent rather than
  // undefined.
  const stage = useEnterExit(
    { ...(isIn === undefined ? undefined : { in: isIn }), ...(onExited && { onExited }) },
    styles.barExitTime,
  );
  const inverseClass = useInverseClass(inverse && isStatic);
  // From 0 to 1: 40 gives `scaleX(0.4)`, 150 gives 1 and -5 gives 0. Multiplied by 100 again it
  // becomes the announced number, which so never leaves its range.
  const share = Math.min(Math.max(value / 100, 0), 1);
  const amount = {
    'aria-valuenow': share * 100,
    'aria-valuemin': 0,
    'aria-valuemax': 100,
    'aria-valuetext': valueText,
  };
  const bar = { className: styles.bar, style: { transform: `scaleX(${share})` } };

  // Returns after the hooks but before the stage is looked at, so `in` doesn't hide a static bar.
  // It has no animation and never calls `onComplete`.
  if (isStatic) {
    return (
      <div
        role="progressbar"
        aria-label={valueText}
        {...amount}
        {...others}
        className={joinClasses(
          'tvm-ProgressBar-container',
          'tvm-ProgressBar--static',
          styles.container({ isStatic: true }),
          className,
          inverseClass,
        )}
      >
        <div {...bar} />
      </div>
    );
  }

  // Tests the unclamped value, so 150 counts as complete. It runs at each round, and `onComplete`
  // is called again as long as the value stays at 100 or more. Without a value on show, only the
  // two known animations count.
  function endRound({ animationName }: AnimationEvent) {
    if (value < 100) return;
    if (!isIndeterminate || indeterminateAnimations.has(animationName)) onComplete?.();
  }

  // Without a stage the bar takes no room at all.
  if (!stage) return null;
  return (
    <div
      role="progressbar"
      aria-label={valueText}
      {...(isIndeterminate ? { 'aria-valuetext': valueText } : amount)}
      {...others}
      data-stage={stage}
      onAnimationIteration={endRound}
      className={joinClasses(
        'tvm-ProgressBar-container',
        styles.container({ isStatic: false, isIndeterminate }),
        className,
        isIndeterminate ? 'tvm-ProgressBar--indeterminate' : 'tvm-ProgressBar--determinate',
        inverse && 'tvm-ProgressBar--inverse',
      )}
    >
      {isIndeterminate ? (
        <div className={styles.stretches} />
      ) : (
        <div {...bar}>
          <div className={styles.fill} />
        </div>
      )}
      <div className="tvm-ProgressBar-complete" />
    </div>
  );
}
ProgressBar.displayName = 'ProgressBar';
