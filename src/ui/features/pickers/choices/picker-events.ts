/*
 * Builds the two analytics events that the pickers log when something is chosen.
 */
import { eventBuilder } from '#analytics/events/event-builder.ts';

const selectEvent = (object: string) =>
  eventBuilder('select', object, 'vesk_assist', { featureLine: 'assist' });

export const modelSelectionEvent = selectEvent('llm_model');
export const agentSelectionEvent = selectEvent('agent');
