/*
 * Styles a label with its sub-text and an accessory before them. An outer row sets the accessory
 * apart from the content, and an inner row or column sets the texts apart from each other.
 */
import { createVar, globalStyle, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';

const { Color, Spacing, Type } = designTokens;

/**
 * The two gaps have no fallback, so they must be set on the row or above it; otherwise the parts
 * touch.
 */
export const labelGap = createVar();
export const accessoryGap = createVar();

export const row = recipe({
  base: { display: 'flex', gap: accessoryGap, minWidth: 0 },
  variants: {
    contentAlignment: { top: { alignItems: 'flex-start' }, center: { alignItems: 'center' } },
  },
});

export const accessory = recipe({
  base: { display: 'flex', flexShrink: 0 },
  variants: { alignment: { top: { alignSelf: 'flex-start' }, center: { alignSelf: 'center' } } },
});

/**
 * A flex item does not normally shrink below its content. The minimum of 0 lifts that, so a long
 * text need not push the row wider.
 */
export const content = recipe({
  base: { display: 'block', flex: 1, minWidth: 0 },
  variants: { isOffset: { true: { paddingTop: Spacing['4'] }, false: {} } },
});

export const texts = recipe({
  base: {
    display: 'flex',
    gap: labelGap,
    minWidth: 0,
    color: Color['Text Base'],
    fontFamily: Type.Family.Text,
    lineHeight: 1,
    textAlign: 'start',
  },
  variants: {
    direction: {
      vertical: { flexDirection: 'column' },
      horizontal: { alignItems: 'baseline' },
    },
  },
});

// Links take the colour of the text they stand in. This has to be a global style, as a style of
// vanilla-extract may target only its own element.
globalStyle(`.${texts.classNames.base} a`, { color: 'inherit' });

export const label = style({ minWidth: 0, fontWeight: Type.Weight.Strong });
export const subText = style({ minWidth: 0, color: Color['Text Subtle'] });
export const below = style({ display: 'block', marginTop: Spacing['Micro Medium'] });

/**
 * For texts given as strings. Other nodes inherit the line height of 1 from above unless they set
 * their own.
 */
export const ownText = style({ lineHeight: Type.Lineheight['Label Large'] });
