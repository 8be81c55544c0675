import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { cutText, detailText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius } = designTokens;

/** The part of a row that gives way. */
export const cut = style({
  ...cutText,
});

/** Where an item comes from, and who has added it. */
export const facts = style({
  display: 'flex',
  alignItems: 'center',
  gap: 5,
  minWidth: 0,
  height: 18,
  ...detailText,
  whiteSpace: 'nowrap',
});

/** Where an item's icon stands, or the box that selects the item. */
export const iconPlace = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 32,
  height: 32,
});

/** Around an item's icon, and the small picture that covers it. */
export const thumbnail = style([
  iconPlace,
  {
    position: 'relative',
    overflow: 'hidden',
    borderRadius: Radius.Small,
    backgroundColor: Color['Background Raised'],
    boxShadow: `inset 0 0 0 1px ${Color['Border Subtle']}`,
  },
]);
