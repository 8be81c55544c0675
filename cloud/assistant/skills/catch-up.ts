/*
 * Answers a request for news with the newest message that somebody else wrote in each project of
 * the user. `catchUp` first decides whether the question is its own and returns undefined if not.
 * It then searches a short period and falls back on the week and on changed documents. `findNews`
 * picks the messages and `tellNews` turns them into a cited answer, so both work on the same pairs
 * of project and item.
 */
import { Connections } from '../../apps/connections.ts';
import type { RequestContext } from '../../request-context.ts';
import { filtersOf, findQueryParts, type Period } from '../../search/query-parts.ts';
import type { WorkspaceItem } from '../../workspace/generate-items.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { Answer, Question, Skill } from '../answer.ts';
import { cite } from '../find-passages.ts';
import { toDocumentInfo } from '../given-documents.ts';
import { projectsOf } from '../project-material.ts';
import { readQuestion } from '../read-question.ts';
import { tellDay } from '../tell-time.ts';
import { hasChangedDocuments, tellChangedDocuments } from '../work/tell-recent.ts';
import { isAboutWork } from '../work-words.ts';

const asksForNews =
  /\b(?:catch me up|miss(?:ed)?|recap|while i was away|my (?:day|week)|(?:summar\w+|recap) (?:of )?(?:the|this|last|my) (?:day|week|month)|what(?:[’']s| is| has)? (?:new|happened|changed|going on|my team (?:finished|done)))\b/i;

/** Questions for a part of the news. Other skills answer them. */
const isForOthers = /\b(?:discussions?|documents?|files?|finished|done|meetings?)\b/i;

/** What others have written lately, a line for each of the user's projects. */
export const catchUp: Skill = (question, context) => {
  const { text, message } = question;
  const wanted = readQuestion(question);
  const isAsked = asksForNews.test(text) && !isForOthers.test(text) && isAboutWork(text);
  const isGiven = message.attachments.length > 0 || message.stackIdScope !== '';
  if (!isAsked || wanted.project || wanted.topic || isGiven) return undefined;
  // The parser that reads questions also says what "this week" means in the user's time zone. Two
  // days stand in if it finds no period.
  const { period: week = sinceYesterday() } = findQueryParts('this week', question.timeZone);
  // A period named in the question wins. Without one, "away" widens the search to the week, and
  // otherwise the last two days count.
  const period = wanted.period ?? (/\baway\b/i.test(text) ? week : sinceYesterday());
  const find = (within: Period) => findNews({ ...wanted, period: within }, context);
  const lines = find(period);
  if (lines.length > 0) return tellNews(lines, period, question, context);
  const nothing = `Nobody has written anything new in your projects ${sayPeriod(period)}.`;
  // Reached only when the first period was empty. Older messages rule out the changed documents,
  // because `changed` is then false.
  const earlier = find(week);
  // Whoever hasn't connected the app for messages still has files.
  const changed = earlier.length === 0 && tellChangedDocuments(question, context);
  // Documents changed within the period are news themselves, so they are told without the sentence
  // that nobody has written.
  if (changed && hasChangedDocuments(period, context)) return changed;
  // Only the text is replaced, so sources and follow-ups of the fallback stay. Without a fallback
  // the sentence stands alone.
  const other = changed || (earlier.length > 0 && tellNews(earlier, week, question, context));
  const followUps = ['What decisions were made in the last few days?', 'When is my next meeting?'];
  return other ? { ...other, text: `${nothing}\n\n${other.text}` } : { text: nothing, followUps };
};

/** The newest message of others in each of the user's projects. */
function findNews(wanted: Parameters<typeof filtersOf>[0], context: RequestContext) {
  const { email } = context.user;
  // The limit counts items before messages of others are picked out, so a message behind the first
  // 500 items is not seen.
  const news = new Workspace(context.store)
    .list({
      filters: filtersOf(wanted),
      apps: new Connections(context).searchableTypes(),
      limit: 500,
    })
    .filter(({ kind, author }) => kind === 'message' && author.email !== email);
  // `find` takes the first match, so "newest" rests on the order of the list. A project without a
  // match yields no line.
  return projectsOf(context.user).flatMap((project) => {
    const newest = news.find((item) => item.project === project.name);
    return newest ? { project: project.name, item: newest } : [];
  });
}

function tellNews(
  lines: readonly { project: string; item: WorkspaceItem }[],
  period: Period,
  { timeZone }: Question,
  context: RequestContext,
): Answer {
  const passages = lines.map(({ item }) => ({
    document: toDocumentInfo(item, context),
    text: item.body,
  }));
  // The lines below count their own numbers, which fit only while `cited` has one entry for each
  // line in the same order.
  const { cited } = cite(passages);
  return {
    text: [
      `This is new in your projects ${sayPeriod(period)}:`,
      lines
        .map(({ project, item }, place) => {
          const who = `${item.author.name}, ${tellDay(item.updatedAt, timeZone)}`;
          return `- **${project}**: ${item.body} (${who}) [${place + 1}]`;
        })
        .join('\n'),
    ].join('\n\n'),
    cited,
    followUps: [
      'When is my next meeting?',
      'What are my tasks?',
      `What is new in ${lines[0]?.project}?`,
    ],
  };
}

function sinceYesterday(): Period {
  const now = Date.now();
  // A rolling span of 48 hours, not bound to midnight: on Wednesday at 15:00 it reaches back to
  // Monday at 15:00.
  return { name: 'since yesterday', start: now - 2 * 24 * 60 * 60_000, end: now };
}

function sayPeriod({ name }: Period): string {
  // "my week" becomes "this week", since the sentence speaks to the user. Other names stay as they
  // are.
  return name.replace(/^my /, 'this ');
}
