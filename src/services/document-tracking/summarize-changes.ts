/*
 * Asks the assistant what changed between two versions of a document and streams its answer as
 * plain text. The two contents travel as attachments of one question, which is neither searched
 * for nor persisted. Each answer that arrives is reduced to the text of its last message.
 */
import { filter, map, type Observable } from 'rxjs';
import { toConversationArguments } from '#chat-model/answer-question.ts';
import { withoutCitations } from '#chat-model/without-citations.ts';
import { t } from '#i18n/i18n.ts';
import type { StreamHandle } from '#mesh/services.ts';
import type { HvkApiService } from '#services/hvk-api/contract.ts';
import type { DocumentVersion } from './tracked-record.ts';

/** Names the question to the assistant. */
const summarySource = 'document_versions';

/** What the assistant says about the changes, as far as it has come. Fails when the assistant does. */
export function summarizeChanges(
  api: Pick<StreamHandle<HvkApiService>, 'grpc'>,
  before: DocumentVersion,
  after: DocumentVersion,
): Observable<string> {
  const commonRules = t('document_versions_summary_prompt_common_rules');
  // The later version alone decides: a document that was prose before and is a table now gets the
  // tabular prompt.
  const task = after.isTable
    ? t('document_versions_tabular_change_summary_prompt', { commonRules })
    : t('document_versions_prose_change_summary_prompt', { commonRules });
  const prompt = `${task}\n\n${t('document_versions_change_summary_prompt_footer')}`;
  const documents = [
    // The prompt calls them so.
    { title: 'Previous Version', body: before.content },
    { title: 'Current Version', body: after.content },
  ];
  const question = toConversationArguments({
    userMessage: prompt,
    source: summarySource,
    attachments: documents,
    agentIds: ['summarize'],
    clientContext: { clientScenario: summarySource },
    searchParams: { searchTarget: { case: 'noSearch', value: {} } },
    skipPersistence: true,
  });
  const answers = api.grpc.getConversationResponse(...question);
  return answers.pipe(
    map((answer) => {
      // Thrown inside `map`, this reaches the subscriber as an error of the stream, which ends
      // there.
      if ('error' in answer) throw new Error('No summary of changes', { cause: answer.error });
      const last = answer.messages.at(-1)?.messageType;
      // A last message of another kind, or none, becomes an empty string, and so does a blank
      // text. The filter below drops these, so a subscriber never gets an empty summary.
      return last?.case === 'assistantMessage' ? withoutCitations(last.value.text).trim() : '';
    }),
    filter(Boolean),
  );
}
