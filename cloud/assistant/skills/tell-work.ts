import { type CalendarEntry, eventsOf } from '../../calendar/events.ts';
import type { RequestContext } from '../../request-context.ts';
import type { Answer, Question, Skill } from '../answer.ts';
import { findMeeting } from '../find-meeting.ts';
import { cite, type Passage } from '../find-passages.ts';
import { toDocumentInfo } from '../given-documents.ts';
import { itemsOf, materialOf, projectsOf } from '../project-material.ts';
import { readQuestion } from '../read-question.ts';
import { tellDay, tellHour } from '../tell-time.ts';
import { isAboutWork } from '../work-words.ts';

/** Lines of an answer, with the passages that they quote. */
type Told = readonly { text: string; passage: Passage }[];

const day = 24 * 60 * 60_000;
const mostProjects = 4;

/**
 * Questions about the user's work as a whole, which name nothing that could be searched for: "What
 * needs my attention today?"
 */
export const tellWork: Skill = (question, context) => {
  const { text, message } = question;
  const isGiven = message.attachments.length > 0 || message.stackIdScope !== '';
  const isForSearch = /^\W*(?:find|show me|look for|search)\b/i.test(text);
  const isForQuestions = /^\W*ask me\b/i.test(text);
  if (isGiven || isForSearch || isForQuestions) return undefined;
  if (/\bbrainstorm\b/i.test(text)) {
    return {
      text: 'I only know what your team has written, and can’t think up anything new. Ask me what there is about your subject, and start from that.',
      followUps: projectsOf(context.user)
        .slice(0, 2)
        .map(({ name }) => `What is new in ${name}?`),
    };
  }
  // As the application asks about one of the next meetings.
  const title = /^Title: "(.+)"$/m.exec(text)?.[1];
  if (title && /^Prepare me\b/.test(text)) {
    const nothing = { text: `Your team has written nothing about “${title}”.` };
    return prepareMeeting(question, context, title) ?? nothing;
  }
  const { topic, author } = readQuestion(question);
  if (topic || author || !isAboutWork(text)) return undefined;
  const found = subjects.find(({ asks }) => asks.test(text));
  return found?.tell(question, context);
};

const subjects: readonly {
  asks: RegExp;
  tell(question: Question, context: RequestContext): Answer | undefined;
}[] = [
  { asks: /\b(?:attention|wait(?:s|ing)?|answer)\b/i, tell: tellWhatWaits },
  {
    asks: /\b(?:prepare|brief|agenda|related|read before|last meeting|meet for)\b/i,
    tell: (question, context) => prepareMeeting(question, context),
  },
  { asks: /\bwho (?:knows|understands)\b/i, tell: tellWhoKnows },
  {
    asks: /\b(?:decisions?|decided?)\b/i,
    tell: tellOf('decisions', 'This was decided in your projects:'),
  },
  {
    asks: /\b(?:risks?|block\w*|problems?|late|differ\w*|complain|obstacles)\b/i,
    tell: tellOf('risks', 'This could hold up your projects:'),
  },
  {
    asks: /\b(?:goals?|overview|important project|plans?|proposal)\b/i,
    tell: tellOf('goal', 'This is what your projects are for:'),
  },
  {
    asks: /\b(?:chang\w*|discussions?|finished|going|happened|latest|new|news|stand|update)\b/i,
    tell: tellOf('news', 'This is the latest in your projects:'),
  },
  {
    asks: /./,
    tell: tellOf('news', 'I can’t tell you that exactly, but this is the latest in your projects:'),
  },
];

/** Tells the same part of each of the user's projects. */
function tellOf(part: 'goal' | 'news' | 'decisions' | 'risks', opening: string) {
  return ({ timeZone }: Question, context: RequestContext): Answer | undefined => {
    const told = projectsOf(context.user)
      .slice(0, mostProjects)
      .flatMap((project): Told => {
        const { [part]: found = [] } = materialOf(project, context);
        const passages = [found].flat().slice(0, part === 'news' ? 1 : 2);
        return passages.map((passage) => {
          const { sender, lastUpdatedMs } = passage.document;
          const who =
            sender && ` (${sender.displayName}, ${tellDay(Number(lastUpdatedMs), timeZone)})`;
          return { text: `**${project.name}**: ${passage.text}${who ?? ''}`, passage };
        });
      });
    return answerWith(opening, told, [
      'What needs my attention today?',
      'When is my next meeting?',
    ]);
  };
}

