/*
 * Styles a bar whose hints gather at the right end, while the auto margin of the warnings takes up
 * the free space and holds them at the left.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

/**
 * Being border-box, the 36 pixels include the top border. Hints that don't fit are cut off, not
 * wrapped.
 */
export const footer = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'flex-end',
  flexShrink: 0,
  gap: 16,
  boxSizing: 'border-box',
  height: 36,
  padding: '0 16px',
  borderTop: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Subtle'],
  color: Color['Text Subtle'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Action Small'],
  whiteSpace: 'nowrap',
  overflow: 'hidden',
});

/** For developers, at the other end. */
export const warnings = style({ marginRight: 'auto' });

export const hint = style({ display: 'flex', alignItems: 'center', gap: 6 });

export const action = style({ selectors: { '&:hover': { color: Color['Text Base'] } } });
