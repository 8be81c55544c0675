/*
 * Styles the dialogs of onboarding and the privacy note that opens one of them. Colours, text
 * sizes and the radius come from the design tokens.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

const quiet = {
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
};

export const text = style({ ...quiet, margin: '0 0 12px' });

export const benefits = style({
  display: 'grid',
  gap: 8,
  margin: 0,
  padding: 0,
  listStyle: 'none',
});
export const benefit = style({
  display: 'flex',
  alignItems: 'center',
  gap: 14,
  minHeight: 36,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '20px',
});

/**
 * The 32 by 32 box must not shrink, or a long text beside it would squeeze the sign.
 */
export const benefitSign = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 32,
  height: 32,
  borderRadius: Radius.Large,
  background: Color['Opacity Surface'],
});
/**
 * Builds on benefitSign, so a change to that box also changes the sign at the head of the privacy
 * modal.
 */
export const sign = style([benefitSign, { marginBottom: 12 }]);

/**
 * The start padding keeps room for the list markers, which benefits does without.
 */
export const facts = style({
  ...quiet,
  display: 'grid',
  gap: 10,
  margin: 0,
  paddingInlineStart: 20,
});

export const note = style({
  display: 'flex',
  gap: 8,
  margin: '24px 0 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
  textWrap: 'pretty',
});
/**
 * Puts the 14 pixel lock in the middle of the first 20 pixel line: (20 - 14) / 2 = 3.
 */
export const noteSign = style({ flexShrink: 0, marginTop: 3 });
export const strong = style({ color: Color['Text Base'], fontWeight: Type.Weight.Strong });
export const link = style({
  color: 'inherit',
  textDecoration: 'underline',
  textUnderlineOffset: 2,
  cursor: 'pointer',
  ':hover': { color: Color['Text Base'] },
  ':focus-visible': focusRing,
});
