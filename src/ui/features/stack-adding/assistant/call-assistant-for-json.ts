import { lastValueFrom } from 'rxjs';
import { get } from '#mesh/services.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import type { ConversationSnapshot } from '#services/hvk-api/contract.ts';
import { cloudQuery } from '#ui/page/queries/cloud-query.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';

const metrics = createMetrics('chat-conversation');

/** Milliseconds for which the list of models is good. */
const modelsLifetimeMs = 2 * 60 * 60_000;

export interface JsonQuestion {
  /** Names the question in metrics, and for the assistant. */
  promptId: string;
  prompt: string;
  agentIds?: string[];
  source?: string;
  /** A model's id; the assistant chooses when it is absent or gone. */
  modelChoice?: string;
}

/**
 * Asks the assistant something whose answer only code reads. No conversation is kept. Fails when the
 * assistant does, and when the answer is no JSON.
 */
export async function callAssistantForJson(question: JsonQuestion): Promise<unknown> {
  const { prompt, agentIds = [], source = '' } = question;
  const model = question.modelChoice && (await findModel(question.modelChoice));
  const promptId = `${question.promptId}-${model || 'default'}`;
  const tags = { prompt_id: promptId };
  const start = performance.now();
  const record = (status: 'ok' | 'error') => {
    metrics.recordCountRemote('chat_call', 1, { ...tags, status });
    metrics.recordStatRemote('chat_duration', performance.now() - start, { ...tags, status });
  };
  metrics.recordCountRemote('chat_attempt', 1, tags);
  const payload = JSON.stringify({ promptId });
  const search = { searchTarget: { case: 'veskSearch' as const, value: { appFilter: '' } } };
  try {
    const answer = await lastValueFrom(
      get('hvk-api').grpc.getConversationResponse(
        prompt,
        undefined,
        undefined,
        undefined,
        source,
        model || undefined,
        payload,
        undefined,
        agentIds,
        undefined,
        undefined,
        search,
        // Nothing is stored.
        true,
        undefined,
        undefined,
        undefined,
        'allow-all',
        undefined,
        undefined,
        true,
      ),
    );
    if ('error' in answer) throw answer.error;
    const text = answerText(answer);
    const value: unknown = text === undefined ? [] : JSON.parse(jsonIn(text));
    record('ok');
    return value;
  } catch (error) {
    record('error');
    throw error;
  }
}

/** Undefined when the assistant doesn't have the last word. */
function answerText({ messages }: ConversationSnapshot): string | undefined {
  const last = messages.at(-1)?.messageType;
  return (last?.case === 'assistantMessage' && last.value.text) || undefined;
}

/** Assistants like to wrap what they were asked for. */
export function jsonIn(text: string): string {
  const fenced = /```(?:json)?\s*([\s\S]*?)```/.exec(text)?.[1];
  if (fenced !== undefined) return fenced.trim();
  const [start, end] = [text.indexOf('['), text.lastIndexOf(']')];
  return (start >= 0 && end > start ? text.slice(start, end + 1) : text).trim();
}

async function findModel(id: string): Promise<string | undefined> {
  const query = cloudQuery('contextEngineConversationsListAvailableModels', {});
  const answer = await queryClient
    .fetchQuery({ ...query, staleTime: modelsLifetimeMs })
    // The last known ones are better than none.
    .catch(() => queryClient.getQueryData(query.queryKey));
  return answer?.models?.some((model) => model.id === id) ? id : undefined;
}
