/*
 * Styles the side panel as a column that scrolls by itself and is hidden while its `data-state`
 * says it is closed. The width is exported as a number, because the component also reserves it as
 * space.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

/** Pixels. */
export const panelWidth = 360;

export const panel = style({
  flexShrink: 0,
  boxSizing: 'border-box',
  width: panelWidth,
  overflowY: 'auto',
  borderLeft: `1px solid ${designTokens.Color['Border Subtle']}`,
  background: designTokens.Color['Background Base'],
  selectors: { '&[data-state="closed"], &[data-state="never-open"]': { display: 'none' } },
});

/**
 * Inherits the panel's background; without one, the content would show through as it scrolls
 * beneath.
 */
export const header = style({
  position: 'sticky',
  top: 0,
  zIndex: 1,
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  minHeight: 48,
  boxSizing: 'border-box',
  padding: '8px 8px 8px 16px',
  background: 'inherit',
});

export const title = style({
  flex: 1,
  minWidth: 0,
  margin: 0,
  overflow: 'hidden',
  fontSize: 14,
  fontWeight: 600,
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

export const content = style({ padding: '0 16px 16px' });
