/*
 * Fetches suggested questions, sorts the personal ones by kind of chip and has the chips chosen
 * from them. Only the phase 'day7plus' uses suggestions: in other phases the groups are empty and
 * nothing counts as loading.
 */
import { useMemo } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { useQuerySuggestions } from '#ui/features/suggestions/entry.ts';
import { classifyChipPrompt, smartChipKinds } from './model/chip-kinds.ts';
import { chooseSmartChips, type NuxPhase } from './model/choose-smart-chips.ts';
import type { ChipPrompt, GroupedPrompts, SmartChip } from './model/smart-chip.ts';

export interface SmartChipsOptions {
  /** The user is new and has no apps connected. */
  isConnectorlessNux?: boolean;
}

/** The kinds of work that the start page offers, with their prompts. */
export function useSmartChips(
  maxChips = 6,
  phase: NuxPhase | null = 'day7plus',
  { isConnectorlessNux: isConnectorless = false }: SmartChipsOptions = {},
): { chips: readonly SmartChip[]; isLoading: boolean } {
  const { t } = useTranslation();
  const { grouped, isLoading } = usePersonalizedChipPrompts(phase === 'day7plus');
  const chips = useMemo(
    () => chooseSmartChips({ phase: phase ?? undefined, maxChips, grouped, isConnectorless, t }),
    [phase, maxChips, grouped, isConnectorless, t],
  );
  return { chips, isLoading };
}

/**
 * Kept outside the hook so that every render passes the same object, and not one that looks like
 * new options.
 */
const suggestionOptions = { source: 'vesk' };

/** Questions that were thought up for the user, by kind of work. */
export function usePersonalizedChipPrompts(isEnabled = true): {
  grouped: GroupedPrompts;
  isLoading: boolean;
} {
  // Hooks can't be called conditionally, so switching off means asking for 0 suggestions.
  const { querySuggestions, isLoading } = useQuerySuggestions({
    maxSuggestions: isEnabled ? 30 : 0,
    cacheThreshold: 8,
    options: suggestionOptions,
  });
  const grouped = useMemo(() => {
    const prompts = isEnabled
      ? querySuggestions
          .filter(({ text, isStaticSuggestion }) => text && !isStaticSuggestion)
          .map(({ text }): ChipPrompt => ({ label: text, prompt: text, isPersonalized: true }))
      : [];
    const byKind = Map.groupBy(prompts, ({ prompt }) => classifyChipPrompt(prompt));
    // Every known kind gets an entry, an empty list if need be, so readers can index by kind
    // without a check. Prompts classified as anything else are left out.
    return Object.fromEntries(
      smartChipKinds.map((kind) => [kind, byKind.get(kind) ?? []]),
    ) as unknown as GroupedPrompts;
  }, [isEnabled, querySuggestions]);
  return { grouped, isLoading: isEnabled && isLoading };
}
