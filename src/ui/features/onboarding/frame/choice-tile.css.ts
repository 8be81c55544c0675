import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

const edge = (color: string, width: string) => `inset 0 0 0 ${width} ${color}`;
const chosen = {
  background: Color['Selection Surface'],
  boxShadow: edge(Color['Selection Base'], '1.5px'),
};

/** Everything that can be chosen, whether a control or a button is inside it or it is one itself. */
export const tile = style({
  position: 'relative',
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  boxSizing: 'border-box',
  minWidth: 0,
  minHeight: 48,
  padding: '6px 14px',
  borderRadius: Radius.XLarge,
  boxShadow: edge(Color['Border Base'], '1px'),
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '18px',
  textAlign: 'start',
  cursor: 'pointer',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&:focus-visible, &:has(:focus-visible)': focusRing,
    '&:has(:checked), &[data-is-chosen]': chosen,
    '&:disabled, &:has(:disabled)': { cursor: 'default' },
  },
});

export const large = style({ minHeight: 64 });

/** The icon above the texts, for tiles that stand beside each other in a narrow column. */
export const upright = style({
  flexDirection: 'column',
  alignItems: 'start',
  gap: 10,
  padding: 14,
});

/** What does something else than choose. */
export const quiet = style({
  justifyContent: 'center',
  gap: 8,
  boxShadow: edge(Color['Border Subtle'], '1px'),
  color: Color['Text Subtle'],
});

/** Over the whole tile: a click anywhere is one on the control. */
export const control = style({
  position: 'absolute',
  inset: 0,
  width: '100%',
  height: '100%',
  margin: 0,
  opacity: 0,
  cursor: 'inherit',
});

export const texts = style({ display: 'grid', flex: 1, minWidth: 0 });
export const name = style({ ...cutText, fontWeight: Type.Weight.Strong });
export const detail = style({
  ...cutText,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});
/** Up to two lines, for which every large tile has room. */
export const longDetail = style({
  display: '-webkit-box',
  overflow: 'hidden',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 2,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  lineHeight: '16px',
});
export const answer = style({ minWidth: 0, overflowWrap: 'anywhere' });

/** In a corner of an upright tile. */
export const cornerMark = style({ position: 'absolute', top: 14, insetInlineEnd: 14 });

export const mark = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 20,
  height: 20,
  marginInlineStart: 'auto',
  borderRadius: Radius.Circular,
  color: Color['Text Subtle'],
  selectors: {
    '&[data-is-on]': { background: Color['Selection Base'], color: Color['Selection On Base'] },
  },
});
