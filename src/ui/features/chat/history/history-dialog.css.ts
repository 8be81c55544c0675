import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/** As high whatever is found. */
export const history = style({
  display: 'flex',
  flexDirection: 'column',
  boxSizing: 'border-box',
  height: 'min(508px, 70vh)',
  padding: '12px 24px 0',
});

export const list = style({
  flex: 1,
  minHeight: 0,
  margin: '0 -24px',
  padding: '0 24px 24px',
  overflowY: 'auto',
  maskImage: 'linear-gradient(to bottom, #000 calc(100% - 32px), transparent)',
});

export const group = style({
  margin: '14px 0 4px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Label XSmall'],
});

export const row = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  boxSizing: 'border-box',
  height: 48,
  // The tint begins before the text, which lines up with the field.
  margin: '0 -12px',
  paddingInlineEnd: 12,
  borderRadius: Radius.Medium,
  selectors: {
    '&:is(:hover, :focus-within)': { background: Color['Opacity Surface'] },
    '&:has([data-chat-row]:focus-visible)': insetFocusRing,
  },
});

const isInUse = `${row}:is(:hover, :focus-within)`;

export const open = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  flex: 1,
  minWidth: 0,
  height: '100%',
  paddingInlineStart: 12,
  cursor: 'pointer',
  selectors: { '&:focus-visible': { outline: 'none' } },
});

export const texts = style({ display: 'flex', flexDirection: 'column', flex: 1, minWidth: 0 });

const line = { overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' } as const;

export const title = style({
  ...line,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Label Medium'],
});

export const preview = style({
  ...line,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Label Small'],
});

/** Gives way to the actions. */
export const time = style({
  flexShrink: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  fontVariantNumeric: 'tabular-nums',
  selectors: { [`${isInUse} &`]: { display: 'none' } },
});

export const actions = style({
  display: 'flex',
  gap: 2,
  selectors: {
    [`:not(${isInUse}) > &`]: { position: 'absolute', opacity: 0, pointerEvents: 'none' },
  },
});

export const nothing = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 12,
  height: '100%',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
});

export const skeleton = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 8,
  flex: 1,
  paddingInlineStart: 12,
});

export const head = style({ display: 'flex', alignItems: 'center', gap: 8 });

export const search = style({ flex: 1 });
