/*
 * Styles a panel with a title, a row of tabs and a list of prompt buttons, all from the shared
 * design tokens. Two states are read from attributes that the markup must set, `data-highlighted`
 * on the panel and `aria-selected` on a tab, so no class is switched for them.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The highlight replaces the inset border, since both are box shadows, and so the panel keeps its
 * size.
 */
export const panel = style({
  padding: 6,
  borderRadius: Radius.XLarge,
  background: Color['Background Base'],
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  selectors: {
    '&[data-highlighted="true"]': { boxShadow: `0 0 0 2px ${Color['Primary Base']}` },
  },
});

export const title = style({
  display: 'flex',
  alignItems: 'center',
  height: 32,
  padding: '0 12px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
});

export const tabs = style({ display: 'flex', gap: 4, padding: '0 8px 6px' });

export const tab = style({
  height: 28,
  padding: '0 10px',
  borderRadius: Radius.Small,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  selectors: {
    '&[aria-selected="true"]': { background: Color['Opacity Surface'], color: Color['Text Base'] },
  },
});

export const prompt = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  boxSizing: 'border-box',
  width: '100%',
  minHeight: 40,
  padding: '8px 12px',
  borderRadius: Radius.Medium,
  color: Color['Text Base'],
  fontFamily: Type.Family.Text,
  fontSize: Type.Size['Text Medium'],
  textAlign: 'start',
  selectors: {
    '&:hover, &:focus-visible': { background: Color['Opacity Surface - State 1'] },
  },
});

/**
 * Without an end frame, the browser animates towards the prompt's own style.
 */
const appear = keyframes({ from: { opacity: 0, translate: '0 -4px' } });

/**
 * The element must set `--index`: with 3 it starts after 90 ms. `backwards` keeps a prompt
 * transparent while it waits, or it would show, vanish and come in again.
 */
export const appearingPrompt = style([
  prompt,
  {
    '@media': {
      '(prefers-reduced-motion: no-preference)': {
        animation: `${appear} 160ms ease-out calc(var(--index) * 30ms) backwards`,
      },
    },
  },
]);

export const label = style({ flex: 1, marginRight: 8 });

export const arrow = style({ marginLeft: 8, color: Color['Text Subtle'] });
