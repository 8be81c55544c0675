/*
 * Lays a film over a picture, with a round button in its corner.
 */
import { style } from '@vanilla-extract/css';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

export const container = style({ position: 'absolute', inset: 0, overflow: 'hidden' });

/**
 * Hidden by opacity, so the photo beneath shows through and the change can fade both ways. It
 * depends on data-is-playing being present, not on its value, so it must be removed to hide the
 * film.
 */
export const film = style({
  display: 'block',
  width: '100%',
  height: '100%',
  objectFit: 'cover',
  opacity: 0,
  transition: 'opacity 500ms',
  selectors: { '&[data-is-playing]': { opacity: 1 } },
});

/** On the picture, whatever its colours are. */
export const button = style({
  position: 'absolute',
  top: 12,
  left: 12,
  width: 24,
  height: 24,
  minWidth: 24,
  padding: 0,
  borderRadius: '50%',
  ':focus-visible': focusRing,
  selectors: {
    '&&': { backgroundColor: 'rgb(0 0 0 / 0.3)', color: '#fff' },
    '&&:hover': { backgroundColor: 'rgb(0 0 0 / 0.5)' },
  },
});

export const icon = style({ transform: 'translateX(1px)' });
