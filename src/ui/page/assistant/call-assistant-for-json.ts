import { lastValueFrom } from 'rxjs';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { cloudQuery } from '#ui/page/queries/cloud-query.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { askInBackground, type BackgroundQuestion, lastAnswerText } from './ask-in-background.ts';
import { readJsonIn } from './json-in.ts';

const metrics = createMetrics('chat-conversation');

/** Milliseconds for which the list of models is good. */
const modelsLifetimeMs = 2 * 60 * 60_000;

export interface OneShotJsonRequest extends BackgroundQuestion {
  /** Names the question in metrics, and for the assistant. */
  promptId: string;
}

/**
 * Asks the assistant something whose answer only code reads. No conversation is kept unless it is asked
 * for. Fails when the assistant does, and when the answer is no JSON.
 */
export async function callAssistantForJson({
  promptId: name,
  ...question
}: OneShotJsonRequest): Promise<unknown> {
  // The assistant chooses when the model is gone.
  const modelChoice = question.modelChoice && (await findModel(question.modelChoice));
  const promptId = `${name}-${modelChoice || 'default'}`;
  const tags = { prompt_id: promptId };
  const start = performance.now();
  const record = (status: 'ok' | 'error') => {
    metrics.recordCountRemote('chat_call', 1, { ...tags, status });
    metrics.recordStatRemote('chat_duration', performance.now() - start, { ...tags, status });
  };
  metrics.recordCountRemote('chat_attempt', 1, tags);
  try {
    const answer = await lastValueFrom(
      askInBackground({
        agentPayload: JSON.stringify({ promptId }),
        ...question,
        modelChoice: modelChoice || undefined,
      }),
    );
    if ('error' in answer) throw answer.error;
    const text = lastAnswerText(answer);
    const value = text === undefined ? [] : readJsonIn(text);
    record('ok');
    return value;
  } catch (error) {
    record('error');
    throw error;
  }
}

async function findModel(id: string): Promise<string | undefined> {
  const query = cloudQuery('contextEngineConversationsListAvailableModels', {});
  const answer = await queryClient
    .fetchQuery({ ...query, staleTime: modelsLifetimeMs })
    // The models that were known last are better than none.
    .catch(() => queryClient.getQueryData(query.queryKey));
  return answer?.models?.some((model) => model.id === id) ? id : undefined;
}
