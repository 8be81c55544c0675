/*
 * Styles for the builder: the list of steps, the forms, and the panes for chat and preview. What
 * state a step or the chat is in comes from attributes in the markup, which the selectors match,
 * so no classes are switched. The panes share a limited height through nested flex columns, in
 * which fixed bars keep their size and the rest gives way.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type } = designTokens;

export const steps = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  minWidth: 0,
  margin: 0,
  padding: 0,
  listStyle: 'none',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Small'],
});

/**
 * The line between two steps belongs to the later one, so the first has none. As a flex item it
 * gets the gap of 8 on its other side.
 */
export const step = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  selectors: {
    '&[aria-current="step"]': { color: Color['Text Base'], fontWeight: Type.Weight.Strong },
    '& + &::before': {
      content: '""',
      width: 20,
      height: 1,
      background: Color['Border Base'],
    },
  },
});

/**
 * Takes its look from the attributes of the step around it. Done and current exclude each other,
 * as one needs a smaller index and the other the same.
 */
export const stepMark = style({
  ...tabularFigures,
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  width: 18,
  height: 18,
  borderRadius: Radius.Circular,
  boxShadow: `inset 0 0 0 1px ${Color['Border Bold']}`,
  fontSize: Type.Size['Text XSmall'],
  selectors: {
    '[data-is-done="true"] > &': {
      background: Color['Opacity Surface - State 1'],
      boxShadow: 'none',
      color: Color['Text Base'],
    },
    '[aria-current="step"] > &': {
      background: Color['Primary Base'],
      boxShadow: 'none',
      color: Color['Primary On Base'],
    },
  },
});

export const head = style({ display: 'flex', flexDirection: 'column', gap: 20 });

export const form = style({ display: 'flex', flexDirection: 'column', gap: 18 });

export const description = style({
  marginTop: 4,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text Medium'],
  lineHeight: Type.Lineheight['Text Medium'],
});

export const field = style({ display: 'flex', flexDirection: 'column', gap: 6 });

export const label = style({
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Label Small'],
});

/**
 * Takes up the room that is left and so pushes what follows to the end.
 */
export const spring = style({ flex: 1 });

// Chat and preview

export const panes = style({
  display: 'flex',
  height: 632,
  maxHeight: 'calc(100vh - 48px)',
});

/**
 * Keeps its 380 pixels, border included, while the preview beside it gives way. Alone it fills the
 * whole width and needs no dividing line.
 */
export const chat = style({
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 380,
  minHeight: 0,
  borderInlineEnd: `1px solid ${Color['Border Subtle']}`,
  selectors: { '&[data-is-alone="true"]': { flex: 1, width: 'auto', borderInlineEnd: 0 } },
});

/**
 * Without the zero minimums a flex item won't get smaller than its content, and a long line or
 * text would burst the pane.
 */
export const preview = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
});

/**
 * Positioned, so that something laid over it with absolute coordinates covers this part and not
 * the whole pane.
 */
export const shown = style({
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minHeight: 0,
});

/** The text can still be made out. */
export const outdated = style({
  position: 'absolute',
  inset: 0,
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  background: `color-mix(in srgb, ${Color['Background Raised']} 60%, transparent)`,
});

/**
 * The 56 pixels include the padding, and a long column below can't squeeze them.
 */
export const top = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 56,
  padding: '0 60px 0 24px',
});

/** In line with the messages. */
export const chatTop = style([top, { paddingInlineStart: 16 }]);

export const chips = style({ display: 'flex', flexWrap: 'wrap', gap: 6 });

export const skeleton = style({ display: 'flex', flexDirection: 'column', gap: 14 });
/**
 * Within the skeleton the margin adds to its gap, 18 + 14 = 32 pixels, because margins don't
 * collapse between flex items.
 */
export const skeletonPart = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 10,
  marginTop: 18,
});

export const previewFailure = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 12,
  maxWidth: 360,
  margin: '48px auto',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  textAlign: 'center',
});

/**
 * Keeps its height when the content above is too long.
 */
export const footer = style({
  display: 'flex',
  alignItems: 'center',
  flexShrink: 0,
  gap: 8,
  padding: '14px 24px 18px',
});
