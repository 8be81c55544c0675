import { keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';

/** Each half has half of the whole way. */
export const trace = keyframes({
  from: { strokeDashoffset: 'var(--tracer-path-length)', opacity: 1 },
  to: { strokeDashoffset: 'calc(var(--tracer-path-length) / 2)', opacity: 1 },
});

export const fadeOut = keyframes({ from: { opacity: 1 }, to: { opacity: 0 } });

export const container = style({
  position: 'absolute',
  top: 0,
  left: 0,
  // Above the background of its parent, below the content.
  zIndex: -1,
  display: 'flex',
  overflow: 'hidden',
  borderRadius: 'var(--tracer-border-radius)',
  pointerEvents: 'none',
  // Leaves only a ring of the strokes to be seen.
  '::after': {
    content: '""',
    position: 'absolute',
    inset: 'var(--tracer-width)',
    borderRadius: 'var(--tracer-border-radius)',
    backgroundColor: 'var(--tracer-background)',
  },
});

export const half = style({ flexShrink: 0 });

export const path = recipe({
  base: { opacity: 0 },
  variants: {
    isRunning: {
      true: {
        animation: `${trace} var(--tracer-duration) ease-in-out both, ${fadeOut} 400ms linear var(--tracer-duration) forwards`,
      },
      false: {},
    },
  },
});
