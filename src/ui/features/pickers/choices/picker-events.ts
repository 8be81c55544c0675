import type { QepEvent } from '#services/product-logging/contract.ts';

const selectEvent =
  (object: string) =>
  (properties: Readonly<Record<string, unknown>>): QepEvent => ({
    class: 'vesk_assist',
    action: 'select',
    object,
    properties: { featureLine: 'assist', ...properties },
  });

export const modelSelectionEvent = selectEvent('llm_model');
export const agentSelectionEvent = selectEvent('agent');
