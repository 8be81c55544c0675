/*
 * Styles a label, the box of a control beside it, the span around its text and its quieter second
 * text. The label's own recipe sets the layout, and the other styles fit their parts into it. One
 * global rule at the end joins two variants, so it has to read their class names from the recipe.
 */
import { globalStyle, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Spacing, Type } = designTokens;

/**
 * Later variants win over earlier ones of equal strength. With both input and control, "row wrap"
 * thus replaces the column, and "flex" replaces the display that "variant" sets.
 */
export const formLabel = recipe({
  base: {
    color: Color['Text Base'],
    fontFamily: Type.Family.Text,
    fontSize: Type.Size['Text Small'],
    lineHeight: Type.Lineheight['Text Small'],
  },
  variants: {
    variant: {
      field: { display: 'block', marginBottom: Spacing['4'], fontWeight: Type.Weight.Strong },
      control: { display: 'inline-block', fontWeight: Type.Weight.Base },
    },
    withInput: { true: { display: 'flex', flexDirection: 'column' }, false: {} },
    withControl: {
      true: { display: 'flex', flexFlow: 'row wrap', alignItems: 'flex-start' },
      false: {},
    },
    lineDisplay: {
      multi: {},
      single: { overflow: 'hidden', textOverflow: 'ellipsis', whiteSpace: 'nowrap' },
    },
  },
});

/** As high as a line, so that the control stands beside the first one. */
export const control = style({
  display: 'inline-flex',
  alignItems: 'center',
  flexShrink: 0,
  height: Type.Lineheight['Text Medium'],
});

/**
 * With no width of its own to claim (flex 1, minWidth 0), the text stays beside the control and
 * breaks there instead of wrapping below it.
 */
export const wrapper = recipe({
  base: { display: 'inline-block', minWidth: 0 },
  variants: {
    align: { top: { verticalAlign: 'top' }, center: { verticalAlign: 'middle' } },
    spacing: {
      control: { flex: 1, marginInlineStart: Spacing['8'] },
      input: { marginBottom: Spacing['4'] },
    },
  },
});

/**
 * The weight is set anew because a field's label is strong and the subtext would inherit that.
 */
export const subtext = recipe({
  base: {
    color: Color['Text Subtle'],
    fontWeight: Type.Weight.Base,
  },
  variants: {
    lineDisplay: {
      multi: {},
      single: { display: 'inline-block', height: Type.Lineheight['Text Small'] },
    },
  },
});

/**
 * These names go into a selector behind a dot, so each must remain a single class; a composed
 * style would give several, parted by spaces.
 */
const { withControl, withInput } = formLabel.classNames.variants;

// The field takes the line below control and label.
globalStyle(`.${withControl.true}.${withInput.true} > :last-child`, { flexBasis: '100%' });
