/*
 * Lays out a conversation as a column in which questions keep to the right and everything else
 * takes the full width. The components set data attributes on a question's text, and the selectors
 * here turn them into its folded or drawn look. The zero minimum widths let flex children shrink
 * below their longest word, so that long text wraps instead of widening the column.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

export const list = style({ display: 'flex', flexDirection: 'column', gap: 16, minWidth: 0 });

export const question = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'flex-end',
  gap: 6,
  minWidth: 0,
});

/** In a column beside something it takes more of the little room. */
const questionWidth = 'max(78%, min(88%, 420px))';

/**
 * In a column of 400px the limit is 88%, so 352px; at 500px it is 420px; from about 538px on, 78%
 * is the larger and wins.
 */
export const questionText = style({
  boxSizing: 'border-box',
  maxWidth: questionWidth,
  padding: '8px 14px',
  borderRadius: Radius.XXLarge,
  borderEndEndRadius: Radius.XSmall,
  background: Color['Opacity Surface'],
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  overflowWrap: 'anywhere',
  whiteSpace: 'pre-wrap',
  selectors: {
    // Line breaks between its elements are none of the text.
    '&[data-is-drawn="true"]': { whiteSpace: 'normal' },
    '&[data-is-folded="true"]': {
      maxHeight: 180,
      // Not a clamp: a search in the conversation can scroll to what it has found.
      overflow: 'hidden',
      maskImage: 'linear-gradient(#000 calc(100% - 48px), transparent)',
    },
  },
});

/**
 * The clamp to two lines works only together with this display value, the vertical orientation and
 * the hidden overflow.
 */
export const quote = style({
  display: '-webkit-box',
  maxWidth: questionWidth,
  margin: 0,
  overflow: 'hidden',
  paddingInlineStart: 10,
  borderInlineStart: `2px solid ${Color['Border Base']}`,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 2,
});

export const answer = style({ display: 'flex', flexDirection: 'column', gap: 12, minWidth: 0 });

export const step = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  overflowWrap: 'anywhere',
});

/**
 * Goes on the icon alone, so the words of the step stay subtle.
 */
export const good = style({ color: Color['Success Base'] });

export const failure = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  minHeight: 40,
  padding: '0 8px 0 12px',
  borderRadius: Radius.Medium,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const failureIcon = style({ flexShrink: 0, color: Color['Alert Base'] });

export const failureText = style({ flex: 1, minWidth: 0, padding: '8px 0' });

/**
 * Takes 8 of the 16px gap of the list back, so the button stands closer to its question.
 */
export const unanswered = style({ alignSelf: 'flex-end', marginTop: -8 });
