import { globalStyle, keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius } = designTokens;

export const response = style({ minWidth: 0, textWrap: 'pretty' });

/** A stretch of a long text. Out of view it costs nothing while the rest grows. */
export const stretch = style({
  selectors: { '&:not(:last-child)': { contentVisibility: 'auto' } },
});

// Stretches of one text keep the distances that its parts have in prose.
globalStyle(`${stretch} > :first-child`, { marginTop: 0 });
globalStyle(`${stretch} > :last-child`, { marginBottom: 0 });
globalStyle(`${stretch} + ${stretch}`, { marginTop: 12 });
globalStyle(`${stretch} + ${stretch}:has(> :is(h1, h2, h3, h4, h5, h6):first-child)`, {
  marginTop: 20,
});

const blink = keyframes({ '50%': { opacity: 0.25 } });

const growing = `${response}[data-is-streaming="true"] > ${stretch}:last-child`;

const holdsBlock = ':has(> :is(p, ul, ol, pre, blockquote):last-child)';

/** Where the next words will stand: within a list, behind the last words of its last item. */
globalStyle(
  `${growing} > :last-child:not(pre, table, ul, ol, blockquote)::after, ` +
    `${growing} > :is(ul, ol, blockquote):last-child ` +
    `:is(li, p):last-child:not(li:not(:last-child) *, ${holdsBlock})::after`,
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

/** The button shows while somebody may want it. */
export const copy = style({
  position: 'absolute',
  insetBlockStart: 8,
  insetInlineEnd: 8,
  selectors: { [`${code}:not(:hover, :focus-within) > &`]: { opacity: 0 } },
});
