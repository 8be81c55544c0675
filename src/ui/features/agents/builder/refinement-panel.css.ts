/*
 * Styles the panel that shows the builder's questions. The options and the row for the user's own
 * answer both spread the plain `row` object, so a change there moves them together.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/** As large as the field whose place it takes. */
export const panel = style({
  padding: '12px 12px 12px 16px',
  border: `1px solid ${Color['Border Base']}`,
  borderRadius: Radius.XXLarge,
  backgroundColor: Color['Background Raised'],
  boxShadow: Utilities.Boxshadow.Raised,
});

export const head = style({ display: 'flex', alignItems: 'baseline', gap: 8, marginBottom: 6 });

export const title = style({
  flex: 1,
  margin: 0,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Medium'],
  fontWeight: Type.Weight.Strong,
  lineHeight: Type.Lineheight['Text Medium'],
});

export const step = style({
  ...tabularFigures,
  flexShrink: 0,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
});

/**
 * The side margins reach out by 4px and 8px, and the width adds those 12px back. One line fills
 * the minimum height exactly: 20px of text and 2 × 7px of padding make 34px.
 */
const row = {
  display: 'flex',
  alignItems: 'baseline',
  gap: 10,
  boxSizing: 'border-box',
  width: 'calc(100% + 12px)',
  minHeight: 34,
  margin: '2px -4px 0 -8px',
  padding: '7px 10px',
  borderRadius: Radius.Large,
  color: Color['Text Base'],
  fontSize: Type.Size['Text Small'],
  lineHeight: '20px',
} as const;

/**
 * The pressed rule follows the hover rule with equal specificity, so a chosen option keeps its
 * colour under the pointer.
 */
export const option = style({
  ...row,
  textAlign: 'start',
  selectors: {
    '&:hover': { backgroundColor: Color['Opacity Surface'] },
    '&[aria-pressed="true"]': {
      backgroundColor: Color['Selection Surface'],
      color: Color['Selection On Surface'],
    },
    '&:focus-visible': focusRing,
  },
});

export const number = style({ ...tabularFigures, flexShrink: 0, width: 14, opacity: 0.75 });

/**
 * Less vertical padding than an option, which leaves the field 28px of the 34px.
 */
export const own = style({
  ...row,
  alignItems: 'center',
  paddingBlock: 3,
  selectors: { '&:focus-within': focusRing },
});

/**
 * Takes back 8px of the row's 10px gap.
 */
export const ownField = style({ flex: 1, marginInlineStart: -8 });

export const foot = style({ display: 'flex', flexWrap: 'wrap', gap: 4, marginTop: 8 });

/**
 * Pushes the button to the far end of the foot.
 */
export const goOn = style({ marginInlineStart: 'auto' });
