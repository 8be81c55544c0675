/*
 * Builders for the analytics events of viewing and using the start page.
 */
import { eventBuilder } from '#analytics/events/event-builder.ts';

export const startPageViewEvent = eventBuilder('view', 'start_page');
/** `startPageAction` tells which. */
export const startPageActionEvent = eventBuilder('action', 'start_page');
