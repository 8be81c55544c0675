import { map, type Observable } from 'rxjs';
import { type ChatSource, chatSourceToDocument } from '#chat-model/chat-source.ts';
import { withoutCitations } from '#chat-model/without-citations.ts';
import type { ConversationSnapshot } from '#services/hvk-api/contract.ts';
import { askInBackground } from '#ui/page/assistant/ask-in-background.ts';

interface Reading {
  question: string;
  sources: readonly ChatSource[];
  /** What the answer is for, as the cloud calls it. */
  scenario: string;
  scenarioId: string;
}

/**
 * What the assistant answers after reading nothing but the sources, as far as it has come: at first
 * "". Fails when the assistant does.
 */
export function readByAssistant(reading: Reading): Observable<string> {
  const { question, sources, scenario, scenarioId } = reading;
  const answers = askInBackground({
    prompt: question,
    source: scenario,
    attachments: sources.map(chatSourceToDocument),
    agentIds: ['summarize'],
    clientContext: { clientScenario: scenario, clientScenarioId: scenarioId },
    searchParams: { searchTarget: { case: 'noSearch', value: {} } },
  });
  return answers.pipe(
    map((answer) => {
      if ('error' in answer) throw new Error(`No answer for ${scenario}`, { cause: answer.error });
      return latestText(answer);
    }),
  );
}

function latestText({ messages }: ConversationSnapshot): string {
  const texts = messages.flatMap(({ messageType }) =>
    messageType.case === 'assistantMessage' ? withoutCitations(messageType.value.text) : [],
  );
  return texts.findLast(Boolean)?.trim() ?? '';
}
