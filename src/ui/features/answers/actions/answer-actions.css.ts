import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color } = designTokens;

export const actions = style({
  display: 'flex',
  alignItems: 'center',
  gap: 2,
  // Icons line up with the text above them.
  marginInlineStart: -4,
  selectors: {
    // Nearer to the next question than messages are to each other, as they only show under the pointer.
    '&[data-is-last="false"]': { marginBlockEnd: -8, opacity: 0 },
    'article:is(:hover, :focus-within) > &': { opacity: 1 },
  },
  transition: 'opacity 100ms',
});

export const end = style({ marginInlineStart: 'auto' });

export const quiet = style({ selectors: { '&&': { color: Color['Text Subtle'] } } });

export const chosen = style({ selectors: { '&&': { color: Color['Selection Base'] } } });
