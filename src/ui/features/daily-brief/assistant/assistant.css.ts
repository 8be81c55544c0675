/*
 * Styles the brief assistant as a column of full height, where head and tabs keep their size and
 * the visible pane takes the rest. Long lists scroll inside `wishes`; for that, the flex
 * containers around it need `minHeight: 0`, or they would grow with their content.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText } from '#ui/design/tokens/row-texts.ts';

const { Color, Type } = designTokens;

export const assistant = style({
  display: 'flex',
  flexDirection: 'column',
  boxSizing: 'border-box',
  height: '100%',
  minHeight: 0,
});

/**
 * With `border-box` the 48 include the padding of 8 above and below, which leaves 32 for the
 * content.
 */
export const head = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  flexShrink: 0,
  minHeight: 48,
  boxSizing: 'border-box',
  padding: '8px 8px 8px 16px',
});

export const sign = style({ flexShrink: 0, marginInlineEnd: 4, color: Color['Selection Base'] });

export const title = style([
  cutText,
  {
    flex: 1,
    margin: 0,
    fontSize: Type.Size['Text Medium'],
    fontWeight: Type.Weight.Strong,
  },
]);

export const tabs = style({ flexShrink: 0, alignSelf: 'flex-start', margin: '0 16px 8px' });

/**
 * Both panes stay mounted. The attribute that hides one from screen readers also takes it out of
 * the layout, so the two can't disagree.
 */
export const pane = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minHeight: 0,
  selectors: { '&[aria-hidden="true"]': { display: 'none' } },
});

export const tune = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  gap: 12,
  minHeight: 0,
  padding: '8px 16px 16px',
});

/** What was wished for, above the field for the next wish. */
export const wishes = style({
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  gap: 12,
  minHeight: 0,
  overflowY: 'auto',
});
