/*
 * Lays out the template settings dialog: a list column of fixed width beside a preview that takes
 * the rest. Within the column the head keeps its height and the groups scroll below it. Two looks
 * hang on data attributes set by the markup, `data-is-alone` on the column and `data-is-selected`
 * on a row.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

export const settings = style({
  display: 'flex',
  height: 656,
  maxHeight: 'calc(100vh - 48px)',
});

/**
 * Alone in a narrow window, the column fills the dialog: `flex: 1` sets a basis of 0 and lets it
 * grow, so the 300 px no longer count.
 */
export const list = style({
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 300,
  minHeight: 0,
  borderInlineEnd: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Subtle'],
  selectors: { '&[data-is-alone="true"]': { flex: 1, borderInlineEnd: 0 } },
});

export const head = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 12,
  flexShrink: 0,
  padding: '18px 16px 12px',
});

/**
 * Without `minHeight: 0` this part would be as tall as all its rows and would not scroll.
 */
export const groups = style({ flex: 1, minHeight: 0, padding: '0 8px 12px', overflowY: 'auto' });

export const group = style({ margin: 0, padding: 0, listStyle: 'none' });

export const groupTitle = style({
  margin: '12px 8px 4px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
});

/**
 * The selected rule stands after the hover rule and has equal weight, so a selected row looks the
 * same below the pointer.
 */
export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  paddingInlineEnd: 4,
  borderRadius: Radius.Small,
  color: Color['Text Subtle'],
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&[data-is-selected="true"]': {
      background: Color['Opacity Surface - State 1'],
      color: Color['Text Base'],
    },
  },
});

/**
 * The ellipsis needs the hidden overflow and the single line, and `minWidth: 0` lets a long name
 * give way to the icons after it.
 */
export const name = style({
  flex: 1,
  minWidth: 0,
  overflow: 'hidden',
  padding: '0 8px',
  borderRadius: Radius.Small,
  fontSize: Type.Size['Text Small'],
  lineHeight: '32px',
  textAlign: 'start',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
  cursor: 'pointer',
  selectors: { '&:focus-visible': insetFocusRing },
});

export const nothing = style({
  margin: '32px 8px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  textAlign: 'center',
});

export const preview = style({ display: 'flex', flex: 1, minWidth: 0, minHeight: 0 });
