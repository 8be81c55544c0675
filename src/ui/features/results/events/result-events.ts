import { eventBuilder } from '#analytics/events/event-builder.ts';

/** Shared with the sources of answers, so that a document counts the same wherever it was opened. */
export const resultLaunchEvent = eventBuilder('open', 'vesk_search_result');
export const resultShownEvent = eventBuilder('shown', 'vesk_search_result');
export const resultCopyEvent = eventBuilder('copy', 'vesk_search_result');
export const resultHoverEvent = eventBuilder('hover', 'vesk_search_result');

export const searchToStackAddEvent = eventBuilder('add', 'vesk_search_to_stack');
export const submitQuestionClickEvent = eventBuilder('click', 'vesk_submit_question');
export const newStackClickEvent = eventBuilder('click', 'vesk_new_stack', 'stacks');
