import { createVar, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { panel as commentsPanel } from '../comments/comments.css.ts';

const { Color, Radius, Type } = designTokens;

export const width = createVar();

/** Pixels. The chat lies over stacks that are no wider: there is no room for both. */
export const mostCoveredWidth = 760;

/** Pixels. Up to that there is only room for the chat or the comments beside a stack. */
const mostWidthWithoutBoth = 1180;

export const panel = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  boxSizing: 'border-box',
  width,
  // The stack keeps room for the buttons above it.
  maxWidth: 'min(60%, 100% - 420px)',
  minHeight: 0,
  borderInlineStart: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Base'],
  '@container': {
    [`stack-page (max-width: ${mostCoveredWidth}px)`]: {
      position: 'absolute',
      zIndex: 5,
      inset: 0,
      width: 'auto',
      maxWidth: 'none',
      border: 0,
    },
    // The chat is there again when the comments have gone.
    [`stack-page (max-width: ${mostWidthWithoutBoth}px)`]: {
      selectors: { [`${commentsPanel} + &`]: { display: 'none' } },
    },
  },
});

/** Twelve pixels to grasp, of which two are seen. */
export const handle = style({
  position: 'absolute',
  zIndex: 1,
  top: 0,
  bottom: 0,
  insetInlineStart: -6,
  width: 12,
  cursor: 'col-resize',
  touchAction: 'none',
  outline: 'none',
  selectors: {
    '&:hover::after, &:focus-visible::after, &:active::after': {
      content: '""',
      position: 'absolute',
      insetBlock: 0,
      insetInlineStart: 5,
      width: 2,
      background: Color['Selection Base'],
    },
  },
});

/** At the lower end, near the field. */
export const start = style({
  display: 'flex',
  flexDirection: 'column',
  justifyContent: 'end',
  flex: 1,
});

export const greeting = style({
  margin: 0,
  color: Color['Text Base'],
  fontSize: 18,
  fontWeight: Type.Weight.Strong,
  lineHeight: '24px',
});

export const hint = style({
  margin: '12px 0 4px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Action Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const chip = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  boxSizing: 'border-box',
  minHeight: 34,
  margin: '0 -10px',
  // Questions of two lines stay apart.
  padding: '7px 10px',
  borderRadius: Radius.Small,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  textAlign: 'start',
  selectors: {
    '&:hover': { backgroundColor: Color['Opacity Surface'] },
    '&:focus-visible': insetFocusRing,
  },
});

/** The question may name links, whose names can be of any length. */
export const question = style({
  display: '-webkit-box',
  minWidth: 0,
  overflow: 'hidden',
  overflowWrap: 'anywhere',
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 3,
});

export const glyph = style({ flexShrink: 0 });

export const addContent = style({ alignSelf: 'start' });
