/*
 * Styles the feedback dialog's column of fields, its links and the row of a chosen screenshot.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

export const body = style({ display: 'flex', flexDirection: 'column', gap: 16 });

export const link = style({ color: Color['Text Base'], textDecoration: 'underline' });

export const screenshot = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  padding: 8,
  borderRadius: Radius.Medium,
  background: Color['Opacity Surface'],
});

/**
 * `cover` crops a picture of another shape to fill the 56 by 40 box, without distorting it.
 */
export const thumbnail = style({
  width: 56,
  height: 40,
  borderRadius: Radius.XSmall,
  objectFit: 'cover',
});

/**
 * May shrink and break anywhere, so a long name wraps instead of widening the row.
 */
export const fileName = style({ flex: 1, minWidth: 0, overflowWrap: 'anywhere' });
