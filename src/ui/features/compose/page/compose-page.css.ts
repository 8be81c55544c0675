/*
 * Lays out the compose page as a row of two panes, the chat and the draft, together with the looks
 * for waiting and failure.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const panes = style({ display: 'flex', height: '100%', minWidth: 0, minHeight: 0 });

/**
 * Beside the draft the chat keeps its 388 pixels; alone it fills the row. The rule for `hidden` is
 * needed because `display: flex` would otherwise win over the browser's own hiding.
 */
export const chat = style({
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 388,
  minHeight: 0,
  borderInlineEnd: `1px solid ${Color['Border Subtle']}`,
  selectors: {
    '&[data-is-alone="true"]': { flex: 1, width: 'auto', borderInlineEnd: 0 },
    '&[hidden]': { display: 'none' },
  },
});

/**
 * Makes no box of its own, so the editor inside is laid out directly in the row of panes.
 */
export const draft = style({
  display: 'contents',
  selectors: { '&[hidden]': { display: 'none' } },
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 48,
  padding: '0 8px 0 16px',
});

export const title = style({
  flex: 1,
  minWidth: 0,
  overflow: 'hidden',
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

export const waiting = style({ maxWidth: 560, margin: '72px auto' });

export const failure = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 12,
  height: '100%',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
});
