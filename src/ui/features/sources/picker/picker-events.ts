/*
 * Builds the analytics events for removing a source and for searching; sending them is left to the
 * caller.
 */
import type { QepEvent } from '#services/product-logging/contract.ts';

export const sourceRemovedEvent = (): QepEvent => ({
  class: 'vesk_assist',
  action: 'click',
  object: 'remove_source',
});

export const sourceSearchQueryEvent = (queryString: string): QepEvent => ({
  class: 'vesk_assist',
  action: 'search',
  object: 'sources',
  properties: { queryString },
});
