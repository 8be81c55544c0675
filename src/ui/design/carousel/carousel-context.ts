import { createContext } from 'react';
import { designTokens } from '../tokens/design-tokens.ts';

/** No slide is being left: the carousel is at rest. */
export const atRest = -1;

export interface ColumnPosition {
  columnIndex: number;
  slideIndex: number;
}

export interface CarouselContextValue {
  activeSlide: number;
  showPager: boolean;
  /** Pixels; also how far a slide travels. */
  slideHeight: number;
  totalSlides: number;
  /** A CSS time. */
  transitionDuration: string;
  /** The slide that is being left, or `atRest`. */
  isTransitioningFrom: number;
  /** A column has arrived. */
  stopTransitioning: (column: ColumnPosition) => void;
}

export const CarouselContext = createContext<CarouselContextValue>({
  activeSlide: 0,
  showPager: false,
  slideHeight: 0,
  totalSlides: 0,
  transitionDuration: designTokens.Motion.Duration.Slow,
  isTransitioningFrom: atRest,
  stopTransitioning: () => {},
});

export interface SlideContextValue {
  isActive: boolean;
  isTransitioningFrom: number;
  /** A CSS colour. */
  primaryColor?: string | undefined;
  inverted: boolean;
  columnIndex: number;
  slideIndex: number;
  /** Pixels below the place of the active slide. */
  transformY: number;
  onSlideEnd?: ((column: ColumnPosition) => void) | undefined;
}

export const SlideContext = createContext<SlideContextValue>({
  isActive: false,
  isTransitioningFrom: atRest,
  primaryColor: '#0D2481',
  inverted: false,
  columnIndex: 0,
  slideIndex: 0,
  transformY: 0,
});
