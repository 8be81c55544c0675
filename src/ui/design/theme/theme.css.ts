import { globalStyle } from '@vanilla-extract/css';
import { colorNames, colorTokens } from '../tokens/color-tokens.ts';
import { inverseAsOwn, olderVariables } from './older-variables.ts';
import { palettes } from './palettes.ts';
import {
  cancelInverseClass,
  type ThemeMode,
  type ThemeName,
  themeDefinitions,
} from './theme-definitions.ts';
import { tokenValues } from './token-values.ts';

const themes: readonly ThemeName[] = ['vis2020', 'vis2023'];
const modes: readonly ThemeMode[] = ['bright', 'dark'];

for (const theme of themes) {
  const { baseSelector, modes: definitions } = themeDefinitions[theme];
  globalStyle(baseSelector, { vars: tokenValues(theme) });
  for (const mode of modes) {
    const palette = palettes[theme][mode];
    globalStyle(definitions[mode].selector, {
      vars: Object.fromEntries(colorNames.map((name) => [colorTokens[name], palette[name]])),
    });
  }
}

for (const mode of modes) {
  const colorScheme = mode === 'dark' ? 'dark' : 'light';
  globalStyle(`.tvm-Mode--${mode}`, {
    // Scroll bars and native controls follow it.
    colorScheme,
    vars: { '--tvm-color-scheme': colorScheme, ...olderVariables(mode) },
  });
}

globalStyle(`.${cancelInverseClass}`, { vars: inverseAsOwn });
