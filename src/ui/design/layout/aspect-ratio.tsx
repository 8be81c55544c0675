/*
 * Keeps a box at a given ratio and fits its content into it. The component only turns its props
 * into variables and picks the variant; the stylesheet works out the height from them.
 */
import type { ComponentPropsWithRef, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './aspect-ratio.css.ts';

/**
 * A further fit also needs an entry in the table for drawings below, which the type of that table
 * enforces.
 */
type Fit = 'contain' | 'cover' | 'none';

export interface AspectRatioProps extends Omit<ComponentPropsWithRef<'div'>, 'children'> {
  /** Width divided by height. */
  ratio?: number;
  objectFit?: Fit;
  /** Pixels, or a length. */
  minHeight?: number | string;
  maxHeight?: number | string;
  /** The content, or for a drawing that fits itself a function that is told how. */
  children?: ReactNode | ((fit: { preserveAspectRatio: string | undefined }) => ReactNode);
}

/** A box that keeps its proportions around an image, a video or a drawing. */
export function AspectRatio({
  ratio = 1,
  objectFit = 'cover',
  minHeight,
  maxHeight,
  className,
  style,
  children,
  ...others
}: AspectRatioProps) {
  // A ratio of 0 would become a division by zero in the stylesheet. NaN gets past this check,
  // since comparing it gives false, and is replaced by undefined in the style below.
  if (ratio <= 0) throw new TypeError('The ratio prop must result in a number greater than 0');
  // One limit is enough for the variant that works with padding, and a limit of 0 counts too. With
  // a ratio of 2, a width of 600 and a maximum of 200 pixels, the height of 300 is cut to 200.
  const hasLimits = minHeight !== undefined || maxHeight !== undefined;
  return (
    <div
      data-testid="tvmAspectRatio"
      {...others}
      className={joinClasses(
        'tvm-AspectRatio',
        styles.aspectRatio({ objectFit: true, minOrMaxHeight: hasLimits }),
        className,
      )}
      style={{
        ...style,
        ...inlineVars({
          [styles.objectFit]: objectFit,
          [styles.minHeight]: lengthOf(minHeight),
          [styles.maxHeight]: lengthOf(maxHeight),
          [styles.ratio]: Number.isNaN(ratio) ? undefined : `(${ratio})`,
        }),
      }}
    >
      {typeof children === 'function'
        ? children({ preserveAspectRatio: preserveAspectRatio[objectFit] })
        : children}
    </div>
  );
}
AspectRatio.displayName = 'AspectRatio';

/**
 * The same fits in the words of SVG: "meet" shows the whole drawing, "slice" fills the box and
 * crops what sticks out.
 */
const preserveAspectRatio: Record<Fit, string | undefined> = {
  contain: 'xMidYMid meet',
  cover: 'xMidYMid slice',
  none: undefined,
};

/**
 * The number 200 becomes "200px"; a string such as "50vh" passes unchanged, and so does undefined.
 */
function lengthOf(value: number | string | undefined): string | undefined {
  return typeof value === 'number' ? `${value}px` : value;
}
