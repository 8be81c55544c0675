/*
 * Styles the status badge as one line of text that is cut off with an ellipsis when its container
 * is narrower, with a colour pair for each tone.
 */
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const statusBadge = recipe({
  base: {
    display: 'inline-block',
    flexShrink: 0,
    boxSizing: 'border-box',
    maxWidth: '100%',
    overflow: 'hidden',
    paddingInline: 7,
    borderRadius: Radius.Circular,
    fontFamily: Type.Family.Text,
    fontSize: Type.Size['Text XSmall'],
    fontWeight: Type.Weight.Base,
    lineHeight: '18px',
    textOverflow: 'ellipsis',
    whiteSpace: 'nowrap',
  },
  variants: {
    tone: {
      neutral: { backgroundColor: Color['Opacity Surface'], color: Color['Text Subtle'] },
      attention: tone('Primary'),
      success: tone('Success'),
      warning: tone('Warning'),
      alert: tone('Alert'),
    },
  },
});

/**
 * Stays a function declaration because `recipe` above calls it while the module loads, and only a
 * declaration is hoisted. 'Alert' gives 'Alert Surface' behind 'Alert On Surface'.
 */
function tone(group: 'Primary' | 'Success' | 'Warning' | 'Alert') {
  return { backgroundColor: Color[`${group} Surface`], color: Color[`${group} On Surface`] };
}
