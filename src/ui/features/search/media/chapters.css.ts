/*
 * Styles for the chapter strip and for the lines of text that describe a chapter. Thumbnails and
 * the tile that counts the rest share one dimming rule.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { tabularFigures } from '#ui/design/tokens/fonts.ts';

const { Color, Radius, Type } = designTokens;

/**
 * React writes the boolean attribute value as the text "true", which this selector matches;
 * "false" leaves the opacity alone.
 */
const dimming = {
  transition: 'opacity 100ms',
  selectors: { '&[data-is-dimmed=true]': { opacity: 0.5 } },
};

export const strip = style({ display: 'flex', gap: 4 });

export const thumbnail = style({
  ...dimming,
  borderRadius: Radius.XSmall,
  ':focus-visible': focusRing,
});

export const rest = style({
  ...dimming,
  display: 'grid',
  placeItems: 'center',
  width: 36,
  height: 20,
  borderRadius: Radius.XSmall,
  background: Color['Opacity Surface - State 1'],
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
});

export const fact = style({
  ...tabularFigures,
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  lineHeight: Type.Lineheight['Text XSmall'],
});

/**
 * Worn by a plain block as well as by a button, so width and text alignment are set here instead
 * of being left to the element.
 */
export const detail = style({
  display: 'flex',
  flexDirection: 'column',
  gap: 2,
  width: '100%',
  minWidth: 0,
  borderRadius: Radius.XSmall,
  textAlign: 'start',
  ':focus-visible': focusRing,
});
