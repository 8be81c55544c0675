/*
 * Draws the bubble of a tooltip in an `OverlayBox` and moves it in and out. `open` picks the state
 * of the motion; the box stays until the closing motion has ended, and `onHidden` then tells the
 * owner that the bubble can go. The box reports the placement it took, and from this come the
 * direction of the motion, the styles and the padding of the arrow. The text of a rich bubble in a
 * portal comes one timer later, after which the box is placed again.
 */
import {
  type Ref,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useGeneratedId } from '../element/use-generated-id.ts';
import { AspectRatio } from '../layout/aspect-ratio.tsx';
import { type MotionStates, useMotion } from '../motion/use-motion.ts';
import { anchorElement } from '../overlay/anchor.ts';
import type { OverlayHandle } from '../overlay/overlay.tsx';
import { OverlayBox } from '../overlay/overlay-box.tsx';
import { Text } from '../text/text.tsx';
import { useTheme } from '../theme/use-theme.ts';
import { motionTokens } from '../tokens/motion-tokens.ts';
import { type PlacementDirection, placementDirection } from './placement-direction.ts';
import * as styles from './tooltip.css.ts';
import type { TooltipControlProps, TooltipVariant } from './tooltip-control.tsx';

export interface TooltipBubbleProps extends Omit<TooltipControlProps, 'ref'> {
  /**
   * Only `update` is offered here. `TooltipControl` adds the `contextElement` of the full handle
   * itself.
   */
  ref: Ref<{ update: () => void }>;
}

/**
 * Values of the CSS property `word-break`: `break-all` may split between any two letters,
 * `break-word` splits a word only if it does not fit on a line.
 */
const wordBreaks = { character: 'break-all', word: 'break-word' } as const;

/** What a `TooltipControl` draws from its first opening until it has left. */
export function TooltipBubble({
  ref,
  open = false,
  triggerRef,
  placement: requestedPlacement = 'bottom',
  variant = 'basic',
  maxWidth = 256,
  contentBreak,
  openDelay = 0,
  inverse = true,
  shouldReturnFocus = true,
  shouldDisablePointerEvents = false,
  isPortaled = true,
  auto,
  offsetDistance,
  boundary,
  autoHide = false,
  hasInlineTrigger = false,
  withIllustration,
  onChangePlacement,
  onDisplayed,
  onHidden,
  id: givenId,
  _isUnsafelyOverridingTheme: isOverridingTheme = false,
  className,
  style,
  children,
  ...others
}: TooltipBubbleProps) {
  const overlayRef = useRef<OverlayHandle>(null);
  const innerRef = useRef<HTMLDivElement>(null);
  const arrowRef = useRef<HTMLSpanElement>(null);
  // The placement that the box took, which may not be the requested one. If `top` was asked for
  // and `bottom` was taken, the bubble has to move down and carry the class for `bottom`.
  const [placement, setPlacement] = useState(requestedPlacement);
  const theme = useTheme();
  const id = useGeneratedId('tvm-Tooltip-', givenId);

  useEffect(() => setPlacement(requestedPlacement), [requestedPlacement]);

  // The inner handle is read at each call, because the box comes and goes with `isShown` while
  // this component stays mounted.
  useImperativeHandle(ref, () => ({ update: () => overlayRef.current?.update() }), []);

  const direction = placementDirection(placement);
  const { isMotionRunning } = useMotion({
    elementRef: innerRef,
    states: useMemo(() => bubbleMotion(direction, openDelay), [direction, openDelay]),
    currentState: open ? 'open' : 'close',
    onTransitionComplete: ({ currentState }) => {
      if (currentState === 'open') {
        onDisplayed?.();
        return;
      }
      // The closing motion is over: the owner hears of it first, then the focus goes back. A
      // trigger that is gone, or that is no HTML element, is passed over.
      onHidden?.();
      const trigger = anchorElement(triggerRef);
      if (shouldReturnFocus && trigger instanceof HTMLElement) trigger.focus();
    },
  });
  // Stays true after `open` has become false for as long as the motion runs; otherwise the bubble
  // would vanish without its closing motion.
  const isShown = open || isMotionRunning;
  const isContentLate = variant === 'rich' && isPortaled;
  // The hook has to stand first: behind `!isContentLate ||` it would be skipped for some variants,
  // and the order of hooks would change between renders.
  const isContentReady = useIsLater(isShown) || !isContentLate;

  // The place depends on the size, which the content decides.
  // biome-ignore lint/correctness/useExhaustiveDependencies: it runs because the content is there
  useLayoutEffect(() => {
    // Runs before the browser paints, so that the bubble is not seen at the place for its former
    // size. It runs once when the box appears and again when late content has arrived.
    if (isShown) overlayRef.current?.update();
  }, [isShown, isContentReady]);

  // Stands below all the hooks, since each render has to call the same ones.
  if (!isShown) return null;

  const themeProps = inverse ? theme.getInverseProps() : theme.getThemeProps();
  return (
    <OverlayBox
      role="tooltip"
      {...others}
      id={id}
      ref={overlayRef}
      anchorRef={triggerRef}
      arrowRef={arrowRef}
      placement={requestedPlacement}
      boundaryRef={boundary}
      offsetDistance={offsetDistance}
      auto={auto}
      isPortaled={isPortaled}
      shouldHideOnAnchorHidden={autoHide}
      hasInlineAnchoring={hasInlineTrigger}
      onChangePlacement={(changed) => {
        // The box is still handed the requested placement; the one it took serves the look here
        // and is passed on to the owner.
        setPlacement(changed);
        onChangePlacement?.(changed);
      }}
      {...(theme.theme === 'vis2023' ? { _arrowPadding: arrowPadding(variant, direction) } : {})}
      className={joinClasses(
        'tvm-Tooltip',
        `tvm-Tooltip--${variant}`,
        `tvm-Tooltip--${placement}`,
        styles.tooltip,
        className,
        !isOverridingTheme && themeProps.className,
        shouldDisablePointerEvents && 'tvm-Tooltip--shouldDisablePointerEvents',
      )}
      style={{
        ...style,
        maxWidth,
        wordBreak: contentBreak ? wordBreaks[contentBreak] : 'normal',
        ...(!isOverridingTheme && theme.shouldPropagateThemeModifications && themeProps.style),
      }}
    >
      <div
        ref={innerRef}
        className={joinClasses(
          'tvm-Tooltip-inner',
          styles.inner({ direction, variant, shouldDisablePointerEvents }),
        )}
      >
        <div
          className={joinClasses('tvm-Tooltip-content', styles.content({ variant, direction }))}
          data-testid="tvmTooltipContent"
        >
          {variant === 'rich' && withIllustration && (
            <div className={styles.illustration}>
              <AspectRatio ratio={1} maxHeight={128}>
                {withIllustration}
              </AspectRatio>
            </div>
          )}
          <Text tagName="div" size="small" className="tvm-Tooltip-content--text">
            {isContentReady && children}
          </Text>
        </div>
        <span ref={arrowRef} className={joinClasses('tvm-Tooltip-arrow', styles.arrow)} />
      </div>
    </OverlayBox>
  );
}
/** Pixels that the bubble moves away from its trigger. */
const moves = {
  up: 'translate(0, -16px)',
  down: 'translate(0, 16px)',
  left: 'translate(-16px, 0)',
  right: 'translate(16px, 0)',
};

