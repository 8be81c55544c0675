import { designTokens } from './design-tokens.ts';

const { Color } = designTokens;

/** For style modules: behind selected rows, in both modes quieter than "Selection Surface". */
export const selectionTint = tint(11);

/** Behind words that have just come, for some seconds. */
export const newWordsTint = tint(16);

function tint(percent: number): string {
  return `color-mix(in oklab, ${Color['Selection Base']} ${percent}%, transparent)`;
}
