import {
  Children,
  type ComponentPropsWithRef,
  cloneElement,
  isValidElement,
  type ReactNode,
  useContext,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { handOverFocus } from '../element/hand-over-focus.ts';
import { joinClasses } from '../element/join-classes.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import { usePrefersReducedMotion } from '../theme/use-prefers-reduced-motion.ts';
import { designTokens } from '../tokens/design-tokens.ts';
import * as styles from './carousel.css.ts';
import { atRest, CarouselContext, type ColumnPosition } from './carousel-context.ts';
import type { CarouselSlideProps } from './carousel-slide.tsx';

export interface CarouselActions {
  activeSlide: number;
  totalSlides: number;
  /** The slide that is being left, or -1. Meanwhile only a forced `goToSlide` does anything. */
  isTransitioningFrom: number;
  goToNext: () => void;
  goToPrevious: () => void;
  goToSlide: (index: number, force?: boolean) => void;
  close: () => void;
}

export interface CarouselProps extends Omit<ComponentPropsWithRef<'div'>, 'children'> {
  /** Draws the slides, in a `CarouselContainer`, and the controls. */
  children: (carousel: CarouselActions) => ReactNode;
  totalSlides: number;
  /** The slide to begin with. */
  defaultIndex?: number;
  /** Pixels. */
  height: number;
  width?: number | string;
  /** Shows the number of each slide. */
  showPager?: boolean;
  borderRadius?: 'XLarge' | 'None';
  /** A CSS time. Users who prefer less motion see none. */
  transitionDuration?: string;
  /** A change to this slide starts. */
  onSlide?: ((index: number) => void) | undefined;
  /** The change of slides has ended. */
  onSlideTransitioned?: ((index: number) => void) | undefined;
  onClose?: (() => void) | undefined;
}

/** Shows one slide at a time. */
export function Carousel({
  children,
  totalSlides,
  defaultIndex = 0,
  height,
  width,
  showPager = false,
  borderRadius = 'XLarge',
  transitionDuration: givenDuration = designTokens.Motion.Duration.Slow,
  onSlide,
  onSlideTransitioned,
  onClose,
  className,
  style,
  ...others
}: CarouselProps) {
  const [position, setPosition] = useState({ active: defaultIndex, from: atRest });
  // Two requests may come before the next rendering.
  const latest = useRef(position);
  const { hasReducedMotion } = usePrefersReducedMotion();
  const transitionDuration = hasReducedMotion ? '0ms' : givenDuration;

  function move(next: typeof position) {
    latest.current = next;
    setPosition(next);
  }

  function goToSlide(index: number, force = false) {
    const { active, from } = latest.current;
    if (!force && (from !== atRest || index === active)) return;
    if (!Number.isInteger(index) || index < 0 || index >= totalSlides) return;
    move({ active: index, from: active });
    onSlide?.(index);
  }

  function stopTransitioning({ columnIndex }: ColumnPosition) {
    const { active, from } = latest.current;
    if (from === atRest || (columnIndex !== 1 && active !== totalSlides - 1)) return;
    move({ active, from: atRest });
    onSlideTransitioned?.(active);
  }

  const latestStop = useRef(stopTransitioning);
  useLayoutEffect(() => {
    latestStop.current = stopTransitioning;
  });

  const context = useMemo(
    () => ({
      activeSlide: position.active,
      isTransitioningFrom: position.from,
      showPager,
      slideHeight: height,
      totalSlides,
      transitionDuration,
      stopTransitioning: (column: ColumnPosition) => latestStop.current(column),
    }),
    [position, showPager, height, totalSlides, transitionDuration],
  );

  return (
    <CarouselContext value={context}>
      <div
        {...others}
        className={joinClasses('tvm-Carousel', styles.carousel({ borderRadius }), className)}
        style={{ ...style, width, height }}
      >
        {children({
          activeSlide: position.active,
          totalSlides,
          isTransitioningFrom: position.from,
          goToNext: () => goToSlide(latest.current.active + 1),
          goToPrevious: () => goToSlide(latest.current.active - 1),
          goToSlide,
          close: () => onClose?.(),
        })}
      </div>
    </CarouselContext>
  );
}
Carousel.displayName = 'Carousel';

/** Holds the slides and tells each where it stands. */
export function CarouselContainer({
  ref,
  className,
  children,
  ...others
}: ComponentPropsWithRef<'div'>) {
  const { activeSlide, isTransitioningFrom, slideHeight, stopTransitioning } =
    useContext(CarouselContext);
  const containerRef = useRef<HTMLDivElement>(null);

  useLayoutEffect(() => {
    const focused = document.activeElement;
    const container = containerRef.current;
    const slide = container?.children[activeSlide];
    // The slide that has been left vanishes now, and the focus with it.
    if (isTransitioningFrom !== atRest || !focused || !(slide instanceof HTMLElement)) return;
    if (container?.contains(focused) && !slide.contains(focused)) handOverFocus(focused, slide);
  }, [activeSlide, isTransitioningFrom]);

  return (
    <div
      {...others}
      ref={useMergedRef(ref, containerRef)}
      className={joinClasses('tvm-Carousel-container', styles.container, className)}
    >
      {Children.toArray(children)
        .filter((child) => isValidElement<CarouselSlideProps>(child))
        .map((slide, slideIndex) =>
          cloneElement(slide, {
            isActive: slideIndex === activeSlide,
            isTransitioningFrom,
            slideIndex,
            // The others wait one frame above or below, however far away they are.
            transformY: slideHeight * Math.sign(slideIndex - activeSlide),
            onSlideEnd: stopTransitioning,
          }),
        )}
    </div>
  );
}
CarouselContainer.displayName = 'CarouselContainer';
