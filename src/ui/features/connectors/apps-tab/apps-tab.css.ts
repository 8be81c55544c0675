/*
 * Styles for the connector lists in the settings: tools on top, suite cards, rows in one or two
 * columns, and rows with a banner. Size rules are container queries that measure the element with
 * the tab class, so the parts must stand inside it for them to work. The banner's text and actions
 * are placed directly in the grid of rowWithBanner, because their own wrapper makes no box. A
 * change to that grid's columns therefore has to be made in the parts' gridColumn values too, wide
 * and narrow.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

/** Too little room for a text and a button side by side. */
const narrow = '(max-width: 400px)';

/** The lists go by the room that they have: the navigation beside them may be open or not. */
export const tab = style({ containerType: 'inline-size' });

export const tools = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 12,
  marginTop: 16,
});

/**
 * The doubled class outweighs a single class, so these values win over the control's own whatever
 * the order of the style sheets.
 */
export const filterOption = style({
  selectors: {
    '&&': {
      '@container': { '(max-width: 240px)': { paddingInline: 4, fontSize: 11 } },
    },
  },
});

/**
 * The auto margin pushes the field to the far end of the tools. At 460px or less its basis of 100%
 * forces it onto a line of its own.
 */
export const search = style({
  flex: '1 1 180px',
  maxWidth: 240,
  marginLeft: 'auto',
  '@container': { '(max-width: 460px)': { flexBasis: '100%', maxWidth: 'none' } },
});

export const heading = style({
  margin: '16px 0 4px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: '28px',
});

/** Rows reach over the edge of the texts, so that pointing at one moves nothing. */
export const rows = style({
  display: 'grid',
  gap: 2,
  margin: '0 -12px',
  padding: 0,
  listStyle: 'none',
});

/**
 * Stands after rows because both have the same weight: the later rule wins, and its top margin
 * replaces the 0 set there.
 */
export const firstRows = style({ marginTop: 16 });

/**
 * The minimum of 0 lets a column get narrower than its longest text, which would otherwise widen
 * it.
 */
export const twoColumns = style({
  gridTemplateColumns: 'minmax(0, 1fr) minmax(0, 1fr)',
  columnGap: 8,
  '@container': { '(max-width: 560px)': { gridTemplateColumns: 'minmax(0, 1fr)' } },
});

/**
 * The second selector keeps the row lit while something inside it is expanded, even when the
 * pointer has left.
 */
export const row = style({
  background: 'transparent',
  selectors: {
    '&[data-hovered], &:has([aria-expanded="true"])': { background: Color['Opacity Surface'] },
  },
});

/** A connection that needs its owner: the row and what is wrong with it are one thing. */
export const rowWithBanner = style({
  display: 'grid',
  gridTemplateColumns: 'auto minmax(0, 1fr) auto auto',
  gap: '1px 12px',
  alignItems: 'center',
  boxSizing: 'border-box',
  minHeight: 64,
  marginBottom: 6,
  padding: '8px 12px',
  borderRadius: Radius.XLarge,
  boxShadow: `inset 0 0 0 1px ${Color['Border Base']}`,
  '@container': { [narrow]: { gridTemplateColumns: 'auto minmax(0, 1fr) auto' } },
});

export const bannerIcon = style({ gridRow: '1 / 3' });
export const bannerName = style({ gridColumn: 2, alignSelf: 'end' });
/**
 * The narrow grid has three columns. Left in column 4, the menu would make an extra one.
 */
export const bannerMenu = style({
  gridRow: '1 / 3',
  gridColumn: 4,
  '@container': { [narrow]: { gridColumn: 3 } },
});

/** The banner's parts stand in the grid of the row. */
export const banner = style({ display: 'contents' });

export const bannerText = style({
  display: 'flex',
  gridRow: 2,
  gridColumn: 2,
  alignItems: 'center',
  alignSelf: 'start',
  gap: 6,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  lineHeight: Type.Lineheight['Label Small'],
  selectors: { '&[data-tone="alert"]': { color: Color['Alert Base'] } },
});

export const bannerSign = style({ flexShrink: 0 });

/**
 * At 400px or less the buttons leave column 3 to the menu and go below the text, in a third row.
 */
export const bannerActions = style({
  display: 'flex',
  gridRow: '1 / 3',
  gridColumn: 3,
  alignItems: 'center',
  gap: 4,
  '@container': { [narrow]: { gridRow: 3, gridColumn: 2, marginTop: 6 } },
});

/**
 * Two cards side by side need 240 + 12 + 240 = 492px; with less room they stack.
 */
export const suites = style({
  display: 'grid',
  gridTemplateColumns: 'repeat(auto-fit, minmax(240px, 1fr))',
  gap: 12,
  marginTop: 16,
});

/**
 * Both selectors ask whether the attribute is there, not what it holds, so it must be left out
 * while the suite is not connected.
 */
export const suite = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'start',
  gap: 4,
  padding: 16,
  borderRadius: Radius.XLarge,
  background: Color['Background Raised'],
  boxShadow: `inset 0 0 0 1px ${Color['Border Base']}`,
  selectors: {
    '&:not([data-connected]):hover': { background: Color['Background Subtle'] },
    '&[data-connected]': { boxShadow: `inset 0 0 0 1px ${Color['Success Base']}` },
  },
});

export const suiteName = style({
  marginTop: 8,
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
});

export const suiteText = style({
  marginBottom: 12,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const nothing = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 6,
  padding: '96px 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  textAlign: 'center',
});

export const nothingTitle = style({
  color: Color['Text Base'],
  fontWeight: Type.Weight.Strong,
});

export const skeletonText = style({ display: 'grid', gap: 8 });
