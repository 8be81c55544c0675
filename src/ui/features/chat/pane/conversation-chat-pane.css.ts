import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

const { Color, Type, Utilities } = designTokens;

export const frame = style({ position: 'relative', display: 'flex', height: '100%', minWidth: 0 });

export const pane = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  // Where the draft lies over it: nobody types where they can't see it.
  selectors: { '[data-draft="over"] > &': { visibility: 'hidden' } },
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 48,
  padding: '0 12px 0 24px',
  fontSize: Type.Size['Text Medium'],
});

export const title = style({
  flex: 1,
  minWidth: 0,
  overflow: 'hidden',
  margin: 0,
  color: Color['Text Base'],
  fontSize: 'inherit',
  fontWeight: Type.Weight.Strong,
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

export const scroller = style({
  flex: 1,
  minHeight: 0,
  overflowY: 'auto',
  // The messages stand above the field, with a scroll bar or without.
  scrollbarGutter: 'stable both-edges',
  selectors: {
    // Two answers are wider than the messages and ask how much room there is. Only then, as the browser
    // takes twice as long to open a chat with such a container.
    '&[data-compares="true"]': { containerType: 'inline-size' },
  },
});

const column = {
  boxSizing: 'border-box',
  width: '100%',
  maxWidth: 704 + 48,
  marginInline: 'auto',
  paddingInline: 'clamp(16px, calc((100% - 552px) / 2), 24px)',
} as const;

export const thread = style({
  ...column,
  // The same edges as below, though the scroll bar and its counterpart take 10 pixels each.
  paddingInline:
    'max(clamp(6px, calc((100% - 552px) / 2), 14px), min(calc((100% - 704px) / 2), 24px))',
  display: 'flex',
  flexDirection: 'column',
  gap: 24,
  minHeight: '100%',
  paddingBlock: '8px 20px',
});

/** Takes no room of its own. */
export const start = style({ marginBottom: -24 });

export const foot = style({
  ...column,
  position: 'relative',
  flexShrink: 0,
  paddingBottom: 20,
});

export const unanswered = style({ alignSelf: 'flex-end', marginTop: -16 });

export const rename = style({ selectors: { '&&': { flex: 1, marginInlineStart: -9 } } });

export const titleButton = style({ selectors: { '&&': { color: Color['Text Subtle'] } } });

/**
 * Below the field while nothing has been said, as much as above it. With the first question the field
 * slides down.
 */
export const belowField = style({
  ...column,
  flex: '0 0 0px',
  minHeight: 0,
  overflow: 'hidden',
  selectors: { '&:not(:empty)': { flexGrow: 1.2 } },
  '@media': {
    '(prefers-reduced-motion: no-preference)': {
      transition: 'flex-grow 200ms cubic-bezier(0.2, 0, 0, 1)',
    },
  },
});

export const slowAnswer = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 12,
});

/** Over the messages, above the field. */
export const toEnd = style({
  position: 'absolute',
  zIndex: 1,
  insetBlockEnd: '100%',
  insetInline: 0,
  display: 'flex',
  justifyContent: 'center',
  marginBottom: 12,
  pointerEvents: 'none',
});

export const toEndButton = style({
  selectors: {
    '&&': {
      background: Color['Background Raised'],
      boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
      pointerEvents: 'auto',
    },
  },
});
