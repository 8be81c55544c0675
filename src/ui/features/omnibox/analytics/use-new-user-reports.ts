/*
 * Builds two callbacks for the rows offered to new users, one for when the list is shown and one
 * for when a row is taken. Both use describe, which reads the first login from the store at the
 * moment of the call, so a change of that atom neither draws the component again nor makes new
 * callbacks. A new list of results does make new ones.
 */
import { useStore } from 'jotai';
import { useCallback } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { ResultType } from '#typeahead/model.ts';
import { keyOfResult, type OmniboxResult } from '../rows/omnibox-result.ts';
import { firstLoginAtom } from '../search/first-login.ts';
import { demoSuggestionClickEvent, demoSuggestionsShownEvent } from './omnibox-events.ts';

const dayMs = 24 * 60 * 60_000;

/** Reports what new users are offered to begin with, and what they take. */
export function useNewUserReports(results: readonly OmniboxResult[]) {
  const { reportSessionAwareQepEvent } = useAnalytics();
  const store = useStore();
  const describe = useCallback(() => {
    const firstLogin = store.get(firstLoginAtom);
    // Whole days, rounded down: 36 hours after the first login gives 1. A missing first login is
    // passed on as it is instead of being counted from 1970.
    return {
      daysSinceFirstLogin: firstLogin && Math.floor((Date.now() - firstLogin) / dayMs),
      numSuggestionsDisplayed: results.filter(isForNewUsers).length,
    };
  }, [store, results]);

  const reportShown = useCallback(() => {
    const properties = describe();
    if (properties.numSuggestionsDisplayed === 0) return;
    reportSessionAwareQepEvent(['search-session'], (ids) =>
      demoSuggestionsShownEvent({ ...ids, ...properties }),
    );
  }, [describe, reportSessionAwareQepEvent]);

  const reportTaken = useCallback(
    (result: OmniboxResult) => {
      if (!isForNewUsers(result)) return;
      // The index counts from 0 over the whole list, not only over the rows for new users. Rows
      // are compared by key, so an equal row from another drawing is still found; one that has
      // left the list gives -1.
      const properties = {
        ...describe(),
        newUserSuggestionType: getNewUserSuggestionType(result.type),
        suggestionIndex: results.findIndex((it) => keyOfResult(it) === keyOfResult(result)),
      };
      reportSessionAwareQepEvent(['search-session'], (ids) =>
        demoSuggestionClickEvent({ ...ids, ...properties }),
      );
    },
    [describe, results, reportSessionAwareQepEvent],
  );
  return { reportShown, reportTaken };
}

/**
 * The section decides, not the type: the same type elsewhere in the list isn't counted.
 */
function isForNewUsers({ scoredResult: { sectionId } }: OmniboxResult): boolean {
  return sectionId === 'get-started' || sectionId === 'keep-exploring';
}

function getNewUserSuggestionType(
  type: ResultType,
): 'ask' | 'apps' | 'write' | 'stack' | undefined {
  switch (type) {
    case 'answer-suggestion':
    case 'ask-user-query':
      return 'ask';
    case 'add-apps':
      return 'apps';
    case 'draft-from-template':
    case 'draft-from-tone':
    case 'draft-with-source':
    case 'write-user-query':
      return 'write';
    case 'stack':
    case 'stack-item':
      return 'stack';
    default:
      return undefined;
  }
}
