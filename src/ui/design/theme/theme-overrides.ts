import type { ColorName } from '../tokens/color-tokens.ts';
import { colorTokens } from '../tokens/color-tokens.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import { foundationColors, isFoundationColor } from './foundation-colors.ts';
import { oppositeMode, type ThemeMode } from './theme-definitions.ts';

/** A colour text, a reference to another token, or the name of a foundation colour. */
export type OverrideColor = string;

export interface ThemeColorOverrides {
  colors?: { [Name in ColorName]?: { [Mode in ThemeMode]?: OverrideColor } };
}

/** Other colours for a part of the page; "reset" drops those that come from above. */
export type ThemeOverrides = ThemeColorOverrides | 'reset';

export type Subtheme = { tokens: ThemeColorOverrides } | 'reset';

/** The colours that both give together; the overrides win name by name. */
export function mergeThemeOverrides(
  overrides: ThemeOverrides | null | undefined,
  subtheme: Subtheme | null | undefined,
): ThemeOverrides | undefined {
  const tokens = subtheme && subtheme !== 'reset' ? subtheme.tokens : subtheme;
  if (!tokens) return overrides ?? undefined;
  if (!overrides) return tokens;
  if (overrides === 'reset') return tokens;
  if (tokens === 'reset') return overrides;
  return { colors: { ...tokens.colors, ...overrides.colors } };
}

/** The overrides of a mode, or of its opposite, as inline variables. */
export function themeOverrideVars({
  overrides,
  mode,
  isInverse = false,
}: {
  overrides: ThemeOverrides | null | undefined;
  mode: ThemeMode | null | undefined;
  isInverse?: boolean;
}): Record<string, string> | undefined {
  if (!overrides || overrides === 'reset' || !mode) return undefined;
  const effectiveMode = isInverse ? oppositeMode(mode) : mode;
  const variables: Record<string, string> = {};
  for (const [name, values] of Object.entries(overrides.colors ?? {})) {
    const value = values?.[effectiveMode];
    if (!value || !isColorName(name)) continue;
    variables[colorTokens[name]] = isFoundationColor(value) ? foundationColors[value] : value;
  }
  return inlineVars(variables);
}

function isColorName(name: string): name is ColorName {
  return Object.hasOwn(colorTokens, name);
}
