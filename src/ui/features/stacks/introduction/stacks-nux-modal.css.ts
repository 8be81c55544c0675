/*
 * Lays out the introduction as text beside a picture. Below 800px the padding shrinks and the
 * picture goes, which leaves the text the whole width.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const body = style({
  display: 'flex',
  alignItems: 'center',
  gap: 48,
  padding: '40px 40px 40px 48px',
  '@media': { '(width < 800px)': { padding: '32px 24px 24px' } },
});

/**
 * Without `minWidth: 0` a flex child doesn't get narrower than its content, and long words could
 * push the picture out.
 */
export const text = style({ display: 'grid', gap: 20, flex: 1, minWidth: 0 });

export const feature = style({
  display: 'flex',
  gap: 12,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
});

export const featureIcon = style({ flexShrink: 0 });
export const featureTitle = style({ display: 'block', color: Color['Text Base'] });

export const buttons = style({ display: 'flex', flexWrap: 'wrap', gap: 8, marginTop: 12 });

export const picture = style({
  flexShrink: 0,
  '@media': { '(width < 800px)': { display: 'none' } },
});
