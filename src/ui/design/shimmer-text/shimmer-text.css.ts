import { keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color } = designTokens;

const shine = keyframes({ from: { backgroundPosition: '100% 0' } });

/** Light runs over the letters. At rest, and with less motion, none of it is in view. */
export const shimmer = style({
  color: Color['Text Subtle'],
  WebkitTextFillColor: 'transparent',
  backgroundClip: 'text',
  backgroundImage: `linear-gradient(100deg, ${Color['Text Subtle']} 40%, ${Color['Border Base']} 50%, ${Color['Text Subtle']} 60%)`,
  backgroundSize: '300% 100%',
  backgroundPosition: '0 0',
  animation: `${shine} 1.8s linear infinite`,
});
