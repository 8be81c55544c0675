/*
 * Styles for the snackbar, its pieces and the places it is drawn in. The hosts and `position` span
 * a whole edge and let the pointer through; `snackbar` takes it back, so the page beside a notice
 * can still be clicked. `snackbar` is also the box that `progressBar` is placed against and whose
 * padding `tone` covers. `content` refers to a class of `snackbar` and has to be declared after
 * it.
 */
import { style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '../tokens/design-tokens.ts';
import { edgeWithoutColors } from '../tokens/without-colors.ts';

const { Color, Radius, Spacing, Utilities } = designTokens;

const narrow = '(max-width: 600px)';

/**
 * `position: 'relative'` holds the progress bar inside, and `overflow: 'hidden'` cuts it and the
 * tone off at the rounded corners.
 */
export const snackbar = recipe({
  base: {
    position: 'relative',
    boxSizing: 'border-box',
    display: 'flex',
    alignItems: 'center',
    gap: Spacing['8'],
    maxWidth: 640,
    minHeight: 40,
    overflow: 'hidden',
    padding: `${Spacing['8']} ${Spacing['16']} ${Spacing['8']} ${Spacing['8']}`,
    backgroundColor: Color['Background Raised'],
    color: Color['Text Base'],
    borderRadius: Radius.Medium,
    boxShadow: Utilities.Boxshadow.Raised,
    ...edgeWithoutColors,
    pointerEvents: 'auto',
    '@media': { [narrow]: { flexWrap: 'wrap' } },
  },
  variants: {
    preferComposition: { true: { padding: Spacing['12'] }, false: {} },
  },
});

/** A toast's place in its container. */
export const toast = recipe({
  base: { display: 'flex', justifyContent: 'center' },
  variants: { fullWidth: { true: { width: '100%' }, false: {} } },
});

/** Where `showSnackbar` draws: the lower edge of the window, above everything, or of an element. */
export const windowHost = style({
  position: 'fixed',
  zIndex: 2_000_000,
  // Set by `useNoticesOver`.
  right: 'var(--tvm-notices-right, 0px)',
  left: 'var(--tvm-notices-left, 0px)',
  // Set by `useNoticesAbove`.
  bottom: 'var(--tvm-notices-above, 0px)',
  padding: Spacing['16'],
  pointerEvents: 'none',
});

/**
 * Measured from the nearest positioned ancestor: the container needs a `position` of its own, or
 * the notice lands on the edge of something farther out.
 */
export const elementHost = style({
  position: 'absolute',
  zIndex: 11,
  right: 0,
  bottom: 0,
  left: 0,
  padding: Spacing['16'],
  pointerEvents: 'none',
});

/**
 * Lifts the 640 px limit of `snackbar`. Both rules weigh the same in the cascade, so this one has
 * to stay below it.
 */
export const fullWidth = style({ width: '100%', maxWidth: 'none' });

export const position = recipe({
  // Lets the pointer through everywhere but on the snackbar.
  base: {
    boxSizing: 'border-box',
    display: 'flex',
    justifyContent: 'center',
    padding: Spacing['16'],
    pointerEvents: 'none',
  },
  variants: {
    fullScreen: {
      true: { position: 'fixed', bottom: 0, left: 0, width: '100vw' },
      // On the lower edge of its anchor, growing upwards.
      false: { position: 'absolute', bottom: 0, left: 0, width: '100%' },
    },
  },
});

/**
 * Without `minWidth: 0` a flex item won't shrink below its content. In a narrow window the actions
 * may go under the message, but only inside a snackbar with `preferComposition`.
 */
export const content = style({
  display: 'flex',
  flex: 1,
  alignItems: 'center',
  gap: Spacing['16'],
  minWidth: 0,
  '@media': {
    [narrow]: {
      selectors: {
        [`.${snackbar.classNames.variants.preferComposition.true} &`]: {
          flexWrap: 'wrap',
          gap: Spacing['8'],
        },
      },
    },
  },
});

/**
 * `anywhere` also breaks a long word that has no space to wrap at.
 */
export const message = style({ flex: '1 1 auto', minWidth: 0, overflowWrap: 'anywhere' });

export const actions = style({
  display: 'flex',
  flexShrink: 0,
  alignItems: 'center',
  gap: Spacing['4'],
  marginInlineStart: 'auto',
});

export const accessory = style({ display: 'inline-flex', flexShrink: 0 });

export const progressBar = style({ position: 'absolute', left: 0, right: 0, bottom: 0 });

/**
 * Reckoned for the padding of 8 that `snackbar` has by itself; with `preferComposition` it is 12,
 * and a rim of 4 stays around the tone.
 */
export const tone = recipe({
  base: {
    display: 'flex',
    alignItems: 'center',
    alignSelf: 'stretch',
    flexShrink: 0,
    // Over the padding of the snackbar, up to its edges.
    margin: `calc(${Spacing['8']} * -1) 0 calc(${Spacing['8']} * -1) calc(${Spacing['8']} * -1)`,
    padding: Spacing['8'],
  },
  variants: {
    tone: {
      success: { backgroundColor: Color['Success Base'], color: Color['Success On Base'] },
      alert: { backgroundColor: Color['Alert Base'], color: Color['Alert On Base'] },
    },
  },
});
