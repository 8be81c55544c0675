/*
 * Styles the column of a session's messages, and a small notice with an icon and a link.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const list = style({ display: 'flex', flexDirection: 'column', gap: 14, minWidth: 0 });

export const notice = style({
  display: 'flex',
  gap: 8,
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

/**
 * Must not shrink beside a long text; the margin lowers it towards the first line.
 */
export const noticeIcon = style({ flexShrink: 0, marginTop: 2, color: Color['Warning Base'] });

export const noticeLink = style({
  color: Color['Primary Base'],
  textDecoration: 'underline',
  textUnderlineOffset: '0.2em',
});
