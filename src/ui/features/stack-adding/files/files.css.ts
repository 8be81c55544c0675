/*
 * Styles the question about copies of dropped files, and a centred column with a counter. The
 * dropped item and the copies share one row height and icon box. A row's chosen look comes from
 * its aria-selected attribute, not from a class, so the markup has to keep that attribute right.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText, detailText, nameText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius } = designTokens;

export const progressText = style({ ...detailText, margin: '2px 0 0' });
export const label = style({ ...detailText, margin: '0 0 4px' });
export const local = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  height: 48,
  marginBottom: 16,
});
/**
 * As large as a thumbnail, so a picture and an icon take the same room and the names beside them
 * start at one line.
 */
export const icon = style({
  display: 'inline-flex',
  alignItems: 'center',
  justifyContent: 'center',
  flexShrink: 0,
  width: 32,
  height: 32,
  color: Color['Text Subtle'],
});
export const thumbnail = style({
  width: 32,
  height: 32,
  borderRadius: Radius.Small,
  objectFit: 'cover',
});
export const name = style({
  ...cutText,
  ...nameText,
});
export const facts = style({ ...cutText, ...detailText });
/**
 * Takes the width that is left; minWidth 0 lets it become narrower than a long name, which is then
 * cut.
 */
export const texts = style({ display: 'grid', gap: 1, flex: 1, minWidth: 0 });

/**
 * Five rows of 48 pixels fit before it scrolls. The margin of -8 cancels the rows' padding of 8,
 * so their contents line up with the label while the hover background reaches further out.
 */
export const copies = style({
  maxHeight: 240,
  margin: '0 -8px',
  padding: 0,
  overflowY: 'auto',
  listStyle: 'none',
});
export const copy = style({
  display: 'flex',
  alignItems: 'center',
  gap: 12,
  height: 48,
  padding: '0 8px',
  borderRadius: Radius.Medium,
  cursor: 'pointer',
  selectors: {
    '&:hover, &[aria-selected=true]': { background: Color['Opacity Surface'] },
    '&:focus-visible': insetFocusRing,
  },
});
/** At most one is chosen. */
export const check = style({
  boxSizing: 'border-box',
  flexShrink: 0,
  width: 16,
  height: 16,
  border: `1.5px solid ${Color['Border Bold']}`,
  borderRadius: '50%',
  selectors: {
    '[aria-selected=true] > &': { border: `5px solid ${Color['Selection Base']}` },
  },
});

export const intake = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  gap: 10,
  width: 240,
  textAlign: 'center',
});

/**
 * Digits of equal width keep the text from shifting as the number changes.
 */
export const count = style({ ...tabularFigures, color: Color['Text Subtle'] });
