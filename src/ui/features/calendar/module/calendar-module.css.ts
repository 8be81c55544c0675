/*
 * Lays out the calendar's placeholder, its foldable sections and the reconnect notice, with text
 * and focus looks taken from the shared tokens.
 */
import { style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { focusRing } from '#ui/design/tokens/focus-ring.ts';
import { detailText } from '#ui/design/tokens/row-texts.ts';

const { Radius, Type } = designTokens;

export const toCome = style({ display: 'grid', gap: 8 });

/**
 * The selector tests that the attribute is present, whatever its value, so data-is-blurred="false"
 * blurs too; leave it out for readable rows.
 */
export const sections = style({
  display: 'grid',
  gap: 4,
  selectors: { '&[data-is-blurred]': { filter: 'blur(6px)', userSelect: 'none' } },
});

export const sectionHeader = style({
  ...detailText,
  display: 'inline-flex',
  alignItems: 'center',
  gap: 4,
  height: 28,
  borderRadius: Radius.Small,
  fontWeight: Type.Weight.Strong,
  selectors: { '&:focus-visible': focusRing },
});

export const rows = style({ margin: 0, padding: 0, listStyle: 'none' });

export const notice = style({
  ...detailText,
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  gap: 8,
  minHeight: 28,
});
