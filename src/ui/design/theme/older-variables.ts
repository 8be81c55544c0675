import type { ColorName } from '../tokens/color-tokens.ts';
import { colorTokens } from '../tokens/color-tokens.ts';
import { designTokens } from '../tokens/design-tokens.ts';
import { palettes } from './palettes.ts';
import { oppositeMode, type ThemeMode } from './theme-definitions.ts';

/** Role in the older, unprefixed family of variables to the colour that holds its value today. */
const olderColors = {
  standard__text: 'Text Base',
  faint__text: 'Text Subtle',
  standard__background: 'Background Base',
  elevated__background: 'Background Raised',
  standard__border: 'Border Base',
  opacity__surface: 'Opacity Surface',
  'opacity__surface--state-1': 'Opacity Surface - State 1',
  'opacity__surface--state-2': 'Opacity Surface - State 2',
} as const satisfies Record<string, ColorName>;

const { Spacing, Type, Utilities } = designTokens;

const others = {
  '--spacing__unit--0_5': Spacing['4'],
  '--spacing__unit--1': Spacing['8'],
  '--spacing__unit--1_5': Spacing['12'],
  '--spacing__unit--2': Spacing['16'],
  '--spacing__unit--3': Spacing['24'],
  '--type__body__standard--fontfamily': Type.Family.Text,
  '--type__body__standard--fontsize': Type.Size['Text Medium'],
  '--type__body__standard--lineheight': Type.Lineheight['Text Medium'],
  '--elevation__low': Utilities.Boxshadow.Raised,
  '--elevation__high': Utilities.Boxshadow.Floating,
};

/** The older family in a mode. Its inverse colours are those of the opposite mode. */
export function olderVariables(mode: ThemeMode): Record<string, string> {
  const inverse = palettes.vis2023[oppositeMode(mode)];
  return {
    ...others,
    ...colors('--color__', (name) => colorTokens[name]),
    ...colors('--color__inverse__', (name) => inverse[name]),
  };
}

/** The inverse family where the surface is drawn in the opposite mode already. */
export const inverseAsOwn = colors('--color__inverse__', (name) => colorTokens[name]);

function colors(prefix: string, toValue: (name: ColorName) => string): Record<string, string> {
  return Object.fromEntries(
    Object.entries(olderColors).map(([role, name]) => [`${prefix}${role}`, toValue(name)]),
  );
}
