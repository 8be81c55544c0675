/*
 * Styles the heading and the fieldset in which a chat asks what to write by, with its legend and
 * its wrapping row of chips.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const greeting = style({
  margin: 'auto 0 0',
  color: Color['Text Base'],
  fontFamily: Type.Family.Title,
  fontSize: Type.Size['Title Large'],
  fontWeight: Type.Weight.Strong,
  letterSpacing: '-0.015em',
  lineHeight: Type.Lineheight['Title Large'],
});

/**
 * Browsers give a fieldset a minimum width of its content, which `minWidth: 0` lifts so that the
 * chips can wrap.
 */
export const question = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 12,
  minWidth: 0,
  boxSizing: 'border-box',
  maxHeight: '100%',
  // The rings of chips at the edge would be cut off.
  margin: -4,
  padding: 4,
  border: 0,
  outline: 'none',
  overflowY: 'auto',
});

export const questionText = style({
  marginBottom: 12,
  padding: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
});

export const chips = style({ display: 'flex', flexWrap: 'wrap', gap: 8 });
