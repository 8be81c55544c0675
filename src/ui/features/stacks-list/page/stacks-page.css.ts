import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cardHeight } from '../cards/stack-grid-card.css.ts';

const { Color, Type } = designTokens;

/** Scrolls by itself: its width stays the same, however many stacks a filter leaves. */
export const page = style({
  boxSizing: 'border-box',
  height: '100%',
  overflowY: 'auto',
  scrollbarGutter: 'stable',
  // In a wide window what belongs together stays together.
  padding: '28px max(32px, calc(50% - 560px)) 32px',
  '@media': { '(width < 560px)': { padding: '20px 16px 24px' } },
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  gap: 8,
  height: 24,
  marginBottom: 12,
});

export const headTitle = style({
  margin: 0,
  fontSize: Type.Size['Title Small'],
  lineHeight: Type.Lineheight['Title Small'],
  fontWeight: Type.Weight.Strong,
});

export const narrowestCard = 240;
export const cardGap = 16;

export const grid = style({
  display: 'grid',
  gridTemplateColumns: `repeat(auto-fill, minmax(min(${narrowestCard}px, 100%), 1fr))`,
  gap: cardGap,
  margin: 0,
  padding: 0,
  listStyle: 'none',
});

/** Nobody who looks at the screen can read them. */
export const blurred = style({ filter: 'blur(16px)' });

/** Cards out of view cost nothing. The margin leaves room for shadows and focus rings. */
export const gridItem = style({
  minWidth: 0,
  contentVisibility: 'auto',
  containIntrinsicSize: `auto ${cardHeight}px`,
  overflowClipMargin: 24,
});

export const bar = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  minHeight: 32,
});

export const barCard = style({
  marginBottom: 12,
  selectors: { '* + &': { marginTop: 28 } },
});

export const filters = style({ display: 'flex', alignItems: 'center', flexShrink: 0, gap: 4 });
export const chips = style({ display: 'flex', gap: 2 });

/** The frame of the chosen filter: there, but no louder than the text. */
export const filter = style({
  selectors: {
    '&[aria-pressed="true"]': {
      boxShadow: `inset 0 0 0 1px ${Color['Border Bold']}`,
      fontWeight: Type.Weight.Strong,
    },
    '&[aria-pressed="false"]': { color: Color['Text Subtle'] },
  },
});

export const separator = style({
  width: 1,
  height: 16,
  margin: '0 2px',
  background: Color['Border Base'],
});

export const barEnd = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  marginInlineStart: 'auto',
});

export const search = style({ flex: 1, minWidth: 0, maxWidth: 420 });

/** Rows reach beyond the text, so that hovering moves nothing. */
export const list = style({ margin: '0 -8px' });

export const loading = style({ display: 'flex', justifyContent: 'center', padding: 48 });

export const end = style({ height: 1 });

export const empty = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 8,
  boxSizing: 'border-box',
  minHeight: '100%',
  padding: 32,
  textAlign: 'center',
  selectors: { '&[data-is-below]': { minHeight: 0, paddingTop: 64 } },
});

export const emptyText = style({
  maxWidth: 340,
  margin: '0 0 12px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
  textWrap: 'balance',
});
