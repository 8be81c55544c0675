import type { QepEvent } from '#services/product-logging/contract.ts';

/** The first rows for another query. */
export const searchQueryChangeEvent = eventBuilder('vesk', 'change', 'vesk_search_query');
/** A search has ended and found nothing. */
export const noResultsShownEvent = eventBuilder('vesk', 'shown', 'vesk_no_results');
export const searchBarOpenEvent = eventBuilder('vesk', 'open', 'vesk_search_bar');
export const searchBarCloseEvent = eventBuilder('vesk', 'close', 'vesk_search_bar');
export const demoSuggestionsShownEvent = eventBuilder('vesk', 'shown', 'vesk_demo_suggestions');
export const demoSuggestionClickEvent = eventBuilder('vesk', 'click', 'vesk_demo_suggestion');
/** What is typed has begun, or ceased, to read like a question. */
export const queryIntentEvent = eventBuilder('vesk', 'change', 'vesk_search_query_intent');
export const desktopSurfaceActionEvent = eventBuilder('vesk', 'click', 'vesk_desktop_surface');

// Prompts within the product, such as the one to add the browser extension. Their classes are older.
export const upsellSelectEvent = eventBuilder('sign', 'select', 'upsell');
export const upsellShownEvent = eventBuilder('pdf_edit', 'shown', 'upsell');

function eventBuilder(eventClass: string, action: string, object: string) {
  return (properties: Record<string, unknown>): QepEvent => ({
    class: eventClass,
    action,
    object,
    properties,
  });
}
