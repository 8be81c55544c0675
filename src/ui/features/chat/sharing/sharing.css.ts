/*
 * Styles the sharing features of the chat: a cropped preview of the conversation, the header and
 * hint texts, the banner over the messages and a table with its empty state. Colors, radii and
 * type come from the design tokens, so themes reach these styles without changes here. Some styles
 * only work in pairs: the preview cuts off the page inside it, and the small header is built on
 * the normal one.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/** The chat as its readers get it: a page on a desk. */
export const preview = style({
  height: 156,
  margin: '4px 0 16px',
  overflow: 'hidden',
  borderRadius: Radius.XLarge,
  background: `light-dark(${Color['Opacity Surface']}, rgb(0 0 0 / 0.32))`,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
});

/**
 * Taller than the preview on purpose. Its top margin and height come to 218, about 174 after the
 * zoom of 0.8, while the preview is 156 high and hides the rest. The page therefore seems to run
 * on below the edge, which is why only its upper corners are round.
 */
export const previewPage = style({
  boxSizing: 'border-box',
  height: 200,
  margin: '18px 28px 0',
  padding: '14px 18px',
  overflow: 'hidden',
  borderRadius: `${Radius.Large} ${Radius.Large} 0 0`,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
  zoom: 0.8,
});

export const who = style({ display: 'flex', alignItems: 'flex-start', gap: 12 });

/**
 * Without `flexShrink: 0` a long text beside it would squeeze the circle into an oval.
 */
export const whoSign = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 36,
  height: 36,
  borderRadius: Radius.Circular,
  background: Color['Opacity Surface'],
  color: Color['Text Base'],
});

/** The menu's text lines up with what stands below. */
export const audience = style({
  selectors: { '&&': { height: 24, marginInlineStart: -13, whiteSpace: 'nowrap' } },
});

export const hint = style({
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textWrap: 'pretty',
});

/**
 * The doubled class outweighs rules that use a single class, so these values win over a
 * component's own styles whatever the order of the stylesheets.
 */
export const manage = style({
  selectors: {
    '&&': {
      marginInlineStart: -12,
      color: Color['Text Subtle'],
      fontWeight: Type.Weight.Base,
    },
  },
});

/**
 * Takes the free space of a flex row and so pushes what follows it to the end.
 */
export const spring = style({ flex: 1 });

export const header = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  padding: '10px 14px',
  borderRadius: Radius.Large,
  background: Color['Opacity Surface'],
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * Must stay below `header`: both classes are put on the element with equal weight, and the later
 * rule decides on padding and background.
 */
export const smallHeader = style([header, { marginBottom: 12, padding: 0, background: 'none' }]);

/** Over the messages, so that none of them moves. */
export const banner = style({
  position: 'absolute',
  zIndex: 2,
  insetBlockStart: 52,
  insetInline: 24,
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  boxSizing: 'border-box',
  height: 40,
  maxWidth: 704,
  marginInline: 'auto',
  padding: '0 6px 0 14px',
  borderRadius: Radius.Large,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
});

export const good = style({ flexShrink: 0, color: Color['Success Base'] });

export const table = style({ width: '100%', borderCollapse: 'collapse', textAlign: 'start' });

export const columnName = style({
  padding: '6px 12px 6px 0',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
  textAlign: 'start',
});

/**
 * The ellipsis needs the hidden overflow, the single line and the limited width together. In a
 * table cell the height acts as a minimum.
 */
export const cell = style({
  maxWidth: 240,
  height: 44,
  paddingInlineEnd: 12,
  overflow: 'hidden',
  borderTop: `1px solid ${Color['Border Subtle']}`,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

export const empty = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  minHeight: 160,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
});
