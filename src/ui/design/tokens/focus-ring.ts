import { designTokens } from './design-tokens.ts';

const { Color, Utilities } = designTokens;

const outline = `${Utilities['Focus Ring'].Thickness} solid ${Color['Utility Focus Ring']}`;

/** For style modules: the ring around what has the keyboard. */
export const focusRing = { outline, outlineOffset: '1px' };

/** The same inside, where the surroundings would cut it off. */
export const insetFocusRing = { outline, outlineOffset: '-3px' };
