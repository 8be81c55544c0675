/*
 * Lays out a card of the grid: a picture of fixed height, with controls placed over its corners,
 * and a foot with the name below it. The width is decided outside: whoever draws a card sets the
 * variables share and widest on it, which become its flexGrow and maxWidth. Hover, selection and
 * keyboard focus are states of the card but show on the picture, through selectors that begin at
 * the card.
 */
import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { deskSurface, dimmedInDark, paperSurface } from '#ui/design/tokens/surfaces.ts';
import { cut } from './item-look.css.ts';

const { Color, Motion, Radius, Type, Utilities } = designTokens;

/** Pixels. */
export const pictureHeight = 124;
/** With the name and the line below it. */
export const cardHeight = pictureHeight + 8 + 16 + 3 + 18;
export const rowGap = 20;
/**
 * In a narrow grid half of it comes off each card's 50%, so that two cards and the gap fill a row:
 * 2 × (50% − 6px) + 12px.
 */
export const cardGap = 12;

/** How much of its row a card takes: a wide picture has more than a narrow one. */
export const share = createVar();
/** In a row that isn't full. */
export const widest = createVar();

/**
 * With a flexBasis of 0 the shares alone divide the row: 1.5 and 0.5 split 400px into 300 and 100,
 * unless widest stops one earlier. The height is 124 + 8 + 16 + 3 + 18 = 169, where the 8 is the
 * gap set here and the 3 is the gap in foot; change them together.
 */
export const card = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flexGrow: share,
  flexBasis: 0,
  gap: 8,
  minWidth: 0,
  maxWidth: widest,
  height: cardHeight,
  borderRadius: Radius.Medium,
  outline: 'none',
  cursor: 'default',
  scrollMarginBlock: 72,
  selectors: { '&[data-dragged]': { opacity: 0.4 } },
});

/**
 * The outline is drawn by ::after because an inset shadow of the picture itself would lie beneath
 * the image that fills it. It lets the pointer through to what is below. The controls have a
 * zIndex of 1 to stay above it.
 */
export const picture = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  height: pictureHeight,
  overflow: 'hidden',
  borderRadius: Radius.Medium,
  background: deskSurface,
  transition: `box-shadow ${Motion.Duration.XXFast} ${Motion.Easing.Linear}`,
  '::after': {
    content: '""',
    position: 'absolute',
    inset: 0,
    borderRadius: 'inherit',
    boxShadow: `inset 0 0 0 1px ${Color['Opacity Surface - State 2']}`,
    pointerEvents: 'none',
  },
  selectors: {
    [`${card}:hover &`]: { boxShadow: Utilities.Boxshadow.Raised },
    [`${card}[aria-selected="true"] &::after`]: {
      boxShadow: `inset 0 0 0 2px ${Color['Selection Base']}`,
    },
    [`${card}:focus-visible &`]: focusRing,
  },
});

/**
 * Fills the picture whatever its proportions. What is too tall loses its lower end, so the top of
 * a page stays in view.
 */
export const image = style({
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  objectFit: 'cover',
  objectPosition: 'top',
  ...dimmedInDark,
});

/** Stands for what an item looks like, as long as nobody knows. */
export const paper = style({
  position: 'absolute',
  top: 16,
  bottom: 0,
  insetInline: 'max(16px, 50% - 76px)',
  overflow: 'hidden',
  boxSizing: 'border-box',
  padding: '12px 14px',
  borderRadius: `${Radius.Small} ${Radius.Small} 0 0`,
  background: paperSurface,
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
  color: Color['Text Subtle'],
  fontSize: 9,
  fontWeight: Type.Weight.Strong,
  lineHeight: '12px',
  overflowWrap: 'anywhere',
  '::after': {
    content: '""',
    display: 'block',
    height: 80,
    marginTop: 8,
    background: `repeating-linear-gradient(${Color['Opacity Surface - State 1']} 0 3px, transparent 3px 9px)`,
  },
});

export const check = style({
  position: 'absolute',
  zIndex: 1,
  top: 8,
  left: 8,
  display: 'inline-flex',
  borderRadius: 5,
  boxShadow: `0 0 0 2px ${Color['Background Raised']}`,
});

export const comments = style({
  ...tabularFigures,
  position: 'absolute',
  zIndex: 1,
  insetInlineEnd: 8,
  bottom: 8,
  display: 'inline-flex',
  alignItems: 'center',
  gap: 4,
  height: 22,
  padding: '0 7px 0 6px',
  borderRadius: Radius.Circular,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
  color: Color['Text Base'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
});

export const menu = style({ position: 'absolute', zIndex: 1, top: 8, right: 8, display: 'flex' });

/**
 * Without minWidth: 0 a long name would keep the foot as wide as its text instead of being cut.
 */
export const foot = style({ display: 'grid', gap: 3, minWidth: 0, padding: '0 2px' });

export const name = style({
  display: 'flex',
  alignItems: 'center',
  gap: 6,
  minWidth: 0,
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Label Small'],
});

export const nameText = style([cut, { color: Color['Text Base'] }]);
