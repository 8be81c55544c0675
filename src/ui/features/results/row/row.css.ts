/*
 * Styles for a row of results and for what stands in it. `row` is the positioned flex container in
 * which `texts` takes the free width, while `floatingActions` is laid over its top right corner.
 * The focus ring and the fade-in each depend on something the components supply: the
 * `data-result-id` attribute and the `appearanceDelay` variable.
 */
import { createVar, keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color, Radius, Type, Utilities } = designTokens;

/**
 * Set inline by `ResultRow` in milliseconds and read by the `isAppearing` variant, so one class
 * serves rows with different delays.
 */
export const appearanceDelay = createVar();

/**
 * Has no `to`, so the animation ends at the row's own style. With `backwards` the first frame also
 * holds during the delay: at 80ms the row stays transparent that long and is fully there after
 * 240ms.
 */
const appear = keyframes({ from: { opacity: 0, transform: 'translateY(4px)' } });

export const row = recipe({
  base: {
    position: 'relative',
    display: 'flex',
    gap: 12,
    padding: '10px 12px',
    borderRadius: Radius.Medium,
    fontFamily: Type.Family.Text,
  },
  variants: {
    isInteractive: {
      true: {
        cursor: 'pointer',
        ':hover': { background: Color['Opacity Surface'] },
        // The whole row is what the keyboard is on.
        selectors: { '&:has([data-result-id]:focus-visible)': insetFocusRing },
      },
      false: {},
    },
    isAppearing: {
      true: { animation: `${appear} 160ms ease-out ${appearanceDelay} backwards` },
      false: {},
    },
  },
});

/**
 * Without `minWidth: 0` a flex item won't get narrower than its content, and a long title could
 * push the row wider.
 */
export const texts = style({ flex: 1, minWidth: 0 });

export const titleLine = style({ display: 'flex', alignItems: 'center', gap: 6, minWidth: 0 });

/**
 * Drops its own outline because `row` draws the ring around everything when the title has
 * `:focus-visible`. Removing that selector would leave keyboard users without a mark.
 */
export const title = style({
  display: 'flex',
  gap: 6,
  minWidth: 0,
  color: Color['Text Base'],
  ':focus-visible': { outline: 'none' },
});

export const referenceId = style({ flexShrink: 0, color: Color['Text Subtle'] });

export const metadata = style({ minHeight: 18, marginTop: 2 });

export const body = style({ marginTop: 4 });

export const actions = style({ display: 'inline-flex', alignItems: 'center', gap: 2 });

/** Over the end of the row, so that nothing moves when they come. */
export const floatingActions = style({
  position: 'absolute',
  top: 8,
  right: 8,
  padding: 2,
  borderRadius: Radius.Small,
  background: Color['Background Raised'],
  boxShadow: `0 0 0 1px ${Color['Border Subtle']}, ${Utilities.Boxshadow.Raised}`,
  cursor: 'default',
});

export const disabledAction = style({ borderRadius: Radius.Small });

export const hintTitle = style({
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'space-between',
  gap: 8,
});

export const segment = style({ marginTop: 4 });

/**
 * Digits of equal width keep the timestamps of the segments aligned below each other.
 */
export const segmentHead = style({
  display: 'flex',
  alignItems: 'center',
  gap: 4,
  color: Color['Text Subtle'],
  fontSize: Type.Size['Text XSmall'],
  fontVariantNumeric: 'tabular-nums',
});

export const verified = style({ flexShrink: 0, color: Color['Icon Accent'] });

export const verification = style({ display: 'flex', flexDirection: 'column', gap: 4, padding: 4 });

export const verificationLine = style({ display: 'flex', alignItems: 'center', gap: 6 });

export const historyMark = style({ display: 'inline-flex', color: Color['Text Subtle'] });
