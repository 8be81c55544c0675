import { foundationColors } from '../theme/foundation-colors.ts';
import type { ThemeMode } from '../theme/theme-definitions.ts';

export interface StackColors {
  /** Behind a header or the top of a card. */
  band: string;
  /** Behind the sign of a stack. */
  tile: string;
  /** What has to be seen: a dot, a bar. */
  mark: string;
  /** On tile and band. */
  text: string;
}

const hues = ['Blue', 'Cyan', 'Green', 'Yellow', 'Orange', 'Red', 'Magenta', 'Purple'] as const;

const ink = foundationColors['Foundation Neutral 900'];
const paper = foundationColors['Foundation Neutral 0'];
const darkGrey = foundationColors['Foundation Neutral 850'];

const grey: Record<ThemeMode, StackColors> = {
  bright: {
    band: foundationColors['Foundation Neutral 100'],
    tile: foundationColors['Foundation Neutral 200'],
    mark: foundationColors['Foundation Neutral 500'],
    text: ink,
  },
  dark: {
    band: darkGrey,
    tile: foundationColors['Foundation Neutral 800'],
    mark: foundationColors['Foundation Neutral 500'],
    text: paper,
  },
};

/** How many colours can be chosen. 1 to 8 are soft, the others the same hues, deep. */
export const stackColorCount = 15;

/** The colours of a stack by their number, in both modes. Any other number is grey. */
export function stackColors(number: number): Record<ThemeMode, StackColors> {
  const hue = hues[(number - 1) % hues.length];
  if (!hue || number > stackColorCount) return grey;
  const tone = (step: '100' | '200' | '500' | '600' | '800') =>
    foundationColors[`Foundation ${hue} ${step}`];
  if (number > hues.length) {
    const deep = { band: tone('600'), tile: tone('600'), mark: tone('600'), text: paper };
    return { bright: deep, dark: deep };
  }
  // In the dark a full hue would outshine the text: part of it is the page's own grey.
  const dimmed = (percent: number) =>
    `color-mix(in oklab, ${tone('800')} ${percent}%, ${darkGrey})`;
  return {
    bright: { band: tone('100'), tile: tone('200'), mark: tone('500'), text: ink },
    dark: { band: dimmed(46), tile: dimmed(74), mark: tone('500'), text: paper },
  };
}
