/*
 * Styles for the scrolling list of the emoji picker, whose rows are placed by pixel offsets that
 * the component sets inline. The sizes here therefore have to agree with those the rows are laid
 * out by.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { detailText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius } = designTokens;

/**
 * Being positioned, it is what the rows' offsets count from. The picker assumes the same 304
 * pixels until it can measure the list.
 */
export const choices = style({
  position: 'relative',
  height: 304,
  marginTop: 8,
  overflowY: 'auto',
  overscrollBehavior: 'contain',
});

/**
 * Eight columns match `columnCount` in `emoji-rows.ts`; with fewer, a full row would wrap over the
 * next one.
 */
export const row = style({
  position: 'absolute',
  insetInlineStart: 0,
  display: 'grid',
  gridTemplateColumns: 'repeat(8, 36px)',
  alignItems: 'center',
});

export const heading = style({
  gridColumn: '1 / -1',
  paddingInlineStart: 8,
  ...detailText,
  whiteSpace: 'nowrap',
});

export const choice = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  height: 36,
  borderRadius: Radius.Small,
  color: Color['Text Base'],
  fontSize: 20,
  // Some would be drawn in the colour of the text.
  fontFamily: '"Noto Color Emoji", "Apple Color Emoji", "Segoe UI Emoji", sans-serif',
  selectors: {
    '&:hover': { backgroundColor: Color['Opacity Surface'] },
    '&[data-is-chosen]': { backgroundColor: Color['Opacity Surface - State 2'] },
    // The keyboard stays in the field.
    '&[aria-selected="true"]': {
      backgroundColor: Color['Opacity Surface'],
      boxShadow: `inset 0 0 0 2px ${Color['Selection Base']}`,
    },
  },
});

export const empty = style({ padding: '12px 8px', color: Color['Text Subtle'] });
