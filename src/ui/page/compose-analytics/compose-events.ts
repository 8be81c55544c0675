import type { QepEvent } from '#services/product-logging/contract.ts';

type Properties = Readonly<Record<string, unknown>>;

const builderOf =
  (className: string, action: string, object: string) =>
  (properties: Properties = {}): QepEvent => ({ class: className, action, object, properties });

// What users do while they chat and write.

export const addSourceClickEvent = builderOf('vesk_assist', 'click', 'add_source');
export const writeCanvasShownEvent = builderOf('vesk_assist', 'shown', 'write_canvas');
export const writeCanvasCloseEvent = builderOf('vesk_assist', 'close', 'write_canvas');
export const addLaterButtonClickEvent = builderOf('vesk_assist', 'click', 'add_later_button');
export const templateTypeClickEvent = builderOf('vesk', 'click', 'template_type');
export const formatButtonClickEvent = builderOf('vesk_assist', 'click', 'format_button');
export const voiceDeleteButtonClickEvent = builderOf('vesk_assist', 'click', 'voice_delete_button');
export const voiceMenuOptionClickEvent = builderOf('vesk_assist', 'click', 'voice_menu_option');
export const exportButtonClickEvent = builderOf('vesk_assist', 'click', 'export_button');
/** Begins a message, to which the events after it belong. */
export const composePromptSentEvent = builderOf('vesk_assist', 'send', 'compose_prompt');
export const draftEditEvent = builderOf('vesk_assist', 'edit', 'draft');
export const followUpSuggestionEvent = builderOf('vesk_assist', 'click', 'follow_up_suggestion');
export const textSelectionActionEvent = builderOf('vesk_assist', 'click', 'text_selection_action');
export const addSourcesClickEvent = builderOf('vesk_assist', 'click', 'add_sources');
export const templateSelectionEvent = builderOf('vesk_assist', 'select', 'template');
export const chatActionEvent = builderOf('vesk_assist', 'click', 'chat_action');

export function isComposePrompt(event: QepEvent): boolean {
  const prompt = composePromptSentEvent();
  return (['class', 'action', 'object'] as const).every((part) => event[part] === prompt[part]);
}
