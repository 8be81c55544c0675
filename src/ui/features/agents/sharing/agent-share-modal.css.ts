import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText, detailText, nameText } from '#ui/design/tokens/row-texts.ts';

const { Color } = designTokens;

export const banner = style({ marginTop: 12 });
/** Suggestions lie over it, not over the buttons below. */
export const people = style({ minHeight: 184, marginTop: 16 });

export const list = style({
  maxHeight: 264,
  margin: 0,
  padding: 0,
  overflowY: 'auto',
  listStyle: 'none',
});

export const person = style({ display: 'flex', alignItems: 'center', gap: 12, minHeight: 48 });
export const texts = style({ display: 'grid', gap: 1, flex: 1, minWidth: 0 });
export const name = style({ ...cutText, ...nameText });
export const detail = style({ ...cutText, ...detailText });

/** Lines up with the labels of the buttons below it. */
export const permission = style([detailText, { padding: '0 12px' }]);

export const failure = style([detailText, { margin: '8px 0 0', color: Color['Alert Base'] }]);

export const footer = style({ alignItems: 'center', paddingBlock: 12 });

/** The menu's text lines up with what stands above it. */
export const access = style({ flex: 1, minWidth: 0, marginInlineStart: -12 });
/** Other languages need more words than there is room for. */
export const accessButton = style({ maxWidth: '100%' });
