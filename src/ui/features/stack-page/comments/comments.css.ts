/*
 * Styles the comments panel beside a stack: a head, a scrolling list and a composer in one column.
 * The list takes the height that the other two leave. Unread state comes in through a data
 * attribute, and the panel's place depends on the width of the "stack-page" container rather than
 * that of the window.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { detailText } from '#ui/design/tokens/row-texts.ts';
import { cut } from '../items/item-look.css.ts';

const { Color, Radius, Type } = designTokens;

/** Pixels. Comments lie over stacks that are no wider. */
const mostCoveredWidth = 700;

/**
 * The border counts towards the 340 pixels. In a container of 700 pixels or less the panel leaves
 * the flow and lies over the inline end, so the stack keeps its width; maxWidth holds it inside a
 * container narrower than 340.
 */
export const panel = style({
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 340,
  borderInlineStart: `1px solid ${Color['Border Subtle']}`,
  background: Color['Background Base'],
  '@container': {
    [`stack-page (max-width: ${mostCoveredWidth}px)`]: {
      position: 'absolute',
      zIndex: 6,
      insetBlock: 0,
      insetInlineEnd: 0,
      maxWidth: '100%',
    },
  },
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  flexShrink: 0,
  minHeight: 56,
  padding: '0 12px 0 20px',
});

/**
 * Without minWidth 0 a long text would keep this item from shrinking and push its neighbours out.
 */
export const headTexts = style({ display: 'grid', flex: 1, minWidth: 0 });

export const title = style({
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: '18px',
});

export const subtitle = style([cut, detailText]);

/**
 * minHeight 0 lets the list get smaller than its content, so that it scrolls instead of stretching
 * the panel.
 */
export const list = style({ flex: 1, minHeight: 0, overflowY: 'auto', padding: '8px 12px' });

/**
 * The selector asks only whether the attribute is there: even a value of "false" counts as unread,
 * so it must be left off for read comments.
 */
export const card = style({
  display: 'flex',
  gap: 10,
  padding: 8,
  borderRadius: Radius.Medium,
  selectors: { '&[data-is-unread]': { backgroundColor: Color['Opacity Surface'] } },
});

export const cardBody = style({ flex: 1, minWidth: 0 });

export const cardHead = style({ display: 'flex', alignItems: 'center', gap: 6, minHeight: 24 });

export const author = style([
  cut,
  { color: Color['Text Base'], fontSize: Type.Size['Text Small'], fontWeight: Type.Weight.Strong },
]);

export const time = style({ ...detailText, flexShrink: 0 });

/**
 * Hidden by opacity, not by display, so the tools keep their room and can still take the focus,
 * which then shows them through focus-within. The selector uses the class of card, which has to be
 * defined above.
 */
export const cardTools = style({
  display: 'flex',
  marginInlineStart: 'auto',
  opacity: 0,
  selectors: { [`${card}:hover &, ${card}:focus-within &`]: { opacity: 1 } },
});

/**
 * Line breaks that were typed are kept while runs of spaces collapse, and a long address may break
 * at any point.
 */
export const text = style({
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
  overflowWrap: 'anywhere',
  whiteSpace: 'pre-line',
});

export const thread = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  width: '100%',
  padding: 8,
  borderRadius: Radius.Medium,
  textAlign: 'start',
  selectors: {
    '&:hover': { backgroundColor: Color['Opacity Surface'] },
    '&:focus-visible': insetFocusRing,
  },
});

/**
 * The attribute belongs on the name itself here, not on the row around it.
 */
export const threadName = style([
  cut,
  {
    color: Color['Text Base'],
    fontSize: Type.Size['Text Small'],
    selectors: { '&[data-is-unread]': { fontWeight: Type.Weight.Strong } },
  },
]);

export const composer = style({ display: 'grid', gap: 8, padding: '8px 16px 16px' });

/**
 * The avatar takes its own width and the field gets the rest.
 */
export const composerField = style({
  display: 'grid',
  gridTemplateColumns: 'auto 1fr',
  gap: 10,
  paddingInlineStart: 4,
});

/** Beside the first line of the field. */
export const composerAvatar = style({ marginTop: 5 });

export const composerFoot = style({ display: 'flex', justifyContent: 'end', gap: 8 });
