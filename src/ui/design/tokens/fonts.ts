import { designTokens } from './design-tokens.ts';

const { Family } = designTokens.Type;

const systemFonts =
  'system-ui, -apple-system, "Segoe UI", Roboto, "Noto Sans", "Hiragino Sans", "Yu Gothic UI", "Noto Sans CJK JP", sans-serif';

export const interfaceFonts = `"Inter Variable", ${systemFonts}`;

const withTabularFigures = `"Tabular Figures", ${interfaceFonts}`;

/**
 * For style modules: digits of one width, so that numbers stand below each other and don't jitter,
 * also in the texts inside. `tabular-nums` would pull hyphens and commas apart as well.
 */
export const tabularFigures = {
  fontFamily: withTabularFigures,
  vars: {
    [propertyOf(Family.Text)]: withTabularFigures,
    [propertyOf(Family.Title)]: withTabularFigures,
    [propertyOf(Family.Action)]: withTabularFigures,
  },
};

function propertyOf(reference: string): string {
  return reference.slice('var('.length, -1);
}
