import type { PostMessageRequest } from '#chat-model/post-message.ts';
import { isRecord } from '#mesh/is-record.ts';
import type { AssistCustomTemplate, ComposeVoice } from '#services/compose/contract.ts';

interface Choice {
  id: string;
  name: string;
}

/** What the agent that writes is told of them, by conversation, until the next message has told it. */
const choices = new Map<string, Record<string, unknown>>();

export function chooseTemplate(
  conversationId: string,
  { id, name }: Choice,
  templates: readonly AssistCustomTemplate[],
): void {
  choose(conversationId, {
    templateId: id,
    templateDisplayName: name,
    customTemplateContent: templates.find((it) => it.id === id)?.templateContent ?? '',
  });
}

export function chooseVoice(
  conversationId: string,
  { id, name }: Choice,
  voices: readonly ComposeVoice[],
): void {
  const samples = voices.find((voice) => voice.id === id)?.redraftedSamples ?? [];
  choose(conversationId, {
    voiceId: id,
    voiceDisplayName: name,
    customVoiceSamples: samples.map(({ text }) => text),
  });
}

function choose(conversationId: string, choice: Record<string, unknown>): void {
  choices.set(conversationId, { ...choices.get(conversationId), ...choice });
}

/** The agent answers with what it has written by, which the chat then keeps. */
export function addChoice(request: PostMessageRequest): PostMessageRequest {
  const choice = choices.get(request.conversationId);
  if (!choice || !request.agentIds?.includes('write')) return request;
  choices.delete(request.conversationId);
  const payload: unknown = JSON.parse(request.agentPayload || '{}');
  return {
    ...request,
    agentPayload: JSON.stringify({ ...(isRecord(payload) && payload), ...choice }),
  };
}
