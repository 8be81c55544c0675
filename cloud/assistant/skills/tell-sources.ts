/*
 * Answers a bare question about sources, such as “Where did you find that?”, from what the last
 * assistant message in the history cites.
 */
import type { Skill } from '../answer.ts';

const asksForSources =
  /^\W*(?:and )?(?:are you sure|where (?:is|does|did) (?:this|that|it) (?:come )?from|where did you (?:find|get|read) (?:this|that|it)|who (?:says|said|wrote) (?:so|this|that)|(?:(?:give|show|tell) me|what (?:is|are)) (?:the|your) sources?(?: (?:of|for) (?:this|that))?|sources?)\W*$/i;

/** Whoever copies an answer into a report wants to know what it stands on. */
export const tellSources: Skill = ({ text, history }) => {
  if (!asksForSources.test(text)) return undefined;
  const last = history.findLast(({ messageType }) => messageType.case === 'assistantMessage');
  const cited = last?.messageType.case === 'assistantMessage' ? last.messageType.value.cited : [];
  // With no earlier answer, or one that cites nothing, the question is left unanswered here.
  if (cited.length === 0) return undefined;
  const lines = cited.map(({ title, index }) => `- ${title} [${index}]`);
  // The same citations go along, so the numbers in the list keep their meaning.
  return { text: `My last answer comes from:\n\n${lines.join('\n')}`, cited };
};
