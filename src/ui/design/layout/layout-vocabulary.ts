/*
 * Translates the short alignment words of the layout components into flexbox values. The types are
 * derived from the keys of the tables, so a new word enters a table and its type together.
 */
import type { ResponsiveValue } from '../tokens/responsive-value.ts';

/** Names of the layout primitives to what they become in the style sheet. */

export const alignXValues = {
  left: 'flex-start',
  center: 'center',
  right: 'flex-end',
  between: 'space-between',
} as const;

export const alignYValues = { top: 'flex-start', center: 'center', bottom: 'flex-end' } as const;

export const alignValues = {
  start: 'flex-start',
  center: 'center',
  end: 'flex-end',
  stretch: 'stretch',
} as const;

export const justifyValues = {
  start: 'flex-start',
  center: 'center',
  end: 'flex-end',
  between: 'space-between',
  evenly: 'space-evenly',
} as const;

export type AlignX = ResponsiveValue<keyof typeof alignXValues>;
export type AlignY = ResponsiveValue<keyof typeof alignYValues>;
export type Align = ResponsiveValue<keyof typeof alignValues>;
export type Justify = ResponsiveValue<keyof typeof justifyValues>;

/**
 * One plain value; `Split` wraps it in `ResponsiveValue` to let it change by width.
 */
export type Direction = 'horizontal' | 'vertical';
