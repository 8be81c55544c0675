/*
 * Renders a heading under a tag chosen at run time and turns its look into class names: plain
 * "tvm-Title" markers for the options, plus the recipe's classes that carry the styles.
 */
import { type ComponentPropsWithoutRef, createElement, type JSX } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import type { textColors } from './text.css.ts';
import { title } from './title.css.ts';

/**
 * React already types "color" on an h2 as any string, so it is left out to make room for the token
 * names.
 */
export interface TitleProps extends Omit<ComponentPropsWithoutRef<'h2'>, 'color'> {
  tagName?: keyof JSX.IntrinsicElements;
  /** 15, 18 and 24 pixels. */
  size?: 'small' | 'medium' | 'large';
  color?: keyof typeof textColors;
  /**
   * Gives the same strong weight as an "emphasized" weightVariant; just the marker class differs.
   */
  isBold?: boolean;
  weightVariant?: 'normal' | 'emphasized';
  /** Drawn in the opposite mode. */
  inverse?: boolean;
}

/** A heading. */
export function Title({
  tagName = 'h2',
  size = 'medium',
  color = 'standard',
  isBold = false,
  weightVariant = 'normal',
  inverse = false,
  className,
  ...others
}: TitleProps) {
  const isEmphasized = weightVariant === 'emphasized';
  return createElement(tagName, {
    ...others,
    className: joinClasses(
      'tvm-Title',
      `tvm-Title--size-${size}`,
      `tvm-Title--color-${color}`,
      isBold && 'tvm-Title--isBold',
      isEmphasized && 'tvm-Title--isEmphasized',
      size === 'medium' && 'tvm-Title--size-standard',
      useInverseClass(inverse),
      title({ color, size, isEmphasized: isEmphasized || isBold }),
      className,
    ),
  });
}
Title.displayName = 'Title';
