/*
 * Defines the events of chatting and writing as functions that take the properties and return the
 * event. All but the one for template types share the same third argument. The prompt event has a
 * special part: the reporter in compose-analytics.tsx recognises it with isComposePrompt, and then
 * begins a new message.
 */
import { eventBuilder } from '#analytics/events/event-builder.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';

const assistEvent = (action: string, object: string) => eventBuilder(action, object, 'vesk_assist');

// What users do while they chat and write.

export const addSourceClickEvent = assistEvent('click', 'add_source');
export const writeCanvasShownEvent = assistEvent('shown', 'write_canvas');
export const writeCanvasCloseEvent = assistEvent('close', 'write_canvas');
export const collapseButtonClickEvent = assistEvent('click', 'collapse_button');
export const addLaterButtonClickEvent = assistEvent('click', 'add_later_button');
export const templateTypeClickEvent = eventBuilder('click', 'template_type');
export const formatButtonClickEvent = assistEvent('click', 'format_button');
export const voiceDeleteButtonClickEvent = assistEvent('click', 'voice_delete_button');
export const voiceMenuOptionClickEvent = assistEvent('click', 'voice_menu_option');
export const exportButtonClickEvent = assistEvent('click', 'export_button');
/** Begins a message, to which the events after it belong. */
export const composePromptSentEvent = assistEvent('send', 'compose_prompt');
export const draftEditEvent = assistEvent('edit', 'draft');
export const followUpSuggestionEvent = assistEvent('click', 'follow_up_suggestion');
export const textSelectionActionEvent = assistEvent('click', 'text_selection_action');
/**
 * Differs from addSourceClickEvent above only in its object, "add_sources" instead of
 * "add_source"; they are reported as two different events.
 */
export const addSourcesClickEvent = assistEvent('click', 'add_sources');
export const templateSelectionEvent = assistEvent('select', 'template');
export const chatActionEvent = assistEvent('click', 'chat_action');

export function isComposePrompt(event: QepEvent): boolean {
  // Built anew as a pattern, so a change to the prompt's names above applies here too. Properties
  // aren't compared, so a prompt matches whatever it carries.
  const prompt = composePromptSentEvent();
  return (['class', 'action', 'object'] as const).every((part) => event[part] === prompt[part]);
}
