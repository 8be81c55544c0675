import type { ConversationMetadata } from '#chat-model/conversation.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { chatOriginOf } from '#ui/page/compose-analytics/chat-origin.ts';

/** A chat was opened from the navigation. */
export function navigationChatOpenedEvent({ clientContext }: ConversationMetadata): QepEvent {
  return {
    class: 'vesk_assist',
    action: 'click',
    object: 'navigation_chat',
    properties: {
      veskActionSurface: 'side_panel',
      actionSurfaceComponent: 'recents',
      featureLine: 'global_nav',
      conversationClientScenario: clientContext?.clientScenario?.replaceAll('-', '_'),
    },
  };
}

export function chatActionEvent(veskChatAction: string): QepEvent {
  return {
    class: 'vesk_assist',
    action: 'click',
    object: 'chat_action',
    properties: { featureLine: 'global_nav', veskChatAction },
  };
}

/** The user has said something, on their own or by choosing what another place offered. */
export function messageSentEvent(veskChatQuerySource: string, chatSessionId: string): QepEvent {
  return {
    class: 'vesk_assist',
    action: 'send',
    object: 'chat_message',
    properties: {
      ...chatOriginOf(chatSessionId),
      featureLine: 'assist',
      veskChatQuerySource,
      chatSessionId,
    },
  };
}

/** Something was done with results that the user had picked from answers. */
export function resultsSelectionActionEvent(properties: QepEvent['properties']): QepEvent {
  return {
    class: 'vesk',
    action: 'click',
    object: 'vesk_search_result_selection',
    properties: { featureLine: 'search', ...properties },
  };
}
