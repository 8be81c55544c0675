/*
 * Stacks children through two nested elements: a wrapper, which takes the outside class, and the
 * column itself, which takes the remaining attributes, the `style` and the gap. `gapStyling`
 * splits the gap into a class and variables, and the class hands the variable of its width to the
 * margin rule of the style module. Alignment words become CSS values before `atoms` turns them
 * into classes.
 */
import { type ComponentPropsWithRef, createElement, type JSX, type ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { type Atoms, atoms } from '../tokens/atoms.ts';
import { mapResponsiveValue } from '../tokens/responsive-value.ts';
import { column, columnGaps } from './column.css.ts';
import { type Gap, gapStyling } from './gap.ts';
import { type Align, alignValues, type Justify, justifyValues } from './layout-vocabulary.ts';

type Tag = keyof JSX.IntrinsicElements;

type ColumnAtoms = Pick<
  Atoms,
  | 'height'
  | 'width'
  | 'display'
  | 'padding'
  | 'paddingTop'
  | 'paddingRight'
  | 'paddingBottom'
  | 'paddingLeft'
  | 'paddingX'
  | 'paddingY'
>;

export interface ColumnProps
  extends ColumnAtoms,
    Omit<ComponentPropsWithRef<'div'>, keyof ColumnAtoms> {
  /** Between two children: a spacing name or a length. */
  gap?: Gap;
  /** Across the column. Needs `display` "flex". */
  align?: Align | undefined;
  /** Along the column. Needs `display` "flex". */
  justify?: Justify | undefined;
  tagName?: Tag;
  /** The element around the column, which takes `className`. */
  nestedWrapperTag?: Tag;
  /**
   * A `className` in here gives way to the one built from the column's `className` and size.
   */
  nestedWrapperHtmlAttributes?: ComponentPropsWithRef<'div'>;
  children?: ReactNode;
}

/** Children below each other, with a gap. */
export function Column({
  gap = '0',
  align,
  justify,
  tagName = 'div',
  nestedWrapperTag = 'div',
  nestedWrapperHtmlAttributes,
  className,
  style,
  height,
  width,
  display = 'block',
  padding,
  paddingTop,
  paddingRight,
  paddingBottom,
  paddingLeft,
  paddingX,
  paddingY,
  children,
  ...others
}: ColumnProps) {
  const [gapClass, gapVariables] = gapStyling(gap, columnGaps);
  // `flexDirection` has no effect until `display` is "flex". An `align` or `justify` that is left
  // out stays undefined and is not mapped.
  const columnAtoms = atoms({
    display,
    flexDirection: 'column',
    height,
    width,
    alignItems: align && mapResponsiveValue(align, (value) => alignValues[value]),
    justifyContent: justify && mapResponsiveValue(justify, (value) => justifyValues[value]),
    padding,
    paddingTop,
    paddingRight,
    paddingBottom,
    paddingLeft,
    paddingX,
    paddingY,
  });
  // The size goes on both elements, so a height of 100% inside has a sized parent to fill. The gap
  // variables come after `style`, so a caller's style can't overwrite them.
  return createElement(
    nestedWrapperTag,
    {
      ...nestedWrapperHtmlAttributes,
      className: joinClasses(atoms({ height, width }), className),
    },
    createElement(
      tagName,
      {
        ...others,
        style: { ...style, ...gapVariables },
        className: joinClasses(gapClass, column, columnAtoms),
      },
      children,
    ),
  );
}
Column.displayName = 'Column';
