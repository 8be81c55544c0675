import type { RequestContext } from '../request-context.ts';
import type { Answer, Question, Skill } from './answer.ts';
import { answerToolResults, operateFiles } from './skills/file-operations.ts';
import { proposeStacks } from './skills/propose-stacks.ts';
import { quoteDocuments } from './skills/quote-documents.ts';
import { answerAction, showCards } from './skills/show-cards.ts';
import { summarize } from './skills/summarize.ts';
import { writeDraft } from './skills/write-draft.ts';
import { writeReport } from './skills/write-report.ts';

/** The first that takes the question answers it. */
const skills: readonly Skill[] = [
  answerAction,
  answerToolResults,
  proposeStacks,
  summarize,
  operateFiles,
  writeReport,
  writeDraft,
  showCards,
  quoteDocuments,
];

export function answerQuestion(question: Question, context: RequestContext): Answer {
  for (const skill of skills) {
    const answer = skill(question, context);
    if (answer) return answer;
  }
  return { text: 'I have no answer to that.' };
}
