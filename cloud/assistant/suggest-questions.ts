/*
 * Builds the questions offered to a user before or while they type. A stack comes first, then
 * given documents; if neither yields a question, those about the user's projects are followed by
 * general ones. Whatever was chosen is then translated into the user's language and narrowed to
 * what contains the typed text.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import {
  type QuerySuggestionSchema,
  type QuerySuggestionsRequest,
  UserMessageProtoSchema,
} from '#schemas/conversation.ts';
import type { RequestContext } from '../request-context.ts';
import { givenDocuments } from './given-documents.ts';
import { ownLanguage } from './languages/language.ts';
import { fromEnglish } from './languages/translate.ts';
import { materialOf, projectsOf } from './project-material.ts';

type Suggestion = MessageInitShape<typeof QuerySuggestionSchema>;

/** Numbers of the assistant's agents, as clients know them. */
const agents = { write: 2, summarize: 4, catchMeUp: 8 };

/** About a stack or the given documents; otherwise about the user's work, and what anybody may ask. */
export async function suggestQuestions(
  { documentInfos, stackId, userQuery }: QuerySuggestionsRequest,
  context: RequestContext,
): Promise<Suggestion[]> {
  const { user } = context;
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
  // With a stack, the given documents are not used, even if the stack yields no question; the
  // general list steps in then.
  const special = stackId ? questionsAboutStack(stackId, context) : aboutDocuments;
  const suggestions = special.length > 0 ? special : [...questionsAboutWork(context), ...general];
  const language = ownLanguage(user.locale);
  const wanted = userQuery.trim().toLowerCase();
  // Translation comes before the filter, so typed text is compared with the words the user will
  // see. An empty query keeps all suggestions, since every text includes "".
  return suggestions
    .map(({ text = '', ...suggestion }) => ({
      ...suggestion,
      text: language ? fromEnglish(text, language) : text,
    }))
    .filter(({ text }) => text.toLowerCase().includes(wanted));
}

/** Different ones about each project come first. */
function questionsAboutWork(context: RequestContext): Suggestion[] {
  const materials = projectsOf(context.user).map((project) => materialOf(project, context));
  // Shifting the kind by place and round varies the questions. With three projects, the first
  // round asks for news, risks and decisions, the second for risks, decisions and news. So each
  // project gets up to two questions of different kinds.
  return [0, 1].flatMap((round) =>
    materials.flatMap((material, place) => {
      const { beginning, part } = kinds[(place + round) % kinds.length] ?? kinds[0];
      // A question is offered only if the project's material has something to answer it; flatMap
      // drops the empty list.
      return material[part].length > 0 ? { text: `${beginning} ${material.name}?` } : [];
    }),
  );
}

/** Each with the part of what is known that answers it. */
const kinds = [
  { beginning: 'What is new in', part: 'news' },
  { beginning: 'What could go wrong with', part: 'risks' },
  { beginning: 'What was decided about', part: 'decisions' },
] as const;

/** About documents with something to tell: pictures and models say no more than their names. */
function questionsAboutStack(id: string, context: RequestContext): Suggestion[] {
  // The stack is wrapped in a message as if the user had asked about it, because givenDocuments
  // reads its scope from there.
  const message = create(UserMessageProtoSchema, { stackIdScope: id });
  const [first, second] = (givenDocuments({ message }, context) ?? []).filter(
    ({ title, body, brandedType }) =>
      title && body.split(/\s+/).length > 8 && !/^(?:image|video|audio)$/.test(brandedType),
  );
  // One fitting document gives one question, two or more give a comparison of the first two as
  // well, and none gives an empty list.
  return [
    ...(first ? [{ text: `What should I know about “${first.title}”?` }] : []),
    ...(first && second ? [{ text: `Compare “${first.title}” with “${second.title}”` }] : []),
  ];
}
