import { globalStyle, keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

export const response = style({ minWidth: 0, textWrap: 'pretty' });

// The parts of one text keep the distances that they have in prose.
globalStyle(`${response} > :first-child`, { marginTop: 0 });
globalStyle(`${response} > :last-child`, { marginBottom: 0 });

const blink = keyframes({ '50%': { opacity: 0.25 } });

/** Where the next words will stand. */
globalStyle(
  `${response}[data-is-streaming="true"] > :last-child:not(pre, table, ul, ol, blockquote)::after, ` +
    `${response}[data-is-streaming="true"] > :is(ul, ol, blockquote):last-child > :last-child::after`,
  {
    content: '""',
    display: 'inline-block',
    width: 8,
    height: 8,
    marginInlineStart: 6,
    borderRadius: Radius.Circular,
    background: Color['Icon Accent'],
    '@media': {
      '(prefers-reduced-motion: no-preference)': { animation: `${blink} 1.2s infinite` },
    },
  },
);

export const code = style({ position: 'relative', margin: '12px 0' });

globalStyle(`${code} > pre`, { margin: 0 });

/** There while somebody may want it. */
export const copy = style({
  position: 'absolute',
  insetBlockStart: 8,
  insetInlineEnd: 8,
  selectors: { [`${code}:not(:hover, :focus-within) > &`]: { opacity: 0 } },
});
