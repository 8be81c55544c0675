import { style } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';
import { focusRing } from '../tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/** Keeps a tag on the line of the word before it, so that none begins a line. */
export const glued = style({ whiteSpace: 'nowrap' });

/** Lower than a line of running text, which keeps its height. */
export const tag = style({
  display: 'inline-flex',
  alignItems: 'center',
  gap: 4,
  boxSizing: 'border-box',
  height: 18,
  maxWidth: 160,
  padding: '0 6px 0 4px',
  borderRadius: Radius.Circular,
  backgroundColor: Color['Opacity Surface'],
  color: Color['Text Subtle'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text XSmall'],
  fontWeight: 450,
  lineHeight: '14px',
  verticalAlign: '-0.5px',
  cursor: 'pointer',
  selectors: {
    '&:hover': { backgroundColor: Color['Opacity Surface - State 1'] },
    '&:focus-visible': focusRing,
    '&[aria-expanded="true"]': {
      backgroundColor: Color['Selection Surface - State 1'],
      color: Color['Selection On Surface'],
    },
  },
});

export const icon = style({ display: 'inline-flex', flexShrink: 0 });

export const name = style({ minWidth: 0, overflow: 'hidden', textOverflow: 'ellipsis' });
