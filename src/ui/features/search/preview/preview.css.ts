/*
 * Styles for the preview dialog, its side panel and what stands in that panel: details, similar
 * pictures, transcript and chapters. The dialog is a column of head and body, and the body is a
 * row of stage and side panel that turns into a column on narrow screens. Heights are passed down
 * through flex boxes that may shrink, so the panel's body scrolls and the dialog does not. States
 * such as active, current or scrolled arrive as data attributes set by the components.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing, insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { newWordsTint, selectionTint } from '#ui/design/tokens/tints.ts';

const { Color, Radius, Type } = designTokens;

/** There the details stand below the picture, which would have no room beside them. */
const narrow = '(width < 720px)';

export const dialog = style({
  display: 'flex',
  flexDirection: 'column',
  background: Color['Background Base'],
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Medium'],
});

export const dialogHead = style({
  display: 'flex',
  flexShrink: 0,
  alignItems: 'center',
  gap: 4,
  height: 48,
  padding: '0 12px 0 20px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
});

/**
 * Takes the free room and so pushes the buttons to the far end. Without the zero minimum a long
 * title would push them out instead of shrinking.
 */
export const dialogTitle = style({ flex: 1, minWidth: 0 });

/**
 * The zero minimum lets the body be less tall than its content. Otherwise a long transcript would
 * stretch it, and panelBody would have nothing to scroll.
 */
export const dialogBody = style({
  display: 'flex',
  flex: 1,
  minHeight: 0,
  '@media': { [narrow]: { flexDirection: 'column' } },
});

/**
 * The zero minimums let the stage shrink below the size of a large picture, both beside the panel
 * and above it.
 */
export const stage = style({
  display: 'flex',
  flex: 1,
  alignItems: 'center',
  justifyContent: 'center',
  minWidth: 0,
  minHeight: 0,
  padding: 24,
  background: Color['Background Subtle'],
  color: Color['Text Subtle'],
});

/**
 * Small pictures are enlarged: one of 200px is drawn 480px wide where there is room, and 300px
 * wide in a stage with 300px inside. A minimum beats a maximum in CSS, so a plain 480px would
 * overflow there. Where the limits change the proportions of the box, contain keeps those of the
 * picture.
 */
export const media = style({
  maxWidth: '100%',
  maxHeight: '100%',
  minWidth: 'min(100%, 480px)',
  objectFit: 'contain',
  borderRadius: Radius.Small,
});

/**
 * Overrides the centring of the stage, so that the player gets its full height.
 */
export const film = style({ alignSelf: 'stretch', width: '100%' });

/**
 * Does not shrink, so the stage alone gives way in a smaller window. On narrow screens it takes
 * 55% of the body's height and leaves the rest to the picture, and its border moves to the side
 * that touches the stage.
 */
export const sidePanel = style({
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  width: 320,
  borderLeft: `1px solid ${Color['Border Subtle']}`,
  '@media': {
    [narrow]: {
      width: 'auto',
      height: '55%',
      borderLeft: 'none',
      borderTop: `1px solid ${Color['Border Subtle']}`,
    },
  },
});

/**
 * The shadow appears once content has moved under the head. MediaSidePanel sets the attribute.
 */
export const panelHead = style({
  display: 'flex',
  flexShrink: 0,
  alignItems: 'center',
  gap: 4,
  height: 48,
  padding: '0 12px',
  selectors: { '&[data-is-scrolled=true]': { boxShadow: `0 1px 4px ${Color['Border Base']}` } },
});

/**
 * The part of the panel that scrolls; the head above it stays in place. Being positioned, it is
 * also what offsets of elements inside are measured from, unless something between is positioned
 * too.
 */
export const panelBody = style({
  position: 'relative',
  flex: 1,
  overflowY: 'auto',
  padding: '0 12px 24px',
});

export const heading = style({
  margin: 0,
  padding: '0 8px',
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
});

/**
 * Names take the width they need and values the rest. With a plain 1fr the second column could not
 * become narrower than its longest unbroken text.
 */
