/*
 * Styles the list's frame, its rows and the parts of a row. The row recipe sets the height by
 * variant, and animatedRow is added beside it to make the rows appear in turn, by an index the
 * component writes on each row.
 */
import { keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { insetFocusRing } from '../tokens/focus-ring.ts';

const { Color, Motion, Radius, Spacing } = designTokens;

/**
 * slimCard is put on top of this class and takes its padding, border and background away, so it
 * has to stay below it.
 */
export const card = style({
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'flex-start',
  gap: 2,
  padding: Spacing['8'],
  border: `1px solid ${Color['Border Subtle']}`,
  borderRadius: Radius.Large,
  backgroundColor: Color['Background Base'],
});

/** For lists inside a text. */
export const slimCard = style({ padding: 0, border: 0, backgroundColor: 'transparent' });

export const row = recipe({
  base: {
    display: 'flex',
    alignItems: 'center',
    gap: Spacing['8'],
    width: '100%',
    minWidth: 0,
    padding: `${Spacing['4']} ${Spacing['8']}`,
    borderRadius: Radius.Small,
    color: Color['Text Base'],
    textDecoration: 'none',
    ':hover': { backgroundColor: Color['Opacity Surface'] },
    ':active': { backgroundColor: Color['Opacity Surface - State 1'] },
    ':focus-visible': insetFocusRing,
  },
  variants: { variant: { default: { minHeight: 40 }, slim: { minHeight: 28 } } },
});

/** The row's place. The component sets it under this plain name. */
const turn = 'var(--animate-index)';

/**
 * Without a "to" frame the row ends in its own normal style.
 */
const appear = keyframes({ from: { opacity: 0, translate: '0 4px' } });

/**
 * The row at index 3 starts after 3 * 40ms = 120ms. "backwards" applies the first frame during
 * that wait; otherwise the row would show, vanish and then fade in.
 */
export const animatedRow = style({
  animation: `${appear} ${Motion.Duration.XFast} ${Motion.Easing.Enter} backwards`,
  animationDelay: `calc(${turn} * 40ms)`,
});

/**
 * minWidth: 0 lets a long title shrink and end in an ellipsis instead of pushing the metadata out.
 */
export const labelArea = style({ flex: 1, minWidth: 0 });

export const oneLine = style({
  display: 'block',
  overflow: 'hidden',
  textOverflow: 'ellipsis',
  whiteSpace: 'nowrap',
});

export const metadata = style({ flexShrink: 0 });
