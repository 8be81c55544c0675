/*
 * Builds the events that the search page reports, each from an action and the object it happens
 * to. Callers pass the properties of the single case to the builder and hand the result to
 * reportQepEvent. Several builders share an object and differ in the action alone, so both strings
 * together identify an event. Changing either one changes what is reported, and what tests filter
 * by.
 */
import { eventBuilder } from '#analytics/events/event-builder.ts';

/** What users do on the page, beside what they do with single results. */
export const searchResultPageOpenEvent = eventBuilder('open', 'vesk_search_result_page');
export const viewAllClickEvent = eventBuilder('click', 'vesk_search_view_all');
export const previewOpenEvent = eventBuilder('open', 'vesk_search_result_preview');
export const experimentEvent = eventBuilder('click', 'vesk_experiment');

/**
 * Choosing, removing and opening share one object, so only the action separates them.
 */
export const filterSelectEvent = eventBuilder('select', 'vesk_search_filter');
export const filterDeselectEvent = eventBuilder('deselect', 'vesk_search_filter');
export const filterDropdownOpenEvent = eventBuilder('open', 'vesk_search_filter');
export const clearAiSearchFiltersClickEvent = eventBuilder('click', 'vesk_clear_ai_search_filters');
export const spellCorrectShownEvent = eventBuilder('shown', 'vesk_spell_correction');
export const spellCorrectSelectEvent = eventBuilder('select', 'vesk_spell_correction');

/**
 * Sent for a single result each time its box is toggled.
 */
export const resultSelectedEvent = eventBuilder('select', 'vesk_search_result');
export const resultDeselectedEvent = eventBuilder('deselect', 'vesk_search_result');
export const selectionClearedEvent = eventBuilder('clear', 'vesk_search_result_selection');
/**
 * Shares its object with the clearing above; what was done with the selection stands in
 * veskActionType, such as "chat" or "add_to_stack".
 */
export const resultsSelectionActionEvent = eventBuilder('click', 'vesk_search_result_selection');

export const answersTtfcEvent = eventBuilder('shown', 'vesk_answers_first_content');
export const answerSeeMoreShownEvent = eventBuilder('shown', 'vesk_answer_see_more');
/**
 * Same object as the line above, with the click in place of the showing.
 */
export const answerSeeMoreClickEvent = eventBuilder('click', 'vesk_answer_see_more');
export const followUpInputShownEvent = eventBuilder('shown', 'vesk_follow_up_input');

export const transcriptHighlightClickEvent = eventBuilder('click', 'vesk_transcript_match');
export const similarImageShownEvent = eventBuilder('shown', 'vesk_similar_image');
export const similarImageClickEvent = eventBuilder('click', 'vesk_similar_image');
export const similarImagesExpandShownEvent = eventBuilder('shown', 'vesk_similar_images_expand');
export const similarImagesExpandEvent = eventBuilder('click', 'vesk_similar_images_expand');