export const details = style({
  display: 'grid',
  gridTemplateColumns: 'auto minmax(0, 1fr)',
  gap: '10px 16px',
  margin: '0 0 12px',
  padding: '4px 8px',
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const detailName = style({ color: Color['Text Subtle'] });

/**
 * Breaks long values without spaces, such as addresses, anywhere rather than let them overflow.
 */
export const detailValue = style({ margin: 0, overflowWrap: 'anywhere' });

/** As far in as the details above. */
export const summarize = style({ marginInline: 8 });

export const chapterIcon = style({ flexShrink: 0, color: Color['Text Subtle'] });

export const similar = style({
  marginTop: 16,
  paddingTop: 16,
  borderTop: `1px solid ${Color['Border Subtle']}`,
});

export const similarGrid = style({
  display: 'grid',
  gridTemplateColumns: 'repeat(3, 1fr)',
  gap: 6,
  padding: '8px 8px 0',
});

/**
 * Holds the overlay, which is positioned against it, and cuts the picture to the round corners.
 * The thin line is a shadow because a border could take room from the picture.
 */
export const similarImage = style({
  position: 'relative',
  height: 64,
  overflow: 'hidden',
  borderRadius: Radius.Small,
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
  background: Color['Opacity Surface'],
  ':focus-visible': focusRing,
});

/**
 * Fills the tile and crops what is over, so pictures of different shapes are not distorted.
 */
export const cover = style({ width: '100%', height: '100%', objectFit: 'cover' });

/**
 * Covers the nearest positioned element around it. The 72% of background colour lets the picture
 * show through faintly while the text stays readable.
 */
export const overlay = style({
  position: 'absolute',
  inset: 0,
  display: 'grid',
  placeItems: 'center',
  background: `color-mix(in srgb, ${Color['Background Base']} 72%, transparent)`,
  fontWeight: Type.Weight.Strong,
});

export const searchField = style({ marginBottom: 8 });

export const searchBar = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'flex-end',
  gap: 8,
  marginBottom: 8,
});

/**
 * Figures of equal width keep the text from shifting while the numbers change.
 */
export const steps = style({
  ...tabularFigures,
  display: 'inline-flex',
  alignItems: 'center',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  whiteSpace: 'nowrap',
});

export const failure = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 8,
  padding: 24,
  textAlign: 'center',
});

export const chapter = style({
  padding: 8,
  borderRadius: Radius.Small,
  selectors: { '&[data-is-active=true]': { background: selectionTint } },
});

export const chapterHead = style({ display: 'flex', alignItems: 'flex-start', gap: 4 });

/**
 * May shrink below its content, so that a long title wraps and leaves room for what stands next to
 * it.
 */
export const chapterButton = style({
  display: 'flex',
  flex: 1,
  gap: 8,
  minWidth: 0,
  borderRadius: Radius.XSmall,
  textAlign: 'start',
  ':focus-visible': focusRing,
});

export const chapterTitle = style({ display: 'block', fontWeight: Type.Weight.Strong });

export const chapterBody = style({
  padding: '4px 0 0 28px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * Wraps on to further lines when the entries do not fit the narrow panel.
 */
export const visuals = style({ display: 'flex', flexWrap: 'wrap', gap: 4, marginTop: 6 });

export const visual = style({
  padding: '0 6px',
  borderRadius: Radius.XSmall,
  background: Color['Opacity Surface'],
});

export const time = style({
  ...tabularFigures,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});

/**
 * The fixed first column makes the texts of all segments begin at the same edge, however long the
 * time is.
 */
export const segment = style({
  display: 'grid',
  gridTemplateColumns: '40px 1fr',
  gap: 4,
  width: '100%',
  padding: '6px 8px',
  borderRadius: Radius.Small,
  lineHeight: Type.Lineheight['Text Medium'],
  textAlign: 'start',
  ':hover': { background: Color['Opacity Surface'] },
  ':focus-visible': insetFocusRing,
  selectors: { '&[data-is-active=true]': { background: selectionTint } },
});

/**
 * The current match gets an outline and not a border, as an outline takes no room and the text
 * does not move when the next match becomes current. The inherited colour replaces the one
 * browsers give to marked text.
 */
export const mark = style({
  borderRadius: 2,
  background: newWordsTint,
  color: 'inherit',
  selectors: { '&[data-is-current=true]': { outline: `1px solid ${Color['Primary Base']}` } },
});
