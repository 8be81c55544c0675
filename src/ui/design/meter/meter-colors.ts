import { designTokens } from '../tokens/design-tokens.ts';

/** One colour, or one at rest and one while the bar is hovered. */
export type BarColor = string | { base: string; hover: string };

const primary = designTokens.Color['Primary Base'];

export function barColors(color: BarColor = primary): { base: string; hover: string } {
  return typeof color === 'string' ? { base: color, hover: color } : color;
}

const legendColors = [
  { base: '#0061FE', hover: '#004DC7' },
  { base: '#F9A34B', hover: '#EF800C' },
  { base: '#45AE8B', hover: '#349574' },
  { base: '#C0C1CD', hover: '#A5A8BB' },
] as const;

/** The colours of an entry that has none of its own; bars take the same by their position. */
export function legendColor(position: number): { base: string; hover: string } {
  return legendColors[position % legendColors.length] ?? legendColors[0];
}
