/*
 * Gives the icon in a button a short motion on hover. The recipe's `of` picks the keyframes for
 * the mode, and a shared helper limits them to enabled buttons and to users who haven't asked for
 * reduced motion.
 */
import { keyframes } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';

/**
 * Without 0% and 100% the motion starts and ends at the sign's resting state.
 */
const nods = keyframes({ '30%': { scale: '1.15' }, '60%': { scale: '0.95' } });
const writes = keyframes({
  '25%': { translate: '-2px 1px', rotate: '-14deg' },
  '50%': { translate: '1px 1px', rotate: '4deg' },
  '75%': { translate: '2px 0', rotate: '-8deg' },
});
const stacksUp = keyframes({ '35%': { translate: '0 -3px' }, '65%': { translate: '0 1px' } });

/** The sign moves once each time that the pointer comes to the button. */
const onHover = (name: string) => ({
  '@media': {
    '(prefers-reduced-motion: no-preference)': {
      selectors: {
        'button:hover:not([aria-disabled="true"]) &': { animation: `${name} 500ms ease-in-out` },
      },
    },
  },
});

export const sign = recipe({
  variants: { of: { ask: onHover(nods), write: onHover(writes), organize: onHover(stacksUp) } },
});
