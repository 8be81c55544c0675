import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Spacing, Type, Utilities } = designTokens;

/** In a corner of the window: the user may want to put the text elsewhere first. */
export const place = style({
  position: 'fixed',
  zIndex: 6,
  insetInlineEnd: Spacing['20'],
  bottom: Spacing['20'],
  display: 'grid',
  gap: Spacing['8'],
  width: 360,
  maxWidth: 'calc(100vw - 40px)',
});

export const card = style({
  display: 'grid',
  gap: Spacing['12'],
  padding: Spacing['16'],
  borderRadius: Radius.Large,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Floating}`,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const text = style({
  maxHeight: 120,
  overflowY: 'auto',
  overflowWrap: 'anywhere',
  whiteSpace: 'pre-wrap',
  color: Color['Text Subtle'],
  userSelect: 'text',
});

export const buttons = style({ display: 'flex', justifyContent: 'end', gap: Spacing['8'] });
