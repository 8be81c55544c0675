/*
 * Styles the system banner and its close button, whose position depends on how the content wraps.
 * The banner sets two custom properties, and the button inherits them, so it needs no props of its
 * own. They centre it beside a single row and otherwise keep it near the top.
 */
import { createVar, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { tints } from './banner.css.ts';

const { Color, Radius, Spacing } = designTokens;

/** Where the close button stands, and how much of its own height it goes up from there. */
const closeTop = createVar();
const closeShift = createVar();

/**
 * The compound variant asks for `mustWrap: false` too, because a title without actions is a single
 * child and so measures as a single row, though the button should stay at the top. When centred in
 * a banner 56 pixels high, the button begins at 28 and moves up by half its own height.
 */
export const systemBanner = recipe({
  base: {
    position: 'relative',
    boxSizing: 'border-box',
    display: 'flex',
    alignItems: 'center',
    gap: Spacing['12'],
    minWidth: 288,
    minHeight: 56,
    padding: `${Spacing['12']} ${Spacing['16']}`,
    color: Color['Text Base'],
    vars: { [closeTop]: '12px', [closeShift]: '0' },
  },
  variants: {
    tone: {
      attention: tints.attention,
      success: tints.success,
      warning: tints.warning,
      alert: { ...tints.alert, paddingInlineEnd: Spacing['24'] },
    },
    mustWrap: { true: { alignItems: 'flex-start' }, false: {} },
    borderRadius: {
      Large: { borderRadius: Radius.Large },
      None: { borderRadius: Radius.None },
    },
    isSingleRow: { true: {}, false: {} },
  },
  compoundVariants: [
    {
      variants: { isSingleRow: true, mustWrap: false },
      style: { vars: { [closeTop]: '50%', [closeShift]: '-50%' } },
    },
  ],
});

/**
 * The doubled selector outranks the single-class padding of the banner, whatever the order of the
 * rules.
 */
export const roomForCloseButton = style({ selectors: { '&&': { paddingInlineEnd: 56 } } });

/**
 * With a title the box fills the height of the row and centres the icon in it, even when the
 * banner aligns its items to the start.
 */
export const accessory = recipe({
  base: { display: 'flex', alignItems: 'center', justifyContent: 'center', flexShrink: 0 },
  variants: { hasTitle: { true: { alignSelf: 'stretch' }, false: {} } },
});

/**
 * Without `mustWrap` the browser decides whether the actions still fit, so the result can be known
 * only by measuring.
 */
export const content = recipe({
  base: {
    flex: '1 1 0',
    minWidth: 0,
    display: 'flex',
    columnGap: Spacing['16'],
    rowGap: Spacing['8'],
  },
  variants: {
    mustWrap: {
      true: { flexDirection: 'column', alignItems: 'flex-start' },
      false: { flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between' },
    },
  },
});

export const message = style({ minWidth: 0 });

export const actions = style({ display: 'inline-flex', flexWrap: 'wrap', gap: Spacing['8'] });

export const closeButton = style({
  position: 'absolute',
  top: closeTop,
  insetInlineEnd: Spacing['12'],
  transform: `translateY(${closeShift})`,
});
