/*
 * Names the colleagues who have written most about a subject. The subject is cut out of the
 * question and searched for, the passages are traced back to their items, and these are counted by
 * author.
 */
import { Workspace } from '../../workspace/workspace.ts';
import type { Skill } from '../answer.ts';
import { findPassages } from '../find-passages.ts';
import { answerWith, tellAuthor, tellItem } from '../work/answer-with.ts';
import { isAboutWork } from '../work-words.ts';

/**
 * The subject has 2 to 80 characters and is matched as briefly as possible, so closing marks stay
 * outside it.
 */
const asksForExperts =
  /\bwho(?:m)? (?:here )?(?:knows?|(?:can|could|should|do) (?:i|we) (?:ask|talk to)|to ask|is the expert)(?: the)?(?: most| more| something| anything| a lot)? (?:about|on|for|in) (.{2,80}?)[?.!\s]*$/i;

const most = 3;

/** Who has written what fits the subject best: "Who knows most about batteries?" */
export const findExperts: Skill = (question, context) => {
  const [, subject] = asksForExperts.exec(question.text) ?? [];
  const { attachments, stackIdScope } = question.message;
  if (!subject || attachments.length > 0 || stackIdScope || isAboutWork(subject)) return undefined;
  const workspace = new Workspace(context.store);
  // The set counts an item once, however many of its passages fit, provided that `find` returns
  // the same object.
  const items = new Set(
    findPassages({ ...question, text: subject }, context, 20).flatMap(
      ({ document }) => workspace.find(document.uuid) ?? [],
    ),
  );
  // The sort is stable, so authors with equal counts stay in the order in which the search met
  // them.
  const authors = [...Map.groupBy(items, ({ author }) => author.name)]
    .sort(([, one], [, other]) => other.length - one.length)
    .slice(0, most);
  const told = authors.flatMap(([name, [best, ...others]]) =>
    best ? [tellItem(best, tellAuthor(name, others.length + 1), context)] : [],
  );
  const followUps = authors.slice(0, 1).map(([name]) => `Who is ${name}?`);
  return answerWith(`These have written most about ${subject}:`, told, followUps);
};
