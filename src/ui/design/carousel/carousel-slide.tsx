import {
  Children,
  type ComponentPropsWithRef,
  type ReactNode,
  useContext,
  useEffect,
  useRef,
} from 'react';
import { Button, type ButtonProps } from '../button/button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './carousel.css.ts';
import { atRest, CarouselContext, type ColumnPosition, SlideContext } from './carousel-context.ts';

export interface CarouselSlideProps extends ComponentPropsWithRef<'div'> {
  /** Swaps the colours of the two columns. */
  inverted?: boolean;
  /** A CSS colour for the column that stands out. */
  primaryColor?: string | undefined;
  /** The container sets this one and those below. */
  isActive?: boolean;
  isTransitioningFrom?: number;
  slideIndex?: number;
  /** Pixels below the place of the active slide. */
  transformY?: number;
  onSlideEnd?: ((column: ColumnPosition) => void) | undefined;
}

/** One slide. Its children are two columns. */
export function CarouselSlide({
  inverted = false,
  primaryColor,
  isActive = false,
  isTransitioningFrom = atRest,
  slideIndex = 0,
  transformY = 0,
  onSlideEnd,
  className,
  children,
  ...others
}: CarouselSlideProps) {
  const isTransitioning =
    isTransitioningFrom !== atRest && (isActive || isTransitioningFrom === slideIndex);
  const slide = {
    isActive,
    isTransitioningFrom,
    primaryColor,
    inverted,
    slideIndex,
    transformY,
    onSlideEnd,
  };
  return (
    <div
      {...others}
      aria-hidden={!isActive}
      tabIndex={-1}
      className={joinClasses(
        'tvm-Carousel-slide',
        isActive && 'tvm-Carousel-slide-active',
        inverted && 'tvm-Carousel-slide-inverted',
        isTransitioning && 'tvm-Carousel-slide-transitioning',
        styles.slide({ isTransitioning, isActive }),
        className,
      )}
    >
      {Children.toArray(children).map((column, columnIndex) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a column is its place
        <SlideContext key={columnIndex} value={{ ...slide, columnIndex }}>
          {column}
        </SlideContext>
      ))}
    </div>
  );
}
CarouselSlide.displayName = 'CarouselSlide';

export interface CarouselSlideColumnProps extends ComponentPropsWithRef<'div'> {
  /** The place in the slide, where the column isn't a direct child of it. */
  columnIndex?: number;
  /** Draws the number of the slide, counted from 1. */
  renderPager?: (pager: { slideIndex: number; totalSlides: number }) => ReactNode;
}

/** One half of a slide. */
export function CarouselSlideColumn({
  ref,
  columnIndex: givenIndex = 0,
  renderPager,
  onTransitionEnd,
  className,
  style,
  children,
  ...others
}: CarouselSlideColumnProps) {
  const carousel = useContext(CarouselContext);
  const slide = useContext(SlideContext);
  const { isActive, inverted, primaryColor, slideIndex, transformY, onSlideEnd } = slide;
  const columnIndex = givenIndex || slide.columnIndex;
  const elementRef = useRef<HTMLDivElement>(null);
  const isProminent = columnIndex > 0 !== inverted;

  useEffect(() => {
    if (!isActive || slide.isTransitioningFrom === atRest) return;
    // Nothing moves for users who prefer that, on a hidden page, and on the way from a slide to
    // itself: no transition will report its end.
    if (document.hidden || !elementRef.current?.getAnimations().length) {
      onSlideEnd?.({ columnIndex, slideIndex });
    }
  });

  return (
    <div
      {...others}
      ref={useMergedRef(ref, elementRef)}
      tabIndex={-1}
      onTransitionEnd={(event) => {
        // Transitions of the content arrive here as well.
        if (event.target === event.currentTarget) onSlideEnd?.({ columnIndex, slideIndex });
        onTransitionEnd?.(event);
      }}
      className={joinClasses(
        'tvm-Carousel-column',
        styles.column({ isProminent, isSecond: columnIndex > 0 }),
        className,
      )}
      style={{
        ...style,
        ...(isProminent && primaryColor && inlineVars({ [styles.prominentColor]: primaryColor })),
        transitionDuration: carousel.transitionDuration,
        transform: `translate3d(0px, ${transformY}px, 0px)`,
      }}
    >
      {columnIndex === 0 && carousel.showPager && (
        <div
          className={joinClasses(
            'tvm-Carousel-pager',
            styles.pager({ isOnPrimaryColor: inverted && Boolean(primaryColor) }),
          )}
        >
          {renderPager?.({ slideIndex: slideIndex + 1, totalSlides: carousel.totalSlides }) ??
            `${slideIndex + 1} of ${carousel.totalSlides}`}
        </div>
      )}
      {children}
    </div>
  );
}
CarouselSlideColumn.displayName = 'CarouselSlideColumn';

/** A button on a slide. The Tab key finds it only while its slide is there to be used. */
export function CarouselButton({ tabIndex, className, ...others }: ButtonProps) {
  const { isActive, isTransitioningFrom, inverted } = useContext(SlideContext);
  const isReachable = isActive && isTransitioningFrom === atRest;
  return (
    <Button
      {...others}
      inverse={inverted}
      tabIndex={isReachable ? tabIndex : -1}
      className={joinClasses('tvm-Carousel-button', styles.button, className)}
    />
  );
}
CarouselButton.displayName = 'CarouselButton';
