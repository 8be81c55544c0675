/*
 * Picks how many rows a list may have in all and per section, from the typed text, the mode and
 * the config; an undefined second number sets no limit per section.
 */
import type { Mode, TypeaheadConfig } from './model.ts';
import { urlShortcuts } from './url-shortcuts/shortcut-table.ts';

/** How many rows are shown, in all and under one heading. */
export type ResultCaps = readonly [total: number, perSection: number | undefined];

export function getTypeaheadResultCaps(
  query: string,
  mode: Mode,
  config: TypeaheadConfig,
): ResultCaps {
  // Comes before the mode, so commands get the same caps in each. One section could hold every
  // shortcut, but nine rows remain the total.
  if (query.startsWith('/')) return [9, urlShortcuts.length];
  const isImproved = config.isTypeaheadQ2ImprovementsEnabled;
  switch (mode) {
    case 'default':
      // Checked before the query, so the launcher's caps are the same with and without text.
      if (config.isDualModeLauncher) return [24, 16];
      if (query) return [9, config.isChatForwardSurface || isImproved ? undefined : 7];
      if (config.isZeroStateSuggestionCapEnabled) return [3, 3];
      return [9, isImproved ? undefined : 5];
    case 'find':
      if (query || isImproved) return [9, undefined];
      return [8, 4];
    case 'ask':
      return query ? [9, undefined] : [8, 4];
    case 'write':
      return query ? [9, 5] : [8, 4];
    case 'organize':
      return [1, 1];
    default:
      return [9, undefined];
  }
}
