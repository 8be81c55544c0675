import { type AnimationEvent, type RefObject, useEffect, useState } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useTheme } from '../theme/use-theme.ts';
import { type ColorName, colorTokens } from '../tokens/color-tokens.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import { measureTracedElement, type TracedElement } from './measure-traced-element.ts';
import * as styles from './tracer.css.ts';

export interface TracerProps {
  /**
   * The element whose border is traced, which the tracer stands in. It has to be positioned, to have
   * a background and a stacking context of its own.
   */
  parentRef: RefObject<HTMLElement | null>;
  /** Runs once each time this becomes true. */
  animate?: boolean;
  color?: ColorName;
  /** Seconds. */
  duration?: number;
  /** Pixels. */
  width?: number;
  onAnimationStart?: (() => void) | undefined;
  onAnimationComplete?: (() => void) | undefined;
  className?: string;
}

/** A line that runs once round the border of an element and fades away. */
export function Tracer({
  parentRef,
  animate = false,
  color = 'Primary Base',
  duration = 1.3,
  width: strokeWidth = 1,
  onAnimationStart,
  onAnimationComplete,
  className,
}: TracerProps) {
  const parent = useTracedElement(parentRef);
  const [isCompleted, setIsCompleted] = useState(false);
  useEffect(() => {
    if (animate) setIsCompleted(false);
  }, [animate]);

  if (!parent) return null;
  const { width, height } = parent;
  const middle = width / 2;
  const isRunning = animate && !isCompleted;
  const drawing = {
    className: styles.half,
    width: middle,
    height,
    viewBox: `0 0 ${middle} ${height}`,
  };
  const path = {
    className: styles.path({ isRunning }),
    fill: 'none',
    stroke: colorTokens[color],
    // Most of it is covered; it has to be wide enough for round corners.
    strokeWidth: 20 + strokeWidth,
    strokeLinecap: 'round',
    strokeLinejoin: 'round',
    strokeDasharray: 2 * (width + height),
  } as const;

  return (
    <div
      aria-hidden="true"
      className={joinClasses(styles.container, className)}
      style={{
        width,
        height,
        ...inlineVars({
          '--tracer-background': parent.background,
          '--tracer-border-radius': parent.innerRadius,
          '--tracer-duration': `${duration}s`,
          '--tracer-path-length': `${2 * (width + height)}px`,
          '--tracer-width': `${strokeWidth}px`,
        }),
      }}
    >
      {/* biome-ignore lint/a11y/noSvgWithoutTitle: the whole is hidden */}
      <svg
        {...drawing}
        onAnimationStart={({ animationName }: AnimationEvent) => {
          if (animationName === styles.trace) onAnimationStart?.();
        }}
        onAnimationEnd={({ animationName }: AnimationEvent) => {
          if (animationName !== styles.fadeOut) return;
          setIsCompleted(true);
          onAnimationComplete?.();
        }}
      >
        <path {...path} d={`M${middle} 0H0V${height}H${middle}`} />
      </svg>
      {/* biome-ignore lint/a11y/noSvgWithoutTitle: the whole is hidden */}
      <svg {...drawing}>
        <path {...path} d={`M0 0H${middle}V${height}H0`} />
      </svg>
    </div>
  );
}
Tracer.displayName = 'Tracer';

/** Follows the size and the look of the element. Null while its border can't be traced. */
function useTracedElement(parentRef: RefObject<HTMLElement | null>): TracedElement | null {
  const [traced, setTraced] = useState<TracedElement | null>(null);
  const { theme, mode } = useTheme();

  // biome-ignore lint/correctness/useExhaustiveDependencies: another theme has other colours
  useEffect(() => {
    const parent = parentRef.current;
    if (!parent) return;
    const measure = () => setTraced(measureTracedElement(parent));
    measure();
    const sizes = new ResizeObserver(measure);
    sizes.observe(parent);
    const looks = new MutationObserver(measure);
    looks.observe(parent, { attributeFilter: ['style'] });
    return () => {
      sizes.disconnect();
      looks.disconnect();
    };
  }, [parentRef, theme, mode]);
  return traced;
}
