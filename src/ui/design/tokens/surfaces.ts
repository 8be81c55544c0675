import { designTokens } from './design-tokens.ts';

const { Color } = designTokens;

/**
 * For style modules: a desk and the paper on it, for previews of documents. What lies higher is
 * lighter, in the dark as well.
 */
export const deskSurface = `light-dark(${Color['Opacity Surface']}, rgb(0 0 0 / 0.32))`;
export const paperSurface = `light-dark(${Color['Background Raised']}, ${Color['Background Subtle']})`;

/** For the style of a large picture: in the dark, a bright one would outshine the text. */
export const dimmedInDark = {
  '@container': { 'style(--tvm-color-scheme: dark)': { filter: 'brightness(0.85)' } },
};
