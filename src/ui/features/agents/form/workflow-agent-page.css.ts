/*
 * Lays out the form page on top of the builder's bench: form and preview side by side, or stacked
 * when narrow.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { bench as builderBench } from '../builder/builder-page.css.ts';

const { Color, Type } = designTokens;

/**
 * Shared by `bench` and `form`, which must switch together: below 900px the bench scrolls as a
 * whole, and the form gives up its own scrolling and fixed share.
 */
const narrow = '(width < 900px)';

/** Where there is no room beside it, the preview stands below the form. */
export const bench = style([
  builderBench,
  { '@media': { [narrow]: { flexDirection: 'column', overflowY: 'auto' } } },
]);

/**
 * In a bench of 1000px the form takes 440px; from about 1273px on it stays at 560px.
 */
export const form = style({
  boxSizing: 'border-box',
  width: 'clamp(380px, 44%, 560px)',
  flexShrink: 0,
  padding: '8px 24px 32px',
  overflowY: 'auto',
  '@media': { [narrow]: { width: '100%', overflowY: 'visible' } },
});

export const group = style({
  margin: '28px 0 12px',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  selectors: { '&:first-child': { marginTop: 0 } },
});

export const head = style({ display: 'flex', alignItems: 'flex-end', gap: 12, marginBottom: 20 });

export const name = style({ flex: 1 });

export const hint = style({
  maxWidth: 320,
  margin: 'auto',
  padding: 24,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  textAlign: 'center',
});
