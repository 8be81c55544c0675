/*
 * Draws the loading square and runs its completion as a round trip through CSS. A value of 100 or
 * more sets `isComplete` in an effect, the class for it starts a scale transition, and the end of
 * that transition calls `onComplete` and takes the class away again. `useEnterExit` supplies the
 * stage, which goes to the style sheet as `data-stage` and decides whether anything is rendered.
 */
import {
  type ComponentPropsWithRef,
  type TransitionEvent,
  useEffect,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import * as styles from './interstitial.css.ts';
import { type EnterExitProps, useEnterExit } from './use-enter-exit.ts';

export interface InterstitialProps extends ComponentPropsWithRef<'div'>, EnterExitProps {
  /** Percent. */
  value?: number;
  /**
   * Leaves out the outline and the numbers for assistive technology; the dots go on moving.
   */
  isIndeterminate?: boolean;
  /** Drawn in the opposite mode. */
  inverse?: boolean;
  /** Called once the completed look has been reached. */
  onComplete?: () => void;
  /** What assistive technology says, in the user's language. */
  'aria-valuetext'?: string;
}

/** A loading step between two views: a square whose outline fills up. */
export function Interstitial({
  value = 0,
  isIndeterminate = false,
  inverse = false,
  onComplete,
  in: isIn,
  onExited,
  'aria-valuetext': valueText,
  className,
  ...others
}: InterstitialProps) {
  // Stands on the inner element, since a `ref` from the caller reaches the outer one through
  // `others`.
  const innerRef = useRef<HTMLDivElement>(null);
  const [isComplete, setIsComplete] = useState(false);
  const stage = useEnterExit(
    { ...(isIn === undefined ? undefined : { in: isIn }), ...(onExited && { onExited }) },
    styles.interstitialExitTime,
  );
  const inverseClass = useInverseClass(inverse);
  // Limits only what is drawn and announced: 130 becomes 100 and -5 becomes 0. Completion looks at
  // `value` itself.
  const amount = Math.min(Math.max(value, 0), 100);

  // Depends on `value` alone, so taking the look away in `endTransition` doesn't start it again
  // while the value stays at 100.
  useEffect(() => {
    if (value < 100) return;
    // The browser has to know the look before, or it makes no transition to the new one.
    void innerRef.current?.offsetWidth;
    setIsComplete(true);
  }, [value]);

  // Going back to the normal size is a transition as well. When it ends, `isComplete` is already
  // false, so `onComplete` isn't called a second time.
  function endTransition(event: TransitionEvent) {
    // Transitions of the parts inside arrive here as well.
    if (event.target !== event.currentTarget || !isComplete) return;
    onComplete?.();
    setIsComplete(false);
  }

  // Has to stay below the hooks, which React needs in the same order at each render.
  if (!stage) return null;
  // `others` is spread in the middle: a caller may replace the role and the `aria-` attributes,
  // but not `data-stage` or `onTransitionEnd`, on which leaving and completing depend.
  return (
    <div
      role="progressbar"
      aria-label={valueText}
      {...(isIndeterminate
        ? { 'aria-valuetext': valueText }
        : { 'aria-valuenow': amount, 'aria-valuemin': 0, 'aria-valuemax': 100 })}
      {...others}
      data-stage={stage}
      onTransitionEnd={endTransition}
      className={joinClasses(
        'tvm-Interstitial',
        styles.interstitial({ complete: isComplete }),
        isIndeterminate && 'tvm-Interstitial--isIndeterminate',
        isComplete && 'tvm-Interstitial--complete',
        inverseClass,
        className,
      )}
    >
      <div ref={innerRef} className={joinClasses('tvm-Interstitial-inner', styles.inner)}>
        {!isIndeterminate && (
          <svg
            className={joinClasses('tvm-Interstitial-track', styles.track)}
            viewBox="0 0 300 300"
            aria-hidden="true"
            focusable="false"
          >
            <rect
              className={styles.outline}
              x={50}
              y={50}
              width={200}
              height={200}
              fill="none"
              stroke="currentColor"
              strokeLinecap="square"
              strokeWidth={100}
              strokeDashoffset={styles.outlineLength * (1 - amount / 100)}
            />
          </svg>
        )}
        <div
          className={joinClasses('tvm-Interstitial-dot', 'tvm-Interstitial-dot--one', styles.dot)}
        />
        <div
          className={joinClasses(
            'tvm-Interstitial-dot',
            'tvm-Interstitial-dot--two',
            styles.dot,
            styles.secondDot,
          )}
        />
      </div>
    </div>
  );
}
Interstitial.displayName = 'Interstitial';
