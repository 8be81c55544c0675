/*
 * Styles for the view of a recording: the stage with its layers, the message, the controls and the
 * waveform. The view is a column in which the stage takes the room that the message and the
 * controls leave. The layers of the stage lie over each other by absolute position, so their order
 * in the markup decides which one is on top. Visibility changes through opacity, driven by hover,
 * focus or data attributes.
 */
import { globalStyle, keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Spacing, Type, Utilities } = designTokens;

export const view = style({
  position: 'relative',
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  width: '100%',
  minHeight: 0,
  // A click on the picture gives it the keyboard.
  outline: 'none',
});

/**
 * The positioned parent of the player and of all that lies over it. Without the minHeight of 0, a
 * flex item wouldn't shrink below the height of its content.
 */
export const stage = style({
  position: 'relative',
  flex: 1,
  minHeight: 0,
  margin: Spacing['16'],
});

/** The player's own element is put into it. */
export const player = style({ position: 'absolute', inset: 0 });

// These elements are made by video.js, so they have no class from here. A style() may only select
// its own element, which is why this needs globalStyle.
globalStyle(`${player} .vjs-text-track-cue > div`, { borderRadius: Radius.Small });
// Sound has no picture; what stands in its place takes the pointer.
globalStyle(`${player} .vjs-audio`, { pointerEvents: 'none' });

/**
 * Covers the whole picture, so a click anywhere on it lands here and not on the player's element.
 */
export const playArea = style({
  position: 'absolute',
  inset: 0,
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
});

/**
 * Seen only while the pointer is over the picture. It takes no clicks itself; they belong to the
 * area around it.
 */
export const bigPlay = style({
  opacity: 0,
  pointerEvents: 'none',
  color: '#ffffff',
  filter: 'drop-shadow(0 2px 12px rgba(0, 0, 0, 0.5))',
  transition: 'opacity 120ms',
  selectors: { [`${playArea}:hover &`]: { opacity: 1 } },
});

/**
 * Over the 1600 ms of a skip this fades in until 240 ms, stays until 1120 ms and then fades out.
 */
const fade = keyframes({ '0%, 100%': { opacity: 0 }, '15%, 70%': { opacity: 1 } });

/**
 * With 'both' the last keyframe holds, so the sign stays invisible after its animation although
 * it's still mounted.
 */
export const skipped = style({
  position: 'absolute',
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  padding: `${Spacing['12']} ${Spacing['20']}`,
  borderRadius: Radius.Large,
  background: 'rgba(14, 12, 10, 0.7)',
  color: '#ffffff',
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  pointerEvents: 'none',
  animation: `${fade} 1600ms both`,
});

export const error = style({
  padding: `${Spacing['8']} ${Spacing['16']}`,
  background: Color['Opacity Surface'],
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  textAlign: 'center',
});

/**
 * The data attributes are set by useHiddenControls. Floating takes the bar out of the column, so
 * the stage grows to the bottom and the bar lies over it. Hidden changes only the opacity: the bar
 * keeps its place and can still get the pointer or the focus that brings it back.
 */
export const controls = style({
  flexShrink: 0,
  padding: `${Spacing['4']} ${Spacing['16']} ${Spacing['8']}`,
  borderTop: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Base'],
  transition: 'opacity 200ms',
  selectors: {
    // All of the room is for the picture.
    '&[data-floating]': { position: 'absolute', insetInline: 0, bottom: 0, zIndex: 1 },
    '&[data-hidden]': { opacity: 0 },
  },
});

export const aboveSeekBar = style({ height: 36 });

export const row = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 2,
  minHeight: 36,
});

/**
 * Takes the free width of the row and so pushes the controls after it to the far end.
 */
export const space = style({ flex: 1 });

/**
 * Figures of one width keep the controls beside the clock from shifting as it counts.
 */
export const clock = style({
  ...tabularFigures,
  padding: `0 ${Spacing['8']}`,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  whiteSpace: 'nowrap',
});

/**
 * Must stand before the slider's style, which uses this class in its selector.
 */
export const volume = style({ position: 'relative', display: 'flex' });

/** Above its button, while that has the pointer or the keyboard. */
export const volumeSlider = style({
  position: 'absolute',
  bottom: '100%',
  left: 0,
  zIndex: 2,
  width: 120,
  padding: `${Spacing['12']} ${Spacing['16']}`,
  borderRadius: Radius.Large,
  background: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Floating,
  opacity: 0,
  pointerEvents: 'none',
  selectors: {
    [`${volume}:hover &, ${volume}:focus-within &`]: { opacity: 1, pointerEvents: 'auto' },
  },
});

export const speedSlider = style({ padding: `${Spacing['12']} ${Spacing['16']}` });

export const badge = style({
  marginLeft: 4,
  padding: '0 4px',
  borderRadius: Radius.XSmall,
  background: Color['Opacity Surface'],
  fontSize: 10,
  lineHeight: '14px',
});

/**
 * Inset and automatic margins centre it once the stage is higher than 240. Without touchAction, a
 * finger drawn along it could scroll the page.
 */
export const waveform = style({
  position: 'absolute',
  inset: 0,
  margin: 'auto',
  height: '100%',
  maxHeight: 240,
  cursor: 'pointer',
  touchAction: 'none',
});

export const waveformLayer = style({
  position: 'absolute',
  inset: 0,
  color: Color['Text Base'],
  fill: 'currentColor',
});

export const waveformRest = style([waveformLayer, { fillOpacity: 0.3 }]);
