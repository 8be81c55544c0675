/*
 * Styles a small subtitle whose words fade in.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const subtitle = style({
  margin: '2px 0 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
});

const appear = keyframes({ from: { opacity: 0 } });

/**
 * The backwards fill keeps a delayed word invisible until its turn; otherwise it would show,
 * vanish and fade in.
 */
export const word = style({
  '@media': {
    '(prefers-reduced-motion: no-preference)': { animation: `${appear} 160ms ease-out backwards` },
  },
});
