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
    '&[data-is-last="false"]': { opacity: 0 },
    'article:is(:hover, :focus-within) > &': { opacity: 1 },
  },
  transition: 'opacity 100ms',
});

export const quiet = style({ selectors: { '&&': { color: Color['Text Subtle'] } } });

export const chosen = style({ selectors: { '&&': { color: Color['Selection Base'] } } });
