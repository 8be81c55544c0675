import type { RequestContext } from '../request-context.ts';
import type { Answer, Question, Skill } from './answer.ts';
import { leaveOutEarlierFiles } from './earlier-files.ts';
import { intoEnglish } from './into-english.ts';
import { catchUp } from './skills/catch-up.ts';
import { compareDocuments } from './skills/compare-documents.ts';
import { describePerson } from './skills/describe-person.ts';
import { answerToolResults, operateFiles } from './skills/file-operations.ts';
import { handToAgent } from './skills/hand-to-agent.ts';
import { proposeStacks } from './skills/propose-stacks.ts';
import { quoteDocuments } from './skills/quote-documents.ts';
import { answerAction, showCards } from './skills/show-cards.ts';
import { smallTalk } from './skills/small-talk.ts';
import { summarize } from './skills/summarize.ts';
import { tellMeetings } from './skills/tell-meetings.ts';
import { tellState } from './skills/tell-state.ts';
import { tellTasks } from './skills/tell-tasks.ts';
import { tellWork } from './skills/tell-work.ts';
import { writeDraft } from './skills/write-draft.ts';
import { writeReport } from './skills/write-report.ts';

/** The first that takes the question answers it. */
const skills: readonly Skill[] = [
  answerAction,
  answerToolResults,
  handToAgent,
  proposeStacks,
  compareDocuments,
  summarize,
  operateFiles,
  writeReport,
  writeDraft,
  smallTalk,
  tellMeetings,
  tellTasks,
  catchUp,
  describePerson,
  tellWork,
  showCards,
  tellState,
  quoteDocuments,
];

export function answerQuestion(asked: Question, context: RequestContext): Answer {
  const question = leaveOutEarlierFiles({ ...asked, text: intoEnglish(asked.text) }, context);
  // Whoever begins to write gets a draft, whatever else the name of its template could mean.
  const isNewDraft = question.message.agentIds.includes('write') && !question.draft.trim();
  for (const skill of isNewDraft ? [writeDraft, ...skills] : skills) {
    const answer = skill(question, context);
    if (answer) return answer;
  }
  return { text: 'I have no answer to that.' };
}
