import type { QepEvent } from '#services/product-logging/contract.ts';

type Properties = Record<string, unknown>;

/** Shared with the sources of answers, so that a document counts the same wherever it was opened. */
export const resultLaunchEvent = eventBuilder('vesk', 'open', 'vesk_search_result');
export const resultShownEvent = eventBuilder('vesk', 'shown', 'vesk_search_result');
export const resultCopyEvent = eventBuilder('vesk', 'copy', 'vesk_search_result');
export const resultHoverEvent = eventBuilder('vesk', 'hover', 'vesk_search_result');

export const searchToStackAddEvent = eventBuilder('vesk', 'add', 'vesk_search_to_stack');
export const submitQuestionClickEvent = eventBuilder('vesk', 'click', 'vesk_submit_question');
export const newStackClickEvent = eventBuilder('stacks', 'click', 'vesk_new_stack');

function eventBuilder(eventClass: string, action: string, object: string) {
  return (properties: Properties): QepEvent => ({ class: eventClass, action, object, properties });
}
