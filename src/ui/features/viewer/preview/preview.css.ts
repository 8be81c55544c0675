/*
 * Styles for the room around previews and for what stands in it while there is no preview, such as
 * the fading spinner.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { deskSurface } from '#ui/design/tokens/surfaces.ts';

const { Color, Type } = designTokens;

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

/**
 * There is no end frame, so it fades to the element's own opacity. Used below with a delay of 300
 * ms and backwards, it keeps the element invisible until then and fully shown at 400 ms.
 */
const appear = keyframes({ from: { opacity: 0 } });

/** Most files are there before it would be seen. */
export const centred = style({
  animation: `${appear} 100ms 300ms backwards`,
  display: 'flex',
  flex: 1,
  alignItems: 'center',
  justifyContent: 'center',
});

/**
 * Without minHeight 0 a flex item wouldn't shrink below the height of its content.
 */
export const column = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  width: '100%',
  height: '100%',
  minHeight: 0,
});

export const empty = style({
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 12,
  background: Color['Background Base'],
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});
