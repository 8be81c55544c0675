/*
 * Styles a scroll box of limited height, whose top and bottom edges fade through a mask, and the
 * chunks of rows inside it. Scroll position drives the fades, not time: the keyframes change two
 * lengths that the mask's gradient reads.
 */
import { createVar, fallbackVar, keyframes, style } from '@vanilla-extract/css';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import { insetFocusRing } from '#ui/design/tokens/focus-ring.ts';

const { Color } = designTokens;

const fadeLength = '20px';
/**
 * Needs a declared syntax: a browser can't interpolate an untyped custom property, so the fade
 * would jump.
 */
const length = { syntax: '<length>', inherits: false, initialValue: '0px' } as const;
const topFade = createVar(length);
const bottomFade = createVar(length);

const showTop = keyframes({ to: { vars: { [topFade]: fadeLength } } });
/**
 * Falls from 20px to the initial 0px between 30px and 2px before the end; `both` holds 20px until
 * then.
 */
const hideBottom = keyframes({ from: { vars: { [bottomFade]: fadeLength } } });

/** The list's edges fade where there is more, as far as there is something to scroll. */
export const scroller = style({
  maxHeight: 240,
  overflowY: 'auto',
  marginInlineStart: 6,
  paddingInlineStart: 16,
  borderInlineStart: `1px solid ${Color['Border Base']}`,
  maskImage: `linear-gradient(to bottom, transparent, #000 ${topFade}, #000 calc(100% - ${bottomFade}), transparent)`,
  animation: `${showTop} linear both, ${hideBottom} linear both`,
  animationTimeline: 'scroll(self)',
  animationRange: `2px 30px, calc(100% - 30px) calc(100% - 2px)`,
  ':focus-visible': insetFocusRing,
});

export const rowCount = createVar();

/** Pieces out of view cost nothing. */
export const piece = style({
  contentVisibility: 'auto',
  containIntrinsicBlockSize: `auto calc(${fallbackVar(rowCount, '1')} * 26px)`,
});
