import { map, type Observable } from 'rxjs';
import { type ChatSource, chatSourceToDocument } from '#chat-model/chat-source.ts';
import { get } from '#mesh/services.ts';
import type { ConversationSnapshot } from '#services/hvk-api/contract.ts';

interface Reading {
  question: string;
  sources: readonly ChatSource[];
  /** What the answer is for. */
  scenario: string;
  scenarioId: string;
}

/**
 * What the assistant answers after reading nothing but the sources, as far as it has come: at first
 * "". Fails when the assistant does.
 */
export function readByAssistant(reading: Reading): Observable<string> {
  const { question, sources, scenario, scenarioId } = reading;
  const documents = sources.map(chatSourceToDocument);
  const answers = get('hvk-api').grpc.getConversationResponse(
    ...[question, undefined, undefined, undefined, scenario, undefined, undefined, documents],
    ...[['summarize'], undefined],
    { clientScenario: scenario, clientScenarioId: scenarioId },
    { searchTarget: { case: 'noSearch', value: {} } },
    true,
  );
  return answers.pipe(
    map((answer) => {
      if ('error' in answer) throw new Error(`No answer for ${scenario}`, { cause: answer.error });
      return latestText(answer);
    }),
  );
}

/** Nobody sees what the numbers in brackets stand for. */
function withoutCitations(text: string): string {
  return text.replace(/[ \t]*\[\d+\](?!\()/g, '');
}

function latestText({ messages }: ConversationSnapshot): string {
  const texts = messages.flatMap(({ messageType }) =>
    messageType.case === 'assistantMessage' ? withoutCitations(messageType.value.text) : [],
  );
  return texts.findLast(Boolean)?.trim() ?? '';
}
