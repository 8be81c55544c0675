/*
 * Decides whether somebody on the start page is still new, and makes example rows for them if so.
 * The conditions build on each other: the onboarding values and the first login are read only on
 * the start page, and the prompt only when both say that examples are wanted. Until all of it is
 * there, the result is empty.
 */
import { atom, useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { get } from '#mesh/services.ts';
import { createDemoSuggestions } from '#typeahead/demo-suggestions.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { isExcludedQuerySuggestion } from '#typeahead/query-suggestions.ts';
import { followed } from '#ui/page/followed.ts';
import { onboardingValuesAtom } from '#ui/page/onboarding/onboarding-values.ts';
import type { OmniboxSurface } from '../surface.ts';
import { firstLoginAtom } from './first-login.ts';

/** How long a user is new. */
const newForMs = 7 * 24 * 60 * 60_000;

/** A question that was made for the user, if there is one. */
const promptAtom = followed(() =>
  get('query-suggestions').getCachedQuerySuggestionsOrFetch({
    source: 'vesk',
    userQuery: '',
    maxSuggestions: 3,
    shouldBypassCircuitBreaker: true,
    shouldHydrateCache: true,
  }),
);

/**
 * One array for all empty results, so that its identity doesn't change between renders.
 */
const noRows: readonly TypeaheadResult[] = [];
/**
 * Hooks can't be called conditionally, so the condition chooses the atom instead, and this one
 * stands for not asking.
 */
const nothingAtom = atom(undefined);

/** What new users may try on their start page. */
export function useDemoSuggestions({ isStartPage }: OmniboxSurface): readonly TypeaheadResult[] {
  const values = useAtomValue(isStartPage ? onboardingValuesAtom : nothingAtom);
  const firstLogin = useAtomValue(isStartPage ? firstLoginAtom : nothingAtom);
  // A first login exactly seven days ago still counts, one millisecond more doesn't. While the
  // time is unknown nobody is new.
  const isNew = firstLogin !== undefined && Date.now() - firstLogin <= newForMs;
  const isWanted = isStartPage && isNew && values !== undefined && !values.smartChipsTourCompleted;
  const answer = useAtomValue(isWanted ? promptAtom : nothingAtom);
  return useMemo(() => {
    if (!isWanted || !answer) return noRows;
    // The first suggestion that is neither static nor excluded. If there is none, the examples are
    // made without a prompt.
    const prompt = answer.suggestions.find(
      (suggestion) => !suggestion.isStaticSuggestion && !isExcludedQuerySuggestion(suggestion),
    );
    const { seenOmniboxDemoSuggestions, usedDemoSuggestionTitles } = values ?? {};
    return createDemoSuggestions({
      prompt: prompt?.text,
      seenOmniboxDemoSuggestions,
      usedDemoSuggestionTitles,
    });
  }, [isWanted, answer, values]);
}
