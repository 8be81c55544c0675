/*
 * Lays items out in a flex row inside an outer element, with direction, alignment and gap that may
 * change by width. `Split` turns its properties into classes that apply from a width upward, and
 * puts the gap's variables into the row's inline style. A context tells each `Split.Item` whether
 * it must carry half the gap as a margin, so the nearest `Split` around an item decides. The outer
 * element takes the caller's class and attributes, the inner one the `style`.
 */
import { type CSSProperties, createContext, type ReactNode, useContext } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import type { Atoms } from '../tokens/atoms.ts';
import {
  fillResponsiveValue,
  mapResponsiveValue,
  normalizeResponsiveValue,
  type ResponsiveValue,
  widthConditions,
} from '../tokens/responsive-value.ts';
import { Box, type BoxProps } from './box.tsx';
import { type Gap, gapStyling } from './gap.ts';
import {
  type AlignX,
  type AlignY,
  alignXValues,
  alignYValues,
  type Direction,
} from './layout-vocabulary.ts';
import * as styles from './split.css.ts';

/** Whether the surrounding row makes its gap with the gap property or with its items' margins. */
const FlexGapContext = createContext({ isFlexGap: false });

export interface SplitProps extends Omit<BoxProps<'span'>, 'tagName'> {
  alignX?: AlignX | undefined;
  /** Taken over only at the widths at which `direction` is set. */
  alignY?: AlignY | undefined;
  direction?: ResponsiveValue<Direction> | undefined;
  /** Between two items: a spacing name or a length. */
  gap?: Gap | undefined;
  wrap?: Atoms['flexWrap'];
  /**
   * When false, the gap is made of the margins of `Split.Item`, so plain children get none.
   */
  isFlexGap?: boolean;
}

/** Items beside each other, or below each other where there is no room. */
export function Split({
  children,
  alignX = 'left',
  alignY = 'top',
  wrap,
  gap,
  direction = 'horizontal',
  className,
  display = 'block',
  style,
  height,
  width,
  isFlexGap = true,
  ...others
}: SplitProps) {
  const [gapClass, gapVariables] = gapStyling(gap, styles.splitGaps);
  // Made into one entry per width, as both the atoms of the row and the cross classes below read
  // it.
  const justifyContent = normalizeResponsiveValue(
    mapResponsiveValue(alignX, (value) => alignXValues[value]),
  );
  // These only set a variable, which the vertical layout classes read as `align-items`; a
  // horizontal row ignores it. "between" becomes "stretch" there. A width without a value adds no
  // class, and the one from a narrower width stays in force.
  const crossClasses = widthConditions.map((condition) => {
    const alignment = justifyContent[condition];
    return alignment && styles.crossClasses[condition][alignment];
  });
  return (
    <FlexGapContext value={isFlexGap ? withFlexGap : withoutFlexGap}>
      <Box
        tagName="span"
        {...others}
        display={display}
        height={height}
        width={width}
        className={joinClasses(className, !isFlexGap && styles.outerWithoutFlexGap)}
      >
        <Box
          tagName="span"
          display="flex"
          justifyContent={justifyContent}
          flexWrap={wrap}
          height={height}
          width={width}
          style={{ ...style, ...gapVariables }}
          className={joinClasses(
            styles.row,
            gapClass,
            ...crossClasses,
            ...layoutClasses(direction, alignY),
            isFlexGap && styles.flexGapRow,
          )}
        >
          {children}
        </Box>
      </Box>
    </FlexGapContext>
  );
}
Split.displayName = 'Split';
Split.Item = SplitItem;

/**
 * Constants outside the component keep the context value the same between renders, so items do not
 * render again because of it.
 */
const withFlexGap = { isFlexGap: true };
const withoutFlexGap = { isFlexGap: false };

/** One class for each width at which the direction changes. */
function layoutClasses(direction: ResponsiveValue<Direction>, alignY: AlignY): string[] {
  // The lookups below need an alignment at every width. With `{ medium: 'center' }`, the widths
  // below medium get "flex-start".
  const alignments = fillResponsiveValue(
    normalizeResponsiveValue(mapResponsiveValue(alignY, (value) => alignYValues[value])),
    'flex-start',
  );
  // A single class from the narrowest width covers all widths, so later entries of `alignY` are
  // not used.
  if (typeof direction === 'string') {
    return [styles.layoutClasses.xsmall[alignments.xsmall][direction]];
  }
  const classNames: string[] = [];
  let latest: Direction | undefined;
  // Goes from narrow to wide, as each class holds until a wider one replaces it. `{ xsmall:
  // 'vertical', small: 'vertical', medium: 'horizontal' }` gives classes for xsmall and medium
  // only; an alignment that changes at small is skipped with it.
  for (const condition of widthConditions) {
    const next = direction[condition];
    if (!next || next === latest) continue;
    latest = next;
    classNames.push(styles.layoutClasses[condition][alignments[condition]][next]);
  }
  return classNames;
}

export interface SplitItemProps extends Omit<BoxProps<'span'>, 'tagName' | 'width'> {
  /** "hug": as wide as the content; "fill": the room that is left. */
  width?: ResponsiveValue<'hug' | 'fill'> | undefined;
  /** May become narrower than its content. */
  willCollapse?: boolean;
  style?: CSSProperties;
  children?: ReactNode;
}

function SplitItem({ width, willCollapse, className, ...others }: SplitItemProps) {
  const { isFlexGap } = useContext(FlexGapContext);
  // "fill" grows from a basis of 0, so several such items share the room evenly instead of by
  // their content. "hug" does not grow but may shrink. Without `width` the object is empty and
  // leaves flex properties given by the caller in place.
  const flex: Atoms = width
    ? {
        flexGrow: mapResponsiveValue(width, (value) => (value === 'fill' ? 1 : 0)),
        flexShrink: mapResponsiveValue(width, (value) => (value === 'fill' ? 0 : 1)),
        flexBasis: mapResponsiveValue(width, (value) => (value === 'fill' ? 0 : undefined)),
      }
    : {};
  // A flex item does not shrink below its content by default; `minWidth` 0 lifts that limit. Both
  // spreads come after `others`, so they win over the same properties from the caller.
  return (
    <Box
      tagName="span"
      {...others}
      {...flex}
      {...(willCollapse ? { minWidth: '0' } : undefined)}
      className={joinClasses(className, !isFlexGap && styles.itemWithoutFlexGap)}
    />
  );
}
SplitItem.displayName = 'Split.Item';
