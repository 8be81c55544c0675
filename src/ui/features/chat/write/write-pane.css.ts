/*
 * Styles for the draft's pane, for the button that leads to it and for the name inside. The pane
 * stands beside the chat, or lies over it where its parent says so by `data-draft="over"`.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The chat keeps 36% within its limits: of 1000px it gets 388 and the pane 612, of 2000px 560 and
 * 1440. `isOverChat` in the pane's component recognises the overlay by `position: absolute`, so
 * the two must change together.
 */
export const pane = style({
  display: 'flex',
  // Most of what people read and write here is the draft.
  flex: '0 0 calc(100% - clamp(388px, 36%, 560px))',
  minWidth: 0,
  height: '100%',
  borderInlineStart: `1px solid ${Color['Border Subtle']}`,
  outline: 'none',
  selectors: {
    '[data-draft="over"] > &': {
      position: 'absolute',
      zIndex: 3,
      inset: 0,
      border: 0,
      background: Color['Background Base'],
    },
  },
});

/** Leads from the chat to its draft. */
export const openDraft = style({
  display: 'flex',
  alignItems: 'center',
  gap: 10,
  width: '100%',
  boxSizing: 'border-box',
  padding: '10px 12px',
  borderRadius: Radius.Large,
  boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  cursor: 'pointer',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '&[aria-pressed="true"]': { boxShadow: `inset 0 0 0 1px ${Color['Selection Base']}` },
    '&:focus-visible': focusRing,
  },
});

/**
 * A flex item won't shrink below its text without `minWidth: 0`, and the ellipsis would not
 * appear.
 */
export const draftName = style({
  flex: 1,
  minWidth: 0,
  overflow: 'hidden',
  textAlign: 'start',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});
