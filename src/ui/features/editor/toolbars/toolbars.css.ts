/*
 * Holds the styles that the toolbars share, with colours, radii and font sizes taken from the
 * design tokens. The floating look is defined once and reused for the bar at the caret.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type, Utilities } = designTokens;

export const formats = style({ display: 'flex', alignItems: 'center', gap: 2 });

export const separator = style({
  flexShrink: 0,
  width: 1,
  height: 16,
  margin: '0 4px',
  backgroundColor: Color['Border Base'],
});

export const active = style({ backgroundColor: Color['Opacity Surface - State 1'] });

export const linkField = style({ width: 240 });

/** Over the text, in the opposite colours. */
export const floatingBar = style({
  display: 'flex',
  alignItems: 'center',
  gap: 2,
  width: 'max-content',
  padding: 4,
  borderRadius: Radius.Large,
  backgroundColor: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Raised,
  color: Color['Text Base'],
});

/** Over the lower edge of the text, in its middle. */
export const caretBar = style({
  position: 'absolute',
  zIndex: 2,
  insetInline: 0,
  bottom: 16,
  display: 'flex',
  justifyContent: 'center',
  pointerEvents: 'none',
});
/**
 * Takes clicks again, which the surrounding caretBar lets through. That strip spans the full width
 * and would otherwise cover the text on both sides of the bar.
 */
export const caretBarContent = style([floatingBar, { pointerEvents: 'auto' }]);

/**
 * With border-box the 48 pixels include the transparent border, so giving it a colour moves
 * nothing.
 */
export const staticBar = style({
  display: 'flex',
  alignItems: 'center',
  gap: 2,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 48,
  padding: '0 8px 0 12px',
  borderBottom: '1px solid transparent',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
});
export const centered = style({ justifyContent: 'center' });
export const spacer = style({ flex: 1 });
