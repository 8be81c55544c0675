/*
 * Styles the sharing dialog from its head through the list of people to the disclaimer and the
 * footer. Colours, radii and text styles come from the shared tokens, so only spacing and layout
 * are set here.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { cutText, detailText, nameText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const head = style({ display: 'flex', alignItems: 'center', gap: 10, minWidth: 0 });
export const title = style(cutText);
export const body = style({ paddingTop: 16 });

/**
 * The gap appears only when something stands above. Readers have no invite field, so for them the
 * people start without it.
 */
export const belowField = style({ selectors: { '* + &': { marginTop: 16 } } });

export const label = style([
  detailText,
  {
    display: 'flex',
    alignItems: 'center',
    height: 28,
    margin: 0,
    fontWeight: Type.Weight.Strong,
  },
]);

/** Rows reach beyond the text, so that hovering moves nothing. */
export const list = style({
  maxHeight: 264,
  margin: '0 -8px',
  padding: 0,
  overflowY: 'auto',
  listStyle: 'none',
});

/**
 * The padding of 8px on the left undoes the list's margin of -8px: avatars line up with the
 * heading while the hover background reaches past it. At 48px a row, the list's limit of 264px
 * shows five and a half people before it scrolls.
 */
export const person = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  height: 48,
  padding: '0 4px 0 8px',
  borderRadius: Radius.Medium,
  selectors: { '&:hover': { background: Color['Opacity Surface'] } },
});

/**
 * Without `minWidth: 0` a flex item won't get narrower than its content, and a long name would
 * push the menu out of the row.
 */
export const personText = style({ display: 'grid', gap: 1, flex: 1, minWidth: 0 });
/**
 * Overrides the gap of 1 from `personText`, as the bars have no line height to keep them apart.
 */
export const personSkeleton = style([personText, { gap: 8 }]);
export const personName = style({
  ...cutText,
  ...nameText,
});
export const personDetail = style({ ...cutText, ...detailText });

/** Lines up with the labels of the buttons below it. */
export const permission = style([detailText, { padding: '0 12px' }]);
export const permissionButton = style({ color: Color['Text Subtle'], fontWeight: 400 });
export const warning = style({ display: 'inline-flex', color: Color['Warning Base'] });

export const disclaimer = style([
  detailText,
  {
    display: 'flex',
    gap: 10,
    margin: '12px 0 0',
    padding: '10px 12px',
    borderRadius: Radius.Medium,
    background: Color['Opacity Surface'],
    textWrap: 'pretty',
  },
]);
export const disclaimerSign = style({ display: 'inline-flex', color: Color['Warning Base'] });

export const inlineLink = style({
  color: Color['Text Base'],
  textDecoration: 'underline',
  textUnderlineOffset: 2,
  selectors: { '&:focus-visible': focusRing },
});

export const footer = style({ alignItems: 'center', paddingBlock: 12 });

/**
 * The automatic margin takes up the free space, which pushes whatever follows in the footer to its
 * far end.
 */
export const helpLink = style([
  detailText,
  {
    display: 'inline-flex',
    alignItems: 'center',
    gap: 6,
    marginInlineEnd: 'auto',
    borderRadius: Radius.Small,
    selectors: { '&:hover': { color: Color['Text Base'] }, '&:focus-visible': focusRing },
  },
]);

/** The menu's text lines up with what stands above it. */
export const linkAccess = style({ flex: 1, minWidth: 0, marginInlineStart: -12 });
/** Other languages need more words than there is room for. */
export const linkButton = style({ maxWidth: '100%' });
