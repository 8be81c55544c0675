import type { QepEvent } from '#services/product-logging/contract.ts';

// The names under which all invitations of the company are counted.

export const upsellShownEvent = (properties: QepEvent['properties']): QepEvent => ({
  class: 'pdf_edit',
  action: 'shown',
  object: 'upsell',
  properties,
});

export const upsellSelectEvent = (properties: QepEvent['properties']): QepEvent => ({
  class: 'sign',
  action: 'select',
  object: 'upsell',
  properties,
});
