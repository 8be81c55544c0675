/*
 * Styles the brief from its frame down to single questions and people. Several styles build on
 * others: questions and people extend list, pills react to an itemDetails parent, and
 * questionButton reacts to the data-open attribute of the row around it. A style has to be
 * declared before those that refer to it.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { cutText, detailText, nameText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

/**
 * The full minimum height lets the content stretch and push the footer down even when the brief is
 * short. The outline is off because script moves the focus here.
 */
export const frame = style({
  display: 'flex',
  flexDirection: 'column',
  minHeight: '100%',
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
  outline: 'none',
});

/**
 * Content scrolls beneath the header, so it needs its own background and a place above.
 */
export const header = style({
  position: 'sticky',
  top: 0,
  zIndex: 1,
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  minHeight: 48,
  padding: '0 8px 0 20px',
  background: Color['Background Base'],
});

/**
 * Takes the free width, which pushes the buttons to the end.
 */
export const title = style({ ...nameText, ...cutText, flex: 1, margin: 0 });

export const content = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 18,
  flex: 1,
  padding: '4px 20px 20px',
});

export const footer = style({ position: 'sticky', bottom: 8, margin: '0 8px 8px' });

export const sectionHeader = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  minHeight: 24,
  marginBottom: 2,
});

export const sectionName = style({ ...nameText, margin: 0, color: Color['Text Subtle'] });

export const text = style({ margin: 0, textWrap: 'pretty', overflowWrap: 'anywhere' });

export const itemDetails = style({
  display: 'flex',
  flexWrap: 'wrap',
  alignItems: 'center',
  gap: 6,
});

/**
 * Directly inside itemDetails the gap already provides the spacing. Under any other parent the
 * pills need a margin of their own.
 */
export const pills = style({
  display: 'flex',
  flexWrap: 'wrap',
  gap: 4,
  selectors: { [`:not(${itemDetails}) > &`]: { marginTop: 6 } },
});

export const pillTitle = style({ ...cutText, display: 'block', maxWidth: 200 });

export const list = style({ margin: 0, padding: 0, listStyle: 'none' });

export const item = style({ padding: '5px 0', overflowWrap: 'anywhere' });

export const detail = style({ ...detailText, ...cutText, display: 'block' });

/**
 * The content is inset by 20px. Pulling the rows out by 12 puts their background 8px from the
 * edge, and the button's padding of 12 brings the question's text back to 20.
 */
export const questions = style([list, { margin: '0 -12px' }]);

export const question = style({
  borderRadius: Radius.Large,
  selectors: { '&[data-open]': { background: Color['Opacity Surface'] } },
});

/**
 * In an open row the hover background is dropped, since the row already paints the same colour
 * behind it.
 */
export const questionButton = style({
  display: 'flex',
  alignItems: 'flex-start',
  justifyContent: 'space-between',
  gap: 8,
  width: '100%',
  padding: '8px 12px',
  borderRadius: Radius.Large,
  textAlign: 'start',
  selectors: {
    '&:hover': { background: Color['Opacity Surface'] },
    '[data-open] > &:hover': { background: 'none' },
    '&:focus-visible': insetFocusRing,
  },
});

export const answer = style({
  padding: '0 34px 10px 12px',
  color: Color['Text Subtle'],
  textWrap: 'pretty',
});

/**
 * A minimum of 0 lets the columns stay equal and shrink below their content, so a long name can't
 * widen its column.
 */
export const people = style([
  list,
  {
    display: 'grid',
    gridTemplateColumns: 'repeat(2, minmax(0, 1fr))',
    gap: '10px 12px',
    marginTop: 4,
  },
]);

export const person = style({ display: 'flex', alignItems: 'center', gap: 8, minWidth: 0 });
export const personText = style({ display: 'grid', minWidth: 0 });
export const personName = style({ ...nameText, ...cutText });

export const thinking = style({
  display: 'grid',
  gridTemplateColumns: '16px minmax(0, 1fr)',
  alignItems: 'center',
  gap: '4px 8px',
});

export const thinkingSign = style({ color: Color['Selection Base'] });

/**
 * Placed in the second column, below the text and not below the 16px sign.
 */
export const progress = style({ gridColumn: 2, color: Color['Text Subtle'] });

export const sectionToCome = style({ display: 'grid', gap: 12, marginTop: 6 });

export const failure = style({ display: 'flex', alignItems: 'center', gap: 8, paddingTop: 6 });

export const failureSign = style({ color: Color['Alert On Surface'] });
