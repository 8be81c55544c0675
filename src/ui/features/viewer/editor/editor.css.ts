/*
 * Holds the look of the recording editor: the scaled film with its crop box, the strip on which a
 * range is trimmed, the rows of controls and the folder list of the copy dialog. Sizes known only
 * at run time, such as those of the scaled film, are left to inline styles, so several classes fix
 * one axis or none. Variants hang on data attributes such as data-edges, data-sound and data-end
 * instead of further classes. The selectors of trimTime are built from the class name of
 * trimHandle, which therefore has to be defined first.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Spacing, Type } = designTokens;

/** Dark in both modes, because only the film counts. */
export const page = style({
  position: 'relative',
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  minHeight: 0,
  height: '100%',
  background: '#171512',
  color: Color['Text Base'],
});

/**
 * A flex item doesn't shrink below its content by default. With minHeight 0 here and in stage, the
 * film gives way in a low window and the rows of fixed height stay in view.
 */
export const workspace = style({
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  minHeight: 0,
});

export const tools = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  flexShrink: 0,
  height: 52,
  padding: `0 ${Spacing['12']}`,
});

export const divider = style({
  width: 1,
  height: 20,
  margin: `0 ${Spacing['8']}`,
  background: Color['Border Base'],
});
export const shortcut = style({ color: Color['Text Subtle'] });
export const space = style({ flex: 1 });
export const stage = style({ position: 'relative', flex: 1, minHeight: 0, margin: '16px 26px' });
/**
 * The inset and the automatic margins centre this box, but only once it has a width and a height,
 * which FilmStage sets inline.
 */
export const screen = style({ position: 'absolute', inset: 0, margin: 'auto' });

/**
 * Centring uses the translate property because FilmStage sets transform inline, which would
 * overwrite a translation written there. Since the film turns about its own middle, it stays
 * centred at a quarter turn too.
 */
export const film = style({
  position: 'absolute',
  top: '50%',
  left: '50%',
  translate: '-50% -50%',
});

/** Over what is cut away. */
export const shade = style({
  position: 'absolute',
  inset: 0,
  overflow: 'hidden',
  pointerEvents: 'none',
});
/**
 * The shadow darkens what lies around this element, not the element itself. It spreads 4000px to
 * each side, so it relies on the hidden overflow of shade to end at the picture.
 */
export const lit = style({
  position: 'absolute',
  boxShadow: '0 0 0 4000px rgba(12, 10, 8, 0.62)',
});

/**
 * Draws two lines across the given direction, each 0.2% of the length: on 500px that is 1px.
 * Neighbouring colours share a stop, such as 33.2%, which keeps the lines sharp instead of fading.
 */
const third = (direction: string) =>
  `linear-gradient(${direction}, transparent 33.2%, rgba(255, 255, 255, 0.5) 33.2% 33.4%, transparent 33.4% 66.6%, rgba(255, 255, 255, 0.5) 66.6% 66.8%, transparent 66.8%)`;

/** Thirds help to compose a picture while it's cut. */
export const crop = style({
  position: 'absolute',
  boxShadow: 'inset 0 0 0 1.5px #ffffff',
  selectors: {
    '&:focus-within, &:active': { backgroundImage: `${third('to right')}, ${third('to bottom')}` },
  },
});

export const sizeTag = style({
  ...tabularFigures,
  position: 'absolute',
  top: 10,
  left: '50%',
  padding: '2px 8px',
  borderRadius: Radius.Circular,
  background: 'rgba(14, 12, 10, 0.72)',
  color: '#ffffff',
  fontSize: 11,
  whiteSpace: 'nowrap',
  pointerEvents: 'none',
  transform: 'translateX(-50%)',
});

/** Larger than what is seen of it. */
const grip = 24;

/**
 * The margin of -12px puts the middle of the 24px grip on the edge, and the inset of 7 leaves a
 * visible square of 10px. Selectors with *= match parts, so "top left" gets both top: 0 and left:
 * 0, while the exact "top" is also moved to 50% of the width. The empty value covers the box for
 * moving it, with zIndex 0 so that the handles above still get their presses. Without touchAction
 * none, the browser could take a drag by touch for scrolling.
 */
