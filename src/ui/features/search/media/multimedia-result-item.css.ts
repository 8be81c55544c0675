/*
 * Styles the media tiles in their three views, the parts laid over a picture, and the rows of the
 * duplicates menu. The recipes tiles, tile, card and opener share the variant names grid, strip
 * and list, and need the same view to fit together. In grid and strip the widths come from inline
 * flex values that MultimediaResultItem computes, while the heights are fixed here.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { dimmedInDark } from '#ui/design/tokens/surfaces.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/**
 * The grid wraps into further rows, the strip cuts off what doesn't fit, and the list stacks its
 * items. The list has no padding of its own, since its cards bring theirs.
 */
export const tiles = recipe({
  base: { display: 'flex', gap: 8, padding: '0 12px' },
  variants: {
    view: {
      grid: { flexWrap: 'wrap', rowGap: 16 },
      strip: { marginBottom: 14, overflow: 'hidden' },
      list: { flexDirection: 'column', gap: 4, padding: 0 },
    },
  },
});

export const views = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'flex-end',
  gap: 4,
  marginBottom: 8,
  padding: '0 12px',
});

/** Fills what is left of the last row, so that its tiles aren't stretched. */
export const rest = style({ flex: '10 0 0' });

/**
 * With minWidth 0 a tile may become narrower than its title. In the grid the computed width is at
 * most 336, and a tile may grow from there to 420 to fill its row.
 */
export const tile = recipe({
  base: { minWidth: 0 },
  variants: {
    view: {
      grid: { maxWidth: 420 },
      strip: { flexShrink: 1 },
      list: {},
    },
  },
});

/**
 * Being positioned, the card is what the overlaid actions are placed against. In the list the
 * first column of 168px holds the picture, and the second may shrink to nothing so that long
 * titles don't widen the page.
 */
export const card = recipe({
  base: { position: 'relative', minWidth: 0 },
  variants: {
    view: {
      grid: { display: 'flex', flexDirection: 'column', gap: 6 },
      strip: {},
      list: {
        display: 'grid',
        gridTemplateColumns: '168px minmax(0, 1fr)',
        columnGap: 16,
        rowGap: 6,
        padding: '10px 12px',
        borderRadius: Radius.Medium,
        ':hover': { background: Color['Opacity Surface'] },
      },
    },
  },
});

/**
 * The heights for grid and strip must equal those in the heights constant of MultimediaResultItem,
 * which derives the tile widths from them. In the list the button spans two rows, so the texts and
 * what follows them stack up beside it.
 */
export const opener = recipe({
  base: {
    display: 'block',
    width: '100%',
    borderRadius: Radius.Medium,
    ':focus-visible': focusRing,
  },
  variants: {
    view: {
      grid: { height: 168 },
      strip: { height: 96 },
      list: { height: 96, gridRow: 'span 2' },
    },
  },
});

/**
 * Clips its content to the rounded corners and is the reference for absolutely placed children.
 * The outline is a shadow and not a border, so it takes no room from the picture.
 */
export const picture = style({
  position: 'relative',
  display: 'block',
  height: '100%',
  overflow: 'hidden',
  borderRadius: Radius.Medium,
  background: Color['Background Subtle'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
});

export const filling = style({ height: '100%' });

/**
 * Fills its box and crops the overhang instead of distorting the picture. The small pictures in
 * the duplicates menu use it too.
 */
export const image = style({
  ...dimmedInDark,
  display: 'block',
  width: '100%',
  height: '100%',
  objectFit: 'cover',
});

export const missing = style({
  display: 'grid',
  placeItems: 'center',
  height: '100%',
  padding: 8,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  textAlign: 'center',
});

export const frames = style({ position: 'absolute', inset: 0 });

/**
 * Has no width here, so the element that uses it has to set one.
 */
export const progress = style({
  position: 'absolute',
  bottom: 0,
  left: 0,
  height: 3,
  background: Color['Primary Base'],
});

export const play = style({
  position: 'absolute',
  right: 8,
  bottom: 8,
  display: 'grid',
  placeItems: 'center',
  width: 24,
  height: 24,
  borderRadius: Radius.Circular,
  background: Color['Background Raised'],
  color: Color['Text Base'],
});

export const name = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  minWidth: 0,
  marginTop: 6,
});

/**
 * Has a background and a ring of its own, because it lies over pictures of any colour.
 */
export const actions = style({
  position: 'absolute',
  top: 8,
  right: 8,
  padding: 2,
  borderRadius: Radius.Small,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
});

export const badge = style({ position: 'absolute', bottom: 8, left: 8, display: 'flex' });

export const listContent = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 4,
  minWidth: 0,
});

export const facts = style({ display: 'flex', flexWrap: 'wrap', gap: 4 });

export const fact = style({
  ...tabularFigures,
  display: 'inline-flex',
  alignItems: 'center',
  gap: 4,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * Puts a dot before a fact unless it is the first child, so a list with a single fact shows no
 * dot.
 */
export const separatedFact = style([
  fact,
  { selectors: { '&:not(:first-child)::before': { content: '•' } } },
]);

export const duplicates = style({ alignSelf: 'flex-start' });

export const duplicateList = style({ margin: 0, padding: 0, listStyle: 'none' });

export const duplicate = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  width: '100%',
  padding: 8,
  borderRadius: Radius.Small,
  textAlign: 'start',
  ':hover': { background: Color['Opacity Surface'] },
  ':focus-visible': focusRing,
});

/**
 * Keeps its 48 by 36 beside a long title, as it may not shrink. The grid centres the file type
 * icon that stands in while there is no picture.
 */
export const duplicatePicture = style({
  display: 'grid',
  flexShrink: 0,
  placeItems: 'center',
  width: 48,
  height: 36,
  overflow: 'hidden',
  borderRadius: Radius.XSmall,
  background: Color['Opacity Surface'],
});

export const duplicateTexts = style({ minWidth: 0 });

export const duplicateTitle = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
});
