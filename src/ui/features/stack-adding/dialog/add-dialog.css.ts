/*
 * Styles the dialog that collects content for a stack: its rows, its footer and the layers over
 * the tray. Some rules lean on others: results gets shorter after crumbs, and mark follows the
 * state of its result row, so crumbs and result have to be declared before them. zone is
 * positioned so that layers within it that are placed absolutely, as over and busy are, can fill
 * it.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText, detailText, nameText } from '#ui/design/tokens/row-texts.ts';
import { dimmedInDark } from '#ui/design/tokens/surfaces.ts';

const { Color, Radius, Type } = designTokens;

export const subtitle = style({
  margin: '2px 0 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
});

export const body = style({ paddingTop: 14 });

/** Everything between the field and the note has this height, so that the dialog never jumps. */
export const tray = style({
  boxSizing: 'border-box',
  height: 256,
});

/**
 * The height of 28 is taken off again in results, where a list right after the crumbs gets
 * calc(100% - 28px): of the tray's 256, 228 are left for rows. Change both together.
 */
export const crumbs = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  height: 28,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
});
/**
 * Reaches 4px beyond the start of the line, on whichever side the writing direction begins.
 */
export const back = style({ display: 'inline-flex', marginInlineStart: -4 });
export const crumb = style({ ...cutText, flexShrink: 1 });

/** Rows reach beyond the text, so that hovering moves nothing. */
export const results = style({
  height: '100%',
  margin: '0 -8px',
  padding: 0,
  overflowY: 'auto',
  listStyle: 'none',
  selectors: { [`${crumbs} + &`]: { height: 'calc(100% - 28px)' } },
});

/**
 * The padding of 8px makes up for the margin of -8px in results: the background reaches further
 * out while the contents stay in line with the rest. A row with data-active looks like a hovered
 * one.
 */
export const result = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  height: 48,
  padding: '0 8px',
  borderRadius: Radius.Medium,
  cursor: 'pointer',
  scrollMarginBlock: 4,
  selectors: { '&:hover, &[data-active]': { background: Color['Opacity Surface'] } },
});

/**
 * Being positioned, this is the box that a picture inside it fills. The size is fixed, so a
 * picture that appears later moves nothing.
 */
export const icon = style({
  position: 'relative',
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 32,
  height: 32,
  color: Color['Text Subtle'],
});

/** The upper edge tells most of a page. */
export const picture = style({
  ...dimmedInDark,
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  borderRadius: Radius.Small,
  background: Color['Background Base'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}`,
  objectFit: 'cover',
  objectPosition: 'top',
  selectors: { '&:not([data-is-loaded])': { opacity: 0 } },
});

/**
 * Without minWidth 0 this flex item would not get narrower than its longest text, and long titles
 * would push the row wide instead of being cut.
 */
export const texts = style({ display: 'grid', gap: 1, flex: 1, minWidth: 0 });
export const title = style({
  ...cutText,
  ...nameText,
  // Room for the line below found words, which would be cut off.
  marginBottom: -3,
  paddingBottom: 3,
});
/** Found words are underlined: a row has one weight. */
globalStyle(`${title} mark`, {
  textDecoration: 'underline',
  textDecorationColor: Color['Border Bold'],
  textDecorationThickness: 1,
  textUnderlineOffset: 3,
});
export const facts = style({
  ...cutText,
  ...detailText,
});

/**
 * The selectors need this to be a direct child of the row. Those for hovering and for a selected
 * row weigh the same, so the later one wins: a selected row that is hovered shows no background
 * here.
 */
export const mark = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 32,
  height: 32,
  borderRadius: Radius.Small,
  selectors: {
    [`${result}:hover > &, ${result}[data-active] > &`]: { background: Color['Opacity Surface'] },
    [`${result}[aria-selected=true] > &`]: {
      background: 'none',
      color: Color['Selection Base'],
    },
  },
});

/**
 * The border counts as part of the height, so this fills its container without overflowing.
 */
export const nothing = style({
  boxSizing: 'border-box',
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 10,
  height: '100%',
  border: `1.5px dashed ${Color['Border Base']}`,
  borderRadius: Radius.Large,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  textAlign: 'center',
});

/** Lies over the tray while files are above it or are being read. */
export const over = style({
  position: 'absolute',
  inset: 0,
  zIndex: 1,
  borderColor: Color['Selection Base'],
  background: `color-mix(in oklab, ${Color['Selection Base']} 11%, ${Color['Background Raised']})`,
  color: Color['Text Base'],
});

export const foot = style({ display: 'flex', alignItems: 'center', gap: 8, width: '100%' });

/**
 * The automatic margin takes up the free width of the row, which moves whatever follows to the
 * right end.
 */
export const help = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 6,
  marginRight: 'auto',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  selectors: { '&:hover': { color: Color['Text Base'] } },
});

export const duplicates = style({ ...cutText, display: 'block', marginTop: 4 });

export const chosen = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 20,
  height: 20,
  borderRadius: '50%',
  background: Color['Selection Base'],
  color: Color['Selection On Base'],
});

export const zone = style({ position: 'relative', marginTop: 12 });

/** While files are being read, what lies below can't be reached. */
export const busy = style({
  position: 'absolute',
  inset: 0,
  zIndex: 1,
  background: Color['Background Raised'],
});
