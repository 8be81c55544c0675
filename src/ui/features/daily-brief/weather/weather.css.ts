/*
 * Styles for a weather widget that sets an icon and a temperature beside a column of two texts.
 * They dim while loading through a `data-is-loading="true"` attribute on an element above them, so
 * the markup has to set that attribute for the dimming to show.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';
import { cutText, detailText, nameText } from '#ui/design/tokens/row-texts.ts';

const { Color, Radius, Type } = designTokens;

export const widget = style({
  display: 'flex',
  alignItems: 'center',
  gap: 8,
  flexShrink: 0,
  maxWidth: '100%',
});

/**
 * The `>` limits this to direct children of the loading element: an icon or temperature nested one
 * level deeper would stay at full opacity.
 */
const fades = { selectors: { '[data-is-loading="true"] > &': { opacity: 0.4 } } };

export const icon = style([fades, { display: 'inline-flex', color: Color['Text Subtle'] }]);

export const temperature = style([
  tabularFigures,
  fades,
  {
    display: 'inline-flex',
    alignItems: 'baseline',
    borderRadius: Radius.Small,
    color: Color['Text Base'],
    fontSize: Type.Size['Title Medium'],
    fontWeight: Type.Weight.Strong,
    selectors: {
      '&:hover': { background: Color['Opacity Surface'] },
      '&:focus-visible': focusRing,
    },
  },
]);

export const unit = style([detailText, { marginInlineStart: 1 }]);

export const texts = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'flex-start',
  minWidth: 0,
});

/**
 * This selector has no `>`, so the text is subdued at whatever depth it sits below the loading
 * element, for example inside `texts`.
 */
export const condition = style([
  nameText,
  { selectors: { '[data-is-loading="true"] &': { color: Color['Text Subtle'] } } },
]);

export const place = style([detailText, cutText]);

/** The place as a button that changes it. */
export const placeButton = style([
  detailText,
  {
    display: 'inline-flex',
    alignItems: 'center',
    gap: 2,
    maxWidth: 180,
    borderRadius: Radius.Small,
    selectors: {
      '&:hover': { color: Color['Text Base'] },
      '&:focus-visible': focusRing,
    },
  },
]);

export const picker = style({ width: 240 });

/** The results of the picker. */
export const cities = style({ maxHeight: 300, marginTop: 4 });
