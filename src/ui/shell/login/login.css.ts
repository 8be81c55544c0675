import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const screen = style({
  position: 'fixed',
  inset: 0,
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  // Safe: a small or zoomed window scrolls to all of it.
  justifyContent: 'safe center',
  background: designTokens.Color['Background Base'],
  color: designTokens.Color['Text Base'],
  textAlign: 'center',
  overflowY: 'auto',
});

export const content = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 8,
  margin: 'auto',
  padding: 24,
});

export const glyph = style({ marginBottom: 16 });

/** Keeps its height through all stages, so that nothing moves when they change. */
export const action = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 12,
  minHeight: 96,
  marginTop: 16,
});

export const footer = style({ display: 'flex', alignItems: 'center', gap: 16, padding: 24 });
