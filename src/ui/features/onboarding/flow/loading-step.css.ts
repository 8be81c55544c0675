import { keyframes, style } from '@vanilla-extract/css';

const appear = keyframes({ from: { opacity: 0 } });

/** In the middle, as title and sentence will be. They come only where the wait can be felt. */
export const shapes = style({
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 12,
  padding: '0 24px 80px',
  animation: `${appear} 150ms 400ms backwards`,
});
