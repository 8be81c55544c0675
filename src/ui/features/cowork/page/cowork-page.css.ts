/*
 * Styles for the page's two layouts: an open session with its optional sidebar, header and panes,
 * and the start, which shares the outer row and column. Heights are handed down by flex from the
 * page's 100%, so the element around the page needs a height of its own. The panes carry only a
 * common basis here; their shares of the width are set inline by the session's view.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const page = style({ display: 'flex', height: '100%', minWidth: 0 });

/**
 * Both minimums are 0 so that the column can become smaller than its contents. With the default of
 * auto, long contents would push it beyond the page.
 */
export const content = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minWidth: 0,
  minHeight: 0,
});

export const waiting = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  flex: 1,
});

// The sessions beside an open one

export const sidebar = style({
  display: 'flex',
  flexDirection: 'column',
  flexShrink: 0,
  boxSizing: 'border-box',
  width: 256,
  overflowY: 'auto',
  padding: '0 8px 12px',
  borderInlineEnd: `1px solid ${Color['Border Subtle']}`,
});

export const sidebarHead = style({
  display: 'flex',
  alignItems: 'center',
  flexShrink: 0,
  height: 48,
  paddingInlineStart: 8,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
});

export const sidebarName = style({ margin: 0, font: 'inherit' });

export const sidebarTitle = style({
  display: 'flex',
  alignItems: 'center',
  height: 28,
  margin: '8px 0 0',
  padding: '0 8px',
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontWeight: Type.Weight.Strong,
});

export const spring = style({ flex: 1 });

// An open session

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  flexShrink: 0,
  boxSizing: 'border-box',
  height: 48,
  padding: '0 12px',
  fontSize: Type.Size['Text Medium'],
});

/**
 * With no button before it the title is the first child and gets a margin of 12 instead of 4: with
 * the header's padding of 12, its text then begins 24 pixels from the edge.
 */
export const title = style({
  ...cutText,
  margin: '0 6px 0 4px',
  color: Color['Text Base'],
  fontSize: 'inherit',
  fontWeight: Type.Weight.Strong,
  selectors: { '&:first-child': { marginInlineStart: 12 } },
});

/**
 * The doubled class outweighs a rule with a single class, whichever stylesheet is loaded later.
 */
export const tool = style({ selectors: { '&&': { color: Color['Text Subtle'] } } });

export const panes = style({ position: 'relative', display: 'flex', flex: 1, minHeight: 0 });

/**
 * From a basis of 0 the inline flexGrow alone divides the width: 0.6 and 0.4 make 600 and 400 of
 * 1000 pixels. The rule for hidden is needed because this display would otherwise win over the
 * browser's own style for the attribute.
 */
export const pane = style({
  display: 'flex',
  flexDirection: 'column',
  flex: '1 1 0',
  minWidth: 0,
  selectors: { '&[hidden]': { display: 'none' } },
});

/** The line between chat and file. It takes no room, but is easy to get hold of. */
export const handle = style({
  position: 'relative',
  zIndex: 1,
  flexShrink: 0,
  width: 9,
  marginInline: -4,
  cursor: 'col-resize',
  touchAction: 'none',
  '::before': {
    content: '""',
    position: 'absolute',
    insetBlock: 0,
    left: 4,
    width: 1,
    background: Color['Border Subtle'],
  },
  selectors: {
    '&:hover::before, &[data-is-dragging="true"]::before': { background: Color['Border Bold'] },
    '&:focus-visible': { ...insetFocusRing, borderRadius: Radius.XSmall },
  },
});
