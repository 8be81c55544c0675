import { listOf, recordOf, text } from '#api/readers/fields.ts';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import type { AssistCustomTemplate, ComposeVoice } from '#services/compose/contract.ts';
import type { WriteAgentPayload, WriteSelection } from './write-payload.ts';

export interface WrittenBy {
  selection: WriteSelection;
  /** Absent for the built-in ones, as is the tone. */
  template: AssistCustomTemplate | undefined;
  voice: ComposeVoice | undefined;
}

const readPayload = recordOf<Partial<WriteAgentPayload>>({
  markdownContent: text,
  customTemplateContent: text,
  templateId: text,
  templateDisplayName: text,
  customVoiceSamples: listOf(text),
  voiceId: text,
  voiceDisplayName: text,
});

/**
 * The template and the tone that the chat has last asked for, as they were then. A colleague may have changed or
 * deleted them since, and other windows and machines have only the chat.
 */
export function readWrittenBy(messages: readonly ConversationMessage[]): WrittenBy | undefined {
  for (const { messageType } of messages.toReversed()) {
    if (messageType.case !== 'userMessage') continue;
    const payload = parse(messageType.value.agentPayload);
    const { templateId = '', voiceId = '' } = payload;
    if (!templateId && !voiceId) continue;
    const { customTemplateContent, customVoiceSamples = [] } = payload;
    return {
      selection: { ...(templateId && { templateId }), ...(voiceId && { voiceId }) },
      template: customTemplateContent
        ? {
            id: templateId,
            name: payload.templateDisplayName ?? '',
            description: '',
            sources: [],
            templateContent: customTemplateContent,
          }
        : undefined,
      voice:
        customVoiceSamples.length > 0
          ? {
              id: voiceId,
              name: payload.voiceDisplayName ?? '',
              description: '',
              sources: [],
              redraftedSamples: customVoiceSamples.map((text) => ({ contentType: '', text })),
            }
          : undefined,
    };
  }
  return undefined;
}

function parse(agentPayload = ''): Partial<WriteAgentPayload> {
  try {
    return readPayload(JSON.parse(agentPayload)) ?? {};
  } catch {
    return {};
  }
}
