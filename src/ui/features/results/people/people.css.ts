/*
 * Styles the avatar-and-name mention of a person and the raised guest panel, which scrolls beyond
 * 320px.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Utilities } = designTokens;

export const mention = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 6,
  minWidth: 0,
});

export const name = style({
  color: Color['Text Subtle'],
  ':hover': { color: Color['Text Base'], textDecoration: 'underline' },
});

export const guests = style({
  maxHeight: 320,
  minWidth: 240,
  padding: 8,
  overflowY: 'auto',
  borderRadius: Radius.Medium,
  background: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Raised,
});

export const guestsTitle = style({ display: 'block', padding: '4px 8px' });

/**
 * Without `minWidth: 0` a flex item won't shrink below its content, and long names couldn't be
 * truncated.
 */
export const guest = style({ display: 'flex', flexDirection: 'column', minWidth: 0 });
