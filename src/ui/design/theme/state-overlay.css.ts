import { createVar, globalStyle, keyframes, style, styleVariants } from '@vanilla-extract/css';
import { designTokens } from '../tokens/design-tokens.ts';

export const baseColor = createVar();
export const activeColor = createVar();
export const duration = createVar();

const offset = createVar();

const { Easing, Duration } = designTokens.Motion;

/** The tint lies behind the content and above the element's own background. */
export const overlay = style({
  isolation: 'isolate',
  '::before': {
    content: '""',
    position: 'absolute',
    // Reaches past the edges, so that no edge shows while it moves in.
    inset: '-25%',
    zIndex: -1,
    pointerEvents: 'none',
    backgroundColor: baseColor,
    opacity: 0,
    translate: offset,
    transitionProperty: 'opacity, translate, background-color',
    transitionDuration: duration,
    transitionTimingFunction: Easing.Enter,
  },
});

/** Where the tint comes from: "up" rises from below. */
export const direction = styleVariants({
  up: { vars: { [offset]: '0 20%' } },
  down: { vars: { [offset]: '0 -20%' } },
  left: { vars: { [offset]: '20% 0' } },
  right: { vars: { [offset]: '-20% 0' } },
});

const shown = { opacity: 1, translate: '0 0' };
const pressed = { ...shown, backgroundColor: activeColor };

export const fixedState = styleVariants({
  hover: { '::before': shown },
  focus: { '::before': shown },
  active: { '::before': pressed },
});

export const ownState = styleVariants({
  hover: { selectors: { '&:hover::before': shown } },
  focus: { selectors: { '&:focus-visible::before': shown } },
  active: { selectors: { '&:active::before': pressed } },
});

/** A pressed control inside keeps its press to itself. */
export const ignoresPressedChildren = style({});

globalStyle(`${ignoresPressedChildren}${ignoresPressedChildren}:active:has(:active)::before`, {
  backgroundColor: baseColor,
});

const breathe = keyframes({
  '0%, 100%': { backgroundColor: baseColor },
  '50%': { backgroundColor: activeColor },
});

export const animated = style({
  '::before': {
    opacity: 1,
    translate: '0 0',
    animation: `${breathe} ${Duration.Extended} ${Easing.Balanced} infinite`,
  },
});
