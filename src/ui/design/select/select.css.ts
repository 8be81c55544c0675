/*
 * Holds the styles of both forms of the select: the frame, the trigger with its content, the
 * chevron and the list. The variants isNative and hasPlaceholder decide between the forms and
 * between a value and a placeholder.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { maxHeight } from '../menu/menu.css.ts';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Spacing } = designTokens;

/**
 * In the native form this class is on the span around the select element, so the relative position
 * makes that span the box in which the chevron is placed.
 */
export const root = recipe({
  base: { position: 'relative', minWidth: 0 },
  variants: { disabled: { true: { cursor: 'default' }, false: {} } },
});

export const native = style({ display: 'block' });

/** A value is selected. */
export const active = style({ color: Color['Text Base'] });

export const trigger = recipe({
  base: {
    display: 'flex',
    alignItems: 'center',
    gap: Spacing['4'],
    width: '100%',
    cursor: 'pointer',
    ':disabled': { cursor: 'default' },
  },
  variants: {
    // A disabled trigger is paler still.
    hasPlaceholder: {
      true: { selectors: { '&:enabled': { color: Color['Text Subtle'] } } },
      false: {},
    },
    // The chevron stands over the element, in place of the platform's own.
    isNative: { true: { appearance: 'none', paddingInlineEnd: 28 }, false: {} },
  },
});

/**
 * In the native form the chevron lies over the select element. Without pointerEvents none, a click
 * on it would not reach the element beneath.
 */
export const icon = recipe({
  base: { display: 'inline-flex', flexShrink: 0 },
  variants: {
    hasPlaceholder: { true: {}, false: {} },
    isInvalid: { true: { color: Color['Alert Base'] }, false: { color: Color['Text Subtle'] } },
    isNative: {
      true: {
        position: 'absolute',
        insetInlineEnd: Spacing['8'],
        top: '50%',
        translate: '0 -50%',
        pointerEvents: 'none',
      },
      false: {},
    },
  },
});

export const triggerContent = style({
  display: 'flex',
  alignItems: 'center',
  gap: Spacing['8'],
  flex: 1,
  minWidth: 0,
});

export const accessory = style({ display: 'inline-flex', flexShrink: 0 });

/**
 * A flex item doesn't shrink below its content unless minWidth is 0, and without that a long label
 * would push the chevron out instead of ending in an ellipsis.
 */
export const label = style({
  flex: 1,
  minWidth: 0,
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

/**
 * The smaller limit wins: in a window 600 pixels high the list gets at most 300, or less if the
 * panel is lower.
 */
export const menu = style({
  // Less the padding of the panel, which would scroll as well otherwise.
  maxHeight: `min(50vh, calc(${maxHeight} - 8px))`,
  overflowY: 'auto',
  paddingInline: Spacing['4'],
});
