import { style } from '@vanilla-extract/css';
import { deskSurface } from '#ui/design/tokens/surfaces.ts';

/** What previews lie on. */
export const room = style({
  position: 'relative',
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  minWidth: 0,
  minHeight: 0,
  overflow: 'hidden',
  background: deskSurface,
});

export const content = style({
  position: 'relative',
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  minHeight: 0,
});

export const centred = style({
  display: 'flex',
  flex: 1,
  alignItems: 'center',
  justifyContent: 'center',
});
