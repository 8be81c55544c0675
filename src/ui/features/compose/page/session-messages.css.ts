/*
 * Styles for the messages of a session: questions to the right with their quotes, answers as plain
 * text, and the smaller lines for steps and failures.
 */
import { style } from '@vanilla-extract/css';
import { saidText } from '#ui/design/tokens/conversation-look.ts';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Radius, Type } = designTokens;

/**
 * A flex item does not shrink below its content by default; `minHeight: 0` allows it, so the
 * messages scroll inside.
 */
export const scroller = style({ flex: 1, minHeight: 0, overflowY: 'auto' });

export const thread = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 16,
  padding: '8px 20px 20px',
});

export const question = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'flex-end',
  gap: 6,
});

export const questionText = style({ ...saidText, maxWidth: '88%' });

/** Below a question without an answer. */
export const again = style({ alignSelf: 'flex-end' });

/**
 * Cuts a long quote after two lines. The line clamp works only together with this display, the
 * vertical orientation and the hidden overflow.
 */
export const quote = style({
  display: '-webkit-box',
  maxWidth: '88%',
  margin: 0,
  overflow: 'hidden',
  paddingInlineStart: 10,
  borderInlineStart: `2px solid ${Color['Border Base']}`,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  WebkitBoxOrient: 'vertical',
  WebkitLineClamp: 2,
});

export const answer = style({
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: '22px',
});

/**
 * Long words without a space, such as addresses, may break anywhere and cannot widen the pane.
 */
export const step = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  margin: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  overflowWrap: 'anywhere',
});

/**
 * Takes over the row of `step`; the colour given here replaces the subtle one.
 */
export const failure = style([
  step,
  {
    padding: '10px 12px',
    borderRadius: Radius.Medium,
    boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
    color: Color['Text Base'],
  },
]);

/**
 * Takes the free width and may shrink, so that long text wraps beside its neighbours.
 */
export const failureText = style({ flex: 1, minWidth: 0 });
