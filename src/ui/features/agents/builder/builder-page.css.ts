import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

/** Below this there is room for the talk or for the agent. */
const narrow = '(width < 900px)';

export const page = style({ display: 'flex', flexDirection: 'column', height: '100%' });

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  flexShrink: 0,
  minHeight: 52,
  padding: '0 12px',
});

/** The name gives way first. */
export const name = style({
  ...cutText,
  flexShrink: 20,
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
});

export const version = style({ flexShrink: 0, whiteSpace: 'nowrap' });

export const saving = style({
  ...cutText,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
  selectors: {
    '&[data-has-failed="true"]': { color: Color['Alert Base'] },
    // The agent's name needs the room.
    '&[data-has-failed="false"]': { '@media': { [narrow]: { width: 0 } } },
  },
});

export const actions = style({ display: 'flex', gap: 4, flexShrink: 0, marginInlineStart: 'auto' });

/** In a small window the icon says it, so that the agent's name has room. */
export const actionLabel = style({
  '@media': {
    '(width < 760px)': {
      position: 'absolute',
      width: 1,
      height: 1,
      overflow: 'hidden',
      clipPath: 'inset(50%)',
    },
  },
});

export const notice = style({ flexShrink: 0, margin: '0 12px 12px' });

export const bench = style({ display: 'flex', flex: 1, minHeight: 0 });

export const talk = style({
  display: 'flex',
  flexShrink: 0,
  width: 'clamp(340px, 36%, 452px)',
  minHeight: 0,
  '@media': { [narrow]: { flex: 1, width: 'auto' } },
  selectors: { '&[data-is-behind="true"]': { '@media': { [narrow]: { display: 'none' } } } },
});

/** Apart from the talk, so that nobody takes one field for the other. */
export const stage = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  margin: '0 12px 12px 0',
  overflow: 'hidden',
  borderRadius: Radius.XLarge,
  backgroundColor: Color['Background Subtle'],
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  '@media': { [narrow]: { marginInlineStart: 12 } },
  selectors: { '&[data-is-behind="true"]': { '@media': { [narrow]: { display: 'none' } } } },
});

export const stageHead = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  flexShrink: 0,
  height: 52,
  padding: '0 12px',
});

export const stageActions = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  marginInlineStart: 'auto',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});

export const executors = style({ display: 'flex', alignItems: 'center', gap: 8 });

/** A preview goes on while the details are read. */
export const view = style({
  display: 'flex',
  flex: 1,
  minHeight: 0,
  selectors: { '&[hidden]': { display: 'none' } },
});

export const sides = style({
  display: 'none',
  flexShrink: 0,
  padding: '0 12px 8px',
  '@media': { [narrow]: { display: 'flex' } },
});
