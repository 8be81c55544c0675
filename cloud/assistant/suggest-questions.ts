import type { MessageInitShape } from '@bufbuild/protobuf';
import type { QuerySuggestionSchema, QuerySuggestionsRequest } from '#schemas/conversation.ts';
import type { RequestContext } from '../request-context.ts';

type Suggestion = MessageInitShape<typeof QuerySuggestionSchema>;

/** Of the assistant's agents, by their numbers. */
const agents = { write: 2, summarize: 4, catchMeUp: 8 };

/** Questions about the given documents, or those that anybody may have. */
export async function suggestQuestions(
  { documentInfos, userQuery }: QuerySuggestionsRequest,
  { user }: RequestContext,
): Promise<Suggestion[]> {
  const aboutDocuments = documentInfos.map((document) => ({
    text: `Summarize ${document.title}`,
    agent: agents.summarize,
    documentInfo: [document],
    docIds: [document.uuid],
  }));
  const general: Suggestion[] = [
    { text: 'What did I miss since yesterday?', agent: agents.catchMeUp },
    { text: 'Write an update for my team', agent: agents.write },
    { text: `What does a ${user.jobTitle} at our company work on?` },
  ].map((suggestion) => ({ ...suggestion, isStaticSuggestion: true }));
  const suggestions = aboutDocuments.length > 0 ? aboutDocuments : general;
  const wanted = userQuery.trim().toLowerCase();
  return suggestions.filter(({ text }) => text?.toLowerCase().includes(wanted));
}
