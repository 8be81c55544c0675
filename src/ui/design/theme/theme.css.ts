/*
 * Writes the global rules that give the theme's custom properties their values. The theme's other
 * tokens go on the base selectors and its colours on the mode selectors, both through
 * `setVariables`, and the generic mode classes add the colour scheme and the older variables. The
 * rule for cancelled inverses has to stay last: it weighs as much as a mode class on the same
 * element, so only the order lets it win.
 */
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

setVariables((theme) => [themeDefinitions[theme].baseSelector, tokenValues(theme)]);
for (const mode of modes) {
  setVariables((theme) => [
    themeDefinitions[theme].modes[mode].selector,
    Object.fromEntries(colorNames.map((name) => [colorTokens[name], palettes[theme][mode][name]])),
  ]);
}

/** The themes hardly differ, so what they share is written once: every window reads all of it. */
function setVariables(
  define: (theme: ThemeName) => readonly [selector: string, variables: Record<string, string>],
): void {
  const rules = themes.map(define);
  const isShared = ([name, value]: [string, string]) =>
    rules.every(([, variables]) => variables[name] === value);
  // What is shared stands in both themes, so the first one's entries suffice to find it.
  const [, first = {}] = rules[0] ?? [];
  globalStyle(rules.map(([selector]) => selector).join(', '), {
    vars: Object.fromEntries(Object.entries(first).filter(isShared)),
  });
  // A small radius is 0 in one theme and 6px in the other, so each writes its own.
  for (const [selector, variables] of rules) {
    const own = Object.entries(variables).filter((entry) => !isShared(entry));
    globalStyle(selector, { vars: Object.fromEntries(own) });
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
