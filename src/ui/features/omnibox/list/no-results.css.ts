/*
 * Styles a message with a picture beside its texts, or above them when the container is narrower
 * than 400 pixels.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type } = designTokens;

export const message = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flex: 1,
  gap: 20,
  padding: 20,
  color: Color['Text Subtle'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  '@container': {
    '(width < 400px)': {
      flexDirection: 'column',
      boxSizing: 'border-box',
      height: '100%',
      textAlign: 'center',
    },
  },
});

export const texts = style({ display: 'flex', flexDirection: 'column', minWidth: 0 });

export const title = style({ color: Color['Text Base'], fontWeight: Type.Weight.Strong });

/**
 * A plain inline element ignores a maximum width; as an inline-block, a query wider than 240
 * pixels ends in an ellipsis and the sentence around it stays readable.
 */
export const query = style({
  display: 'inline-block',
  maxWidth: 240,
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  verticalAlign: 'bottom',
  whiteSpace: 'nowrap',
});

export const glass = style({
  fill: Color['Background Raised'],
  stroke: 'currentColor',
  strokeWidth: 1.75,
});
