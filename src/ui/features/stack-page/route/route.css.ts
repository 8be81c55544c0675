/*
 * Styles the centred notice of the access request, its icon tile and its message field. The
 * notice's larger bottom padding, 72 against 24, lifts the text 24 pixels above the true middle.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color } = designTokens;

/** A short text in the middle of the page. */
export const notice = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 8,
  boxSizing: 'border-box',
  width: 360,
  maxWidth: '100%',
  minHeight: '100%',
  margin: 'auto',
  padding: '24px 0 72px',
  textAlign: 'center',
  textWrap: 'balance',
});

/**
 * A 24 pixel icon gets 16 pixels on each side.
 */
export const sign = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 56,
  height: 56,
  marginBottom: 4,
  borderRadius: 14,
  background: Color['Opacity Surface'],
  color: Color['Text Subtle'],
});

export const message = style({ width: '100%', margin: '12px 0 4px' });