export const cropHandle = style({
  position: 'absolute',
  zIndex: 1,
  width: grip,
  height: grip,
  margin: -grip / 2,
  touchAction: 'none',
  '::after': {
    content: '""',
    position: 'absolute',
    inset: 7,
    borderRadius: 2,
    background: '#ffffff',
  },
  ':focus-visible': focusRing,
  selectors: {
    '&[data-edges*="top"]': { top: 0 },
    '&[data-edges*="bottom"]': { bottom: 0 },
    '&[data-edges*="left"]': { left: 0 },
    '&[data-edges*="right"]': { right: 0 },
    '&[data-edges="top"], &[data-edges="bottom"]': { left: '50%', cursor: 'ns-resize' },
    '&[data-edges="left"], &[data-edges="right"]': { top: '50%', cursor: 'ew-resize' },
    '&[data-edges="top left"], &[data-edges="bottom right"]': { cursor: 'nwse-resize' },
    '&[data-edges="top right"], &[data-edges="bottom left"]': { cursor: 'nesw-resize' },
    // The whole box.
    '&[data-edges=""]': {
      zIndex: 0,
      inset: 0,
      width: '100%',
      height: '100%',
      margin: 0,
      cursor: 'move',
    },
    '&[data-edges=""]::after': { content: 'none' },
  },
});

/**
 * The 26px at the sides match the margin of stage and the padding of foot, so that the three line
 * up.
 */
export const strip = style({
  position: 'relative',
  flexShrink: 0,
  height: 60,
  margin: `${Spacing['32']} 26px ${Spacing['8']}`,
  touchAction: 'none',
  // There is nothing else to see of a sound.
  selectors: { '&[data-sound]': { height: 160 } },
});

export const frames = style({
  position: 'absolute',
  inset: 0,
  display: 'flex',
  overflow: 'hidden',
  borderRadius: Radius.Medium,
  background: Color['Opacity Surface'],
});

/**
 * With minWidth 0, tiles share the strip evenly however wide their content is: ten of them on
 * 600px get 60px each.
 */
export const tile = style({
  display: 'flex',
  flex: 1,
  alignItems: 'center',
  justifyContent: 'center',
  minWidth: 0,
  overflow: 'hidden',
});

export const sound = style({ width: '100%', height: '100%', fill: Color['Text Subtle'] });

export const cutAway = style({
  position: 'absolute',
  insetBlock: 0,
  background: 'rgba(12, 10, 8, 0.72)',
  pointerEvents: 'none',
});

/**
 * Shared by kept and trimHandle, so that borders and handles look like one frame.
 */
const handleColor = '#7ba0ff';

export const kept = style({
  position: 'absolute',
  insetBlock: -2,
  borderBlock: `3px solid ${handleColor}`,
  pointerEvents: 'none',
});

export const length = style({
  ...tabularFigures,
  position: 'absolute',
  right: 16,
  bottom: 6,
  padding: '2px 8px',
  borderRadius: Radius.Circular,
  background: 'rgba(14, 12, 10, 0.72)',
  color: '#ffffff',
  fontSize: 11,
});

export const place = style({
  position: 'absolute',
  insetBlock: -6,
  width: 2,
  background: '#ffffff',
  pointerEvents: 'none',
});

/**
 * Both handles lie outside the kept range and hide none of it. The start handle is shifted left by
 * its own width: placed at 100px, it covers 88 to 100. The end handle placed at 300px covers 300
 * to 312. The insetBlock has to equal that of kept, or the frame would show a step.
 */
export const trimHandle = style({
  position: 'absolute',
  insetBlock: -2,
  width: 12,
  background: handleColor,
  cursor: 'ew-resize',
  touchAction: 'none',
  ':focus-visible': focusRing,
  selectors: {
    '&[data-end="start"]': { borderRadius: '6px 0 0 6px', translate: '-100%' },
    '&[data-end="end"]': { borderRadius: '0 6px 6px 0' },
  },
});

/**
 * Has to be rendered inside a trimHandle, as it is shown only while that handle has the focus or
 * is pressed.
 */
export const trimTime = style({
  ...tabularFigures,
  position: 'absolute',
  bottom: 'calc(100% + 6px)',
  padding: '2px 8px',
  borderRadius: Radius.Small,
  background: Color['Background Raised'],
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  visibility: 'hidden',
  selectors: {
    // Centred, they would stand out of the window at its ends.
    [`${trimHandle}[data-end="start"] &`]: { left: 0 },
    [`${trimHandle}[data-end="end"] &`]: { right: 0 },
    [`${trimHandle}:focus &, ${trimHandle}:active &`]: { visibility: 'visible' },
  },
});

export const foot = style({
  display: 'flex',
  alignItems: 'center',
  gap: 2,
  padding: `0 26px ${Spacing['12']}`,
});

export const clock = style({ ...tabularFigures, padding: `0 ${Spacing['8']}` });

/**
 * The fixed height keeps the dialog from jumping when folders with more or fewer entries are
 * opened.
 */
export const folders = style({
  height: 200,
  paddingLeft: 0,
  listStyle: 'none',
  overflowY: 'auto',
  marginTop: Spacing['8'],
  borderRadius: Radius.Medium,
  border: `1px solid ${Color['Border Subtle']}`,
});
export const folder = style({ justifyContent: 'flex-start', width: '100%' });
export const folderTools = style({ display: 'flex', gap: 8, marginTop: Spacing['12'] });
