/*
 * Styles for the frame of the developer panels and for the rows inside it. Components state an
 * edge or a tone in data attributes, and the selectors here pick the matching look, so a change of
 * state needs no other class name.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Utilities } = designTokens;

export const panel = style({
  position: 'fixed',
  insetInline: 0,
  display: 'flex',
  flexDirection: 'column',
  background: Color['Background Raised'],
  color: Color['Text Base'],
  boxShadow: Utilities.Boxshadow.Floating,
  selectors: { '&[data-edge="top"]': { top: 0 }, '&[data-edge="bottom"]': { bottom: 0 } },
});

/**
 * Straddles the free edge: 8 pixels high, with 4 of them outside. It must be a direct child of the
 * element that carries the edge. Without touchAction, a drag by touch could be taken for scrolling
 * and end early.
 */
export const handle = style({
  position: 'absolute',
  insetInline: 0,
  height: 8,
  cursor: 'ns-resize',
  touchAction: 'none',
  selectors: {
    '[data-edge="top"] > &': { bottom: -4 },
    '[data-edge="bottom"] > &': { top: -4 },
  },
});

export const header = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  padding: '8px 12px',
  borderBottom: `1px solid ${Color['Border Subtle']}`,
});

/**
 * Takes up the free width even when empty, which pushes the buttons to the far end.
 */
export const note = style({ flex: 1, minWidth: 0, paddingInline: 8 });

/**
 * With minHeight at 0 the content can shrink below its natural height and scroll, instead of
 * growing out of the panel.
 */
export const content = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 12,
  flex: 1,
  minHeight: 0,
  overflowY: 'auto',
  padding: 12,
});

export const tab = style({ display: 'flex', flexDirection: 'column', gap: 12, paddingTop: 12 });

export const switches = style({ display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: 16 });

export const eventRow = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 8,
  minHeight: 32,
  padding: '4px 8px',
  borderRadius: Radius.Small,
  textAlign: 'start',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&[data-tone="alert"]': { color: Color['Alert Base'] },
  },
});

export const grow = style({ flex: 1, minWidth: 0, overflowWrap: 'anywhere' });

export const nested = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 8,
  marginBlock: 8,
  paddingInlineStart: 12,
  borderInlineStart: `1px solid ${Color['Border Subtle']}`,
});

export const summary = style({
  cursor: 'default',
  selectors: { '&[data-tone="alert"]': { color: Color['Alert Base'] } },
});

/** What was measured may be a long list, which would leave the others no room. */
export const unbroken = style({ whiteSpace: 'nowrap' });

export const remote = style({ color: Color['Primary CTA Base'] });
