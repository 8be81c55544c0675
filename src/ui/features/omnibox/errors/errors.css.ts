/*
 * Styles for what stands in place of a failed omnibox: a padded column, and in it a row for the
 * message and its button.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const fallback = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 16,
  padding: 16,
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Medium'],
});

export const message = style({ display: 'flex', alignItems: 'center', gap: 12 });
