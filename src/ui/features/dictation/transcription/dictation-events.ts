/*
 * Defines the analytics events for starting, confirming and cancelling a dictation, which differ
 * only in their action.
 */
import type { QepEvent } from '#services/product-logging/contract.ts';

export const dictationStartEvent = dictationEvent('start');
export const dictationConfirmEvent = dictationEvent('confirm');
export const dictationCancelEvent = dictationEvent('cancel');

function dictationEvent(action: string): QepEvent {
  return { class: 'vesk', action, object: 'dictation', properties: { featureLine: 'assist' } };
}
