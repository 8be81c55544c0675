import { eventBuilder } from './event-builder.ts';

// Offers within the product. All of the company are counted under these names, which are older than it.
export const upsellShownEvent = eventBuilder('shown', 'upsell', 'pdf_edit');
export const upsellSelectEvent = eventBuilder('select', 'upsell', 'sign');
