/*
 * Chooses the texts for the empty field and the one that rests there afterwards. A single fitting
 * text, found first, overrules every list; only on the home page with nothing special going on is
 * there none. Then the list comes from personalized prompts, query suggestions or general texts,
 * in that order, depending on whether apps are connected.
 */
import { useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { isExcludedQuerySuggestion } from '#typeahead/query-suggestions.ts';
import { useConnectorsActivation, useQuerySuggestions } from '#ui/features/suggestions/entry.ts';
import { hoveredChipPromptAtom } from '../state/omnibox-state.ts';

export interface PlaceholderOptions {
  /** Of what the omnibox is for at the moment; empty when that is anything. */
  modePlaceholder?: string;
  isHome?: boolean;
  /** Something goes along with the text. */
  hasAttachments?: boolean;
  isSmartChipsTourActive?: boolean;
  /** Made for a user who has no apps connected yet. */
  personalizedPrompts?: readonly { miniPrompt: string }[] | undefined;
}

/**
 * Kept outside the hook so that each render passes the same object.
 */
const suggestionOptions = { source: 'vesk' };

/** What the field offers while it is empty, one after the other. */
export function useOmniboxPlaceholders({
  modePlaceholder = '',
  isHome = false,
  hasAttachments = false,
  isSmartChipsTourActive = false,
  personalizedPrompts = noPrompts,
}: PlaceholderOptions) {
  const { t } = useTranslation();
  const hoveredPrompt = useAtomValue(hoveredChipPromptAtom);
  const { noConnectors } = useConnectorsActivation();
  const { isLoading, querySuggestions } = useQuerySuggestions({
    maxSuggestions: 3,
    options: suggestionOptions,
  });
  // The order is the precedence: a hovered chip beats the tour, the tour beats the mode, and the
  // mode beats attachments. Undefined means that a list is wanted instead.
  const chooseText = (): string | undefined => {
    if (hoveredPrompt !== null) return hoveredPrompt;
    if (isSmartChipsTourActive) return t('omnibox_placeholder_ask_or_search');
    if (modePlaceholder) return modePlaceholder;
    if (hasAttachments) return t('omnibox_placeholder_ask_about_attachment');
    return isHome ? undefined : t(anything);
  };
  const onlyText = chooseText();

  const placeholders = useMemo((): readonly string[] => {
    if (onlyText !== undefined) return [onlyText];
    // Without connected apps and without prompts, the general texts at the end are used, even if
    // suggestions have arrived.
    if (noConnectors && personalizedPrompts.length > 0) {
      return personalizedPrompts.map(({ miniPrompt }) => miniPrompt);
    }
    // The length is checked before the filter, so the list can come out empty when every
    // suggestion is excluded; restingText is then all there is to show.
    if (!noConnectors && !isLoading && querySuggestions.length > 0) {
      return querySuggestions
        .filter((suggestion) => !isExcludedQuerySuggestion(suggestion))
        .map(({ text }) => text);
    }
    // Also stands in while suggestions are still loading.
    return [
      t(anything),
      t('omnibox_placeholder_ask_question'),
      t('omnibox_placeholder_draft_document'),
      t('omnibox_placeholder_organize_content'),
    ];
  }, [t, onlyText, noConnectors, personalizedPrompts, isLoading, querySuggestions]);
  return {
    placeholders,
    /** Stays once they have all been there. */
    restingText: onlyText ?? t('omnibox_placeholder_ask_or_search'),
  };
}

const anything = 'omnibox_mode_find_anything';
/**
 * One shared array as the default, since a new one in each render would make useMemo compute the
 * list again.
 */
const noPrompts: readonly { miniPrompt: string }[] = [];
