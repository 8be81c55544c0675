import { designTokens } from './design-tokens.ts';
import { insetFocusRing } from './focus-ring.ts';

const { Radius } = designTokens;

/**
 * For style modules: the link or button that the whole row around it stands for. The row needs a `position`,
 * and what else can be pressed there has to lie above.
 */
export const rowTarget = {
  flex: 1,
  minWidth: 0,
  selectors: {
    '&::after': { content: '""', position: 'absolute', inset: 0, borderRadius: Radius.Large },
    '&:focus-visible': { outline: 'none' },
    '&:focus-visible::after': insetFocusRing,
  },
} as const;
