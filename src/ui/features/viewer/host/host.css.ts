/*
 * Styles the frame that viewer and error panel share, and the centred column of picture, title and
 * message inside the panel.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

/** All of the viewer, whatever it shows. */
export const frame = style({
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  minWidth: 0,
  minHeight: 0,
  height: '100%',
  background: Color['Background Subtle'],
});

/**
 * The 52px of padding at the bottom lift the centred column by half of that, 26px above the true
 * middle.
 */
export const panel = style({
  display: 'flex',
  flex: 1,
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  padding: '0 24px 52px',
  textAlign: 'center',
});

export const illustration = style({ color: Color['Text Subtle'] });

export const panelTitle = style({
  margin: '16px 0 4px',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: '20px',
});

export const panelMessage = style({
  maxWidth: 400,
  margin: '0 0 20px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
});