/** Questions of others that nobody has answered, the user's tasks, and who expects them today. */
function tellWhatWaits(question: Question, context: RequestContext): Answer {
  const { givenName, email } = context.user;
  const items = projectsOf(context.user).flatMap((project) => itemsOf(project, context));
  const told = (from: typeof items, tell: (item: (typeof items)[number]) => string): Told =>
    from.map((item) => ({
      text: tell(item),
      passage: { document: toDocumentInfo(item, context), text: '' },
    }));
  const questions = items.filter(
    ({ kind, body }) =>
      kind === 'email' && body.startsWith(`Hi ${givenName},`) && body.includes('?'),
  );
  const tasks = items.filter(
    ({ kind, author, status }) => kind === 'issue' && author.email === email && status !== 'Done',
  );
  const { timeZone } = question;
  const now = Date.now();
  const [next] = eventsOf(context.user, { start: now, end: now + day, timeZone }).filter(
    ({ isAllDay, guests }) => !isAllDay && guests.length > 0,
  );
  const lines = [
    ...told(questions, ({ author, title }) => `${author.name} waits for your answer: “${title}”`),
    ...told(tasks, ({ title }) => `On your list: ${title.replace(/^\S+ /, '')}`),
  ];
  const meeting = next && `Your next meeting: **${next.title}**, ${tellTime(next, timeZone)}.`;
  const answer = answerWith('This waits for you:', lines, ['Prepare me for my next meeting']);
  return answer
    ? { ...answer, text: [answer.text, ...(meeting ? [meeting] : [])].join('\n\n') }
    : { text: ['Nobody waits for you.', ...(meeting ? [meeting] : [])].join(' ') };
}

/** What to know before the next meeting that has documents, or what was on the table in the last. */
function prepareMeeting(
  { text, timeZone }: Question,
  context: RequestContext,
  title?: string,
): Answer | undefined {
  const which = !title && /\blast\b/i.test(text) ? 'last' : 'next';
  const found = findMeeting(which, context, timeZone, title);
  if (!found) return undefined;
  const { event, project } = found;
  const { goal, news, risks, tasks } = materialOf(project, context);
  const parts: readonly (readonly [string, readonly Passage[]])[] = [
    ['What it is about', goal ? [goal] : []],
    ['New since the last time', news.slice(0, 2)],
    ['To talk about', risks],
    ['Still open', tasks.slice(0, 3)],
  ];
  const { cited, indexOf } = cite(parts.flatMap(([, passages]) => passages));
  const told = parts.flatMap(([title, passages]) =>
    passages.length > 0
      ? [`**${title}**`, passages.map((one) => `- ${one.text} [${indexOf(one)}]`).join('\n')]
      : [],
  );
  return {
    text: [`${event.title}, ${tellTime(event, timeZone)}`, ...told].join('\n\n'),
    cited,
    followUps: [`Who leads ${project.name}?`, `Write an e-mail about ${project.name}`],
  };
}

/** Who has written most of what there is about the user's first project. */
function tellWhoKnows(_: Question, context: RequestContext): Answer | undefined {
  const [project] = projectsOf(context.user);
  if (!project) return undefined;
  const byAuthor = [...Map.groupBy(itemsOf(project, context), ({ author }) => author.name)]
    .sort(([, one], [, other]) => other.length - one.length)
    .slice(0, 3);
  const told = byAuthor.flatMap(([name, [newest, ...others]]): Told => {
    if (!newest) return [];
    const passage = { document: toDocumentInfo(newest, context), text: '' };
    return [{ text: `${name}, ${others.length + 1} documents and messages`, passage }];
  });
  return answerWith(`These have written most about ${project.name}:`, told, []);
}

function answerWith(opening: string, told: Told, followUps: string[]): Answer | undefined {
  if (told.length === 0) return undefined;
  const { cited, indexOf } = cite(told.map(({ passage }) => passage));
  const lines = told.map(({ text, passage }) => `- ${text} [${indexOf(passage)}]`);
  return { text: `${opening}\n\n${lines.join('\n')}`, cited, followUps };
}

function tellTime({ start }: CalendarEntry, timeZone: string | undefined): string {
  return `${tellDay(start, timeZone)} at ${tellHour(start, timeZone)}`;
}
