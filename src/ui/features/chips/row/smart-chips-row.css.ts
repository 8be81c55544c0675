import { keyframes, style } from '@vanilla-extract/css';
import { recipe } from '@vanilla-extract/recipes';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';

export const row = style({
  display: 'flex',
  flexWrap: 'wrap',
  gap: 8,
  // The room is there before the chips are.
  minHeight: 32,
});

/** While a tour dims the page: by itself a chip lets through what is below it. */
export const chip = style({
  selectors: {
    '[data-spotlight="true"] &:not([aria-expanded="true"])': {
      background: designTokens.Color['Background Subtle'],
    },
  },
});

const nods = keyframes({ '30%': { scale: '1.15' }, '60%': { scale: '0.95' } });
const writes = keyframes({
  '25%': { translate: '-2px 1px', rotate: '-14deg' },
  '50%': { translate: '1px 1px', rotate: '4deg' },
  '75%': { translate: '2px 0', rotate: '-8deg' },
});
const stacksUp = keyframes({ '35%': { translate: '0 -3px' }, '65%': { translate: '0 1px' } });

/** Once each time that the pointer comes. */
const onHover = (name: string) => ({
  '@media': {
    '(prefers-reduced-motion: no-preference)': {
      selectors: { '[data-smart-chip]:hover &': { animation: `${name} 500ms ease-in-out` } },
    },
  },
});

export const moving = recipe({
  variants: {
    kind: {
      chat: onHover(nods),
      write: onHover(writes),
      organize: onHover(stacksUp),
      prepare: {},
      analyze: {},
      catch_up: {},
      status: {},
      insights: {},
      research: {},
    },
  },
});
