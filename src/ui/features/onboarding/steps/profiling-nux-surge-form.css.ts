/*
 * Styles for the team form, used by the form itself and by the team name field. Sections stack in
 * one narrow column, and a data attribute fades them in.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Motion, Radius, Type } = designTokens;

export const form = style({ display: 'grid', gap: 22, width: '100%', maxWidth: 440 });

/**
 * Opacity alone changes, so a hidden section keeps its room and nothing below it moves when it
 * appears.
 */
export const section = style({
  transition: `opacity ${Motion.Duration.XFast} ${Motion.Easing.Balanced}`,
  selectors: { '&[data-is-hidden]': { opacity: 0 } },
});

export const field = style({ display: 'grid', gap: 8 });

export const label = style({
  display: 'flex',
  justifyContent: 'space-between',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
});

/**
 * Figures of equal width keep the counter steady while it changes.
 */
export const left = style({ color: Color['Text Subtle'], fontWeight: 400, ...tabularFigures });

export const sizes = style({ display: 'grid', gridTemplateColumns: 'repeat(3, 1fr)', gap: 6 });

export const size = style({
  justifyContent: 'center',
  minHeight: 36,
  padding: '0 10px',
  borderRadius: Radius.Circular,
  fontSize: Type.Size['Text Small'],
  ...tabularFigures,
});
