import { eventBuilder } from '#analytics/events/event-builder.ts';

/** The first rows for another query. */
export const searchQueryChangeEvent = eventBuilder('change', 'vesk_search_query');
/** A search has ended and found nothing. */
export const noResultsShownEvent = eventBuilder('shown', 'vesk_no_results');
export const searchBarOpenEvent = eventBuilder('open', 'vesk_search_bar');
export const searchBarCloseEvent = eventBuilder('close', 'vesk_search_bar');
export const demoSuggestionsShownEvent = omniboxEvent('shown', 'vesk_demo_suggestions');
export const demoSuggestionClickEvent = omniboxEvent('click', 'vesk_demo_suggestion');
/** What is typed has begun, or ceased, to read like a question. */
export const queryIntentEvent = omniboxEvent('change', 'vesk_search_query_intent');
export const desktopSurfaceActionEvent = omniboxEvent('click', 'vesk_desktop_surface');

function omniboxEvent(action: string, object: string) {
  return eventBuilder(action, object, 'vesk', { featureLine: 'omnibox' });
}
