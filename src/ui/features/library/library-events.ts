/*
 * Builds the log events for work in the library; every event shares one class and differs in
 * action, object and properties.
 */
import type { QepEvent } from '#services/product-logging/contract.ts';

/**
 * Takes the fixed parts first and the properties per event: toneSavedEvent() gives action 'save',
 * object 'tone' and empty properties.
 */
const builderOf =
  (action: string, object: string) =>
  (properties: Readonly<Record<string, unknown>> = {}): QepEvent => ({
    class: 'vesk_assist',
    action,
    object,
    properties,
  });

// What users do with templates and tones.

export const templateCardClickEvent = builderOf('click', 'template_card');
export const createTemplateClickEvent = builderOf('click', 'create_template');
export const templateSettingsEditedEvent = builderOf('edit', 'template_settings');
export const toneSettingsEditedEvent = builderOf('edit', 'tone_settings');
export const templateSavedEvent = builderOf('save', 'template');
export const toneSavedEvent = builderOf('save', 'tone');
