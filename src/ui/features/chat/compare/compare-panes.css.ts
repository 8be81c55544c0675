import { createVar, globalStyle, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type } = designTokens;

/** Wider than the messages where there is room, below each other where there is none. */
export const panes = style({
  display: 'grid',
  gridTemplateColumns: 'repeat(auto-fit, minmax(min(288px, 100%), 1fr))',
  gap: 16,
  width: 'max(100%, min(1080px, 100cqw - 48px))',
  alignSelf: 'center',
});

export const pane = style({
  display: 'flex',
  flexDirection: 'column',
  boxSizing: 'border-box',
  minWidth: 0,
  padding: '0 16px 16px',
  borderRadius: Radius.XLarge,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
});

/** Stays in view: beside a long answer nobody remembers which one it is. */
export const head = style({
  position: 'sticky',
  zIndex: 1,
  insetBlockStart: 0,
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  minHeight: 24,
  marginTop: 1,
  padding: '12px 0 8px',
  background: Color['Background Base'],
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const name = style({
  flex: 1,
  margin: 0,
  color: Color['Text Base'],
  fontSize: 'inherit',
  fontWeight: Type.Weight.Strong,
});

export const time = style({ ...tabularFigures });

/** As high as the other answer, so that the buttons stand side by side. */
export const body = style({ flex: 1, minWidth: 0, minHeight: 72, marginBottom: 16 });

/** Of the answer, as it is on the screen. */
export const answerHeight = createVar();
/** Pixels that title, head and field take of the window. */
const aroundAnswer = 248;

/** Beside a longer one, the end of an answer stays in view. */
export const answer = style({
  position: 'sticky',
  insetBlockStart: `min(44px, calc(100vh - ${aroundAnswer}px - ${answerHeight}))`,
  display: 'flex',
  flexDirection: 'column',
  gap: 12,
});

export const draft = style({
  padding: '12px 16px',
  borderRadius: Radius.Medium,
  background: Color['Background Subtle'],
});

/** The editor shows the lines of a letter as they are written. */
globalStyle(`${draft} p`, { whiteSpace: 'pre-line' });

export const again = style({ alignSelf: 'flex-start' });

export const failure = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  padding: '8px 8px 8px 12px',
  borderRadius: Radius.Medium,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
});

export const failureIcon = style({ flexShrink: 0, color: Color['Alert Base'] });

export const failureText = style({ flex: 1, color: Color['Text Subtle'] });

export const failureTitle = style({ display: 'block', color: Color['Text Base'] });
