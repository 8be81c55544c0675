/*
 * Styles the cards that ask the user for an approval, an answer or a decision on a plan. Small
 * text styles are the base on which others build: quiet adds a colour to small, and page adds even
 * figures to quiet. Several selectors depend on the markup, namely on the button element,
 * aria-pressed, focus and data-is-code, so a change there has to be made on both sides.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/**
 * A plain object, not a class: its declarations are merged into each style that lists it.
 */
const small = {
  fontSize: Type.Size['Text Small'],
  lineHeight: Type.Lineheight['Text Small'],
} as const;

/** What waits for an answer: raised, where the prompt stands. */
export const card = style({
  boxSizing: 'border-box',
  width: '100%',
  padding: 12,
  border: `1px solid ${Color['Border Base']}`,
  borderRadius: Radius.XXLarge,
  background: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Raised,
  outline: 'none',
});

export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  minHeight: 24,
  paddingInlineStart: 8,
});

/**
 * Taking up the free width pushes the controls beside it to the end of the row.
 */
export const title = style({
  flex: 1,
  minWidth: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
  overflowWrap: 'anywhere',
});

export const quiet = style([small, { color: Color['Text Subtle'] }]);

/**
 * Figures of equal width keep the buttons on both sides still when 1 of 3 becomes 2 of 3.
 */
export const page = style([quiet, tabularFigures]);

// Approvals

/** An agent's long words must not push away what it would do. */
export const approvalText = style([
  quiet,
  { maxHeight: '15vh', overflowY: 'auto', margin: '2px 8px 0', overflowWrap: 'anywhere' },
]);

export const warning = style([
  small,
  { display: 'flex', gap: 8, margin: '4px 8px 0', color: Color['Text Base'] },
]);

/**
 * Without flexShrink 0, a long warning could squeeze the icon.
 */
export const warningIcon = style({ flexShrink: 0, marginTop: 1, color: Color['Warning Base'] });

/** Exactly what would be done. Long commands scroll. */
export const details = style([
  small,
  {
    display: 'grid',
    gridTemplateColumns: 'auto minmax(0, 1fr)',
    columnGap: 12,
    rowGap: 2,
    maxHeight: 'min(240px, 30vh)',
    overflowY: 'auto',
    margin: '10px 8px 0',
    padding: '8px 12px',
    borderRadius: Radius.Medium,
    background: Color['Opacity Surface'],
  },
]);

/** The name and the value of a detail stand in the columns of the list. */
export const detail = style({ display: 'contents' });

export const detailName = style({ color: Color['Text Subtle'] });

/**
 * React writes a false data-is-code as the text "false", so the attribute is there either way and
 * the selector has to ask for "true". For code, pre-wrap keeps line breaks and runs of spaces but
 * still wraps long lines.
 */
export const detailValue = style({
  margin: 0,
  color: Color['Text Base'],
  overflowWrap: 'anywhere',
  selectors: {
    '&[data-is-code="true"]': {
      fontFamily: Type.Family.Monospace,
      fontSize: 12,
      letterSpacing: '-0.01em',
      whiteSpace: 'pre-wrap',
    },
  },
});

/** Allowing at the left, refusing at the right. */
export const buttons = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 6,
  minHeight: 32,
  margin: '12px 8px 0',
});

/**
 * The automatic margin takes the free space of the row and so moves the refusals to its far end.
 */
export const refusals = style({ display: 'flex', gap: 4, marginInlineStart: 'auto' });

// Answers to choose from

export const options = style({ display: 'flex', flexDirection: 'column', gap: 2, marginTop: 6 });

/**
 * Option buttons and the row with the text field share this. The row is a div, so the button&
 * selectors leave it without hover and selection colours.
 */
export const option = style([
  small,
  {
    display: 'flex',
    alignItems: 'baseline',
    gap: 10,
    boxSizing: 'border-box',
    width: '100%',
    minHeight: 36,
    padding: '8px 10px',
    borderRadius: Radius.Large,
    color: Color['Text Base'],
    textAlign: 'start',
    selectors: {
      'button&:hover': { background: Color['Opacity Surface'] },
      // The first one has the keyboard: Enter takes it.
      'button&:focus, button&[aria-pressed="true"]': {
        background: Color['Selection Surface'],
        color: Color['Selection On Surface'],
      },
      'button&:focus-visible': insetFocusRing,
    },
  },
]);

/**
 * The fixed width lines up the texts of all answers.
 */
export const number = style([
  tabularFigures,
  { flexShrink: 0, width: 14, color: Color['Text Subtle'] },
]);

export const optionText = style({ flex: 1, minWidth: 0, overflowWrap: 'anywhere' });

export const description = style({ display: 'block', color: Color['Text Subtle'] });

/** Says which key takes the answer. */
export const enter = style({
  flexShrink: 0,
  visibility: 'hidden',
  selectors: { 'button:focus > &': { visibility: 'visible' } },
});

/**
 * Stands on the same element as option with equal specificity, so it must come after it here for
 * its alignItems and paddingBlock to win.
 */
export const ownAnswer = style({ alignItems: 'center', paddingBlock: 2 });

/**
 * The doubled class outweighs a single-class rule for the text area's padding, whichever comes
 * later.
 */
export const ownText = style({ minWidth: 0, selectors: { '&&': { padding: '6px 0' } } });

export const foot = style({ display: 'flex', justifyContent: 'flex-end', marginTop: 8 });
