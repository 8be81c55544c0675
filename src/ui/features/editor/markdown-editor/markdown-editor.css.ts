import { globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Spacing, Type } = designTokens;

export const text = style({
  minHeight: '1lh',
  outline: 'none',
  caretColor: Color['Primary Base'],
});

export const plainText = style({
  fontFamily: Type.Family.Monospace,
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
});

export const placeholder = style({
  position: 'absolute',
  inset: 0,
  color: Color['Text Subtle'],
  pointerEvents: 'none',
});

export const bold = style({ fontWeight: Type.Weight.Strong });
export const italic = style({ fontStyle: 'italic' });
export const underline = style({ textDecoration: 'underline' });
export const strikethrough = style({ textDecoration: 'line-through' });
export const underlineStrikethrough = style({ textDecoration: 'underline line-through' });

/** Between two parts of the text. */
export const selectedLine = style({ boxShadow: `0 0 0 2px ${Color['Selection Base']}` });

/** The editor puts a list below an item into one of its own, which has no dot. */
export const nestedListItem = style({
  listStyle: 'none',
  // It only holds the items below another one, which have boxes of their own.
  selectors: { '&&::before': { display: 'none' } },
});

/** Pixels for the box within the item: the library looks for clicks on it only there. */
const boxSpace = 22;
/** The box of a task is drawn and pressed at the place of the dot. */
export const taskItem = style({
  position: 'relative',
  listStyle: 'none',
  outline: 'none',
  '::before': {
    content: '""',
    position: 'absolute',
    top: 4,
    insetInlineStart: 0,
    boxSizing: 'border-box',
    width: 14,
    height: 14,
    border: `1px solid ${Color['Border Bold']}`,
    borderRadius: Radius.XSmall,
    cursor: 'pointer',
  },
  selectors: {
    // More than all items have.
    '&&': { marginInlineStart: -boxSpace, paddingInlineStart: boxSpace + 2 },
  },
});
export const doneItem = style({
  '::before': {
    borderColor: Color['Primary CTA Base'],
    backgroundColor: Color['Primary CTA Base'],
  },
  '::after': {
    content: '""',
    position: 'absolute',
    top: 6,
    insetInlineStart: boxSpace - 17,
    width: 3,
    height: 7,
    border: `solid ${Color['Background Base']}`,
    borderWidth: '0 1.5px 1.5px 0',
    transform: 'rotate(45deg)',
    pointerEvents: 'none',
  },
});

globalStyle(`${text} > :first-child`, { marginTop: 0 });
globalStyle(`${placeholder} > :first-child`, { marginTop: 0 });
globalStyle(`${text} a`, { cursor: 'text' });
export const withOpenLinks = style({});
globalStyle(`${withOpenLinks} a`, { cursor: 'pointer' });
// The last block can always be left downwards.
globalStyle(`${text} > :last-child`, { marginBottom: Spacing['8'] });
