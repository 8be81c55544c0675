import { listOf, recordOf, text } from '#api/readers/fields.ts';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import type { DraftConfig } from '#chat-model/markdown-draft.ts';
import type { WriteAgentPayload, WriteSelection } from './write-payload.ts';

/** The template and the tone are absent when they are built-in ones. */
export interface WrittenBy extends Pick<DraftConfig, 'template' | 'voice'> {
  selection: WriteSelection;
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
    const writtenBy = readChoice(messageType.value.agentPayload);
    if (writtenBy) return writtenBy;
  }
  return undefined;
}

/** The same of one message. */
export function readChoice(agentPayload: string | undefined): WrittenBy | undefined {
  const payload = parse(agentPayload);
  const { templateId = '', voiceId = '' } = payload;
  if (!templateId && !voiceId) return undefined;
  const { customTemplateContent, customVoiceSamples = [] } = payload;
  return {
    selection: { ...(templateId && { templateId }), ...(voiceId && { voiceId }) },
    template: customTemplateContent
      ? {
          id: templateId,
          name: payload.templateDisplayName ?? '',
          templateContent: customTemplateContent,
        }
      : undefined,
    voice:
      customVoiceSamples.length > 0
        ? {
            id: voiceId,
            name: payload.voiceDisplayName ?? '',
            redraftedSamples: customVoiceSamples.map((text) => ({ contentType: '', text })),
          }
        : undefined,
  };
}

function parse(agentPayload = ''): Partial<WriteAgentPayload> {
  try {
    return readPayload(JSON.parse(agentPayload)) ?? {};
  } catch {
    return {};
  }
}
