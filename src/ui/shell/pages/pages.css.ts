/*
 * Styles that centre an empty page both ways; its padding counts within the minimum height and so
 * adds nothing to it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const emptyPage = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 8,
  minHeight: '100%',
  boxSizing: 'border-box',
  padding: 32,
  textAlign: 'center',
});

export const emptyIcon = style({
  marginBottom: 8,
  color: designTokens.Color['Text Subtle'],
});