/**
 * Opening moves the bubble 16px away from its trigger, closing only fades it where it stands. With
 * a delay the opacity has two keyframes, 0 and 1, so that it starts from nothing; without one it
 * has just the target 1.
 */
function bubbleMotion(
  direction: PlacementDirection,
  openDelay: number,
): MotionStates<'open' | 'close'> {
  const duration = motionTokens.Duration.XXFast;
  return {
    open: {
      keyFrames: { transform: moves[direction], opacity: openDelay > 0 ? [0, 1] : 1 },
      options: { duration, ease: motionTokens.Easing.Enter, delay: openDelay },
    },
    close: {
      keyFrames: { opacity: 0 },
      options: { duration, ease: motionTokens.Easing.Exit },
    },
  };
}

/** Keeps the arrow off the rounded corners. */
function arrowPadding(variant: TooltipVariant, direction: PlacementDirection): number {
  if (variant === 'rich') return 26;
  // Above or below its trigger a basic bubble has the arrow on a horizontal edge and keeps 14
  // pixels free; beside it, on a vertical edge, 10.
  return direction === 'up' || direction === 'down' ? 14 : 10;
}

/** True from one timer after `isOn` has become true. */
function useIsLater(isOn: boolean): boolean {
  const [isLater, setIsLater] = useState(false);
  useEffect(() => {
    if (!isOn) return;
    // Without a delay the timer still fires only after the current work, so at least one render
    // happens with `isLater` false.
    const timer = setTimeout(() => setIsLater(true));
    // Runs when `isOn` becomes false or the component goes. The reset makes the next opening wait
    // again.
    return () => {
      clearTimeout(timer);
      setIsLater(false);
    };
  }, [isOn]);
  return isLater;
}
