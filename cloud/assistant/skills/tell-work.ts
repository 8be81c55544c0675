/*
 * Answers broad questions about the user's work by trying them against an ordered table of
 * patterns, each with a function that tells the answer. Before that, tellWork turns away questions
 * that name a topic or an author, and answers the request to prepare a titled meeting directly.
 * The functions read the user's items, projects and calendar afresh for each question and share no
 * state. Where one of them finds nothing and returns undefined, tellWork asks for apps instead.
 */
import { eventsOf } from '../../calendar/events.ts';
import type { RequestContext } from '../../request-context.ts';
import type { Project } from '../../workspace/projects.ts';
import type { Answer, Question, Skill } from '../answer.ts';
import { findDate } from '../find-date.ts';
import { askForApps, askForOwnApps } from '../missing-apps.ts';
import { itemsOf, mainProjectOf, materialOf, projectsOf } from '../project-material.ts';
import { readQuestion } from '../read-question.ts';
import { tellDay } from '../tell-time.ts';
import {
  answerWith,
  ownItems,
  type Told,
  taskOf,
  tellAuthor,
  tellItem,
} from '../work/answer-with.ts';
import {
  hasCalendar,
  noCalendar,
  prepareMeeting,
  suggestAgenda,
  tellDocuments,
  tellOpenPoints,
  tellPeople,
  tellResults,
  tellTime,
} from '../work/around-meetings.ts';
import {
  listDocuments,
  summarizeLatestDocument,
  tellBusiestDiscussion,
  tellChangedDocuments,
  tellRecordings,
} from '../work/tell-recent.ts';
import {
  compareProgress,
  tellFinishedTasks,
  tellOldestTasks,
  tellOpenTasks,
  tellWorkOfColleagues,
} from '../work/tell-team-tasks.ts';
import { isAboutWork } from '../work-words.ts';
import { tellState } from './tell-state.ts';

const day = 24 * 60 * 60_000;
/**
 * Keeps the answers of tellOf short: with one piece of news per project that is at most four
 * lines, with two passages of another part at most eight.
 */
const mostProjects = 4;

/**
 * Questions about the user's work as a whole, which name nothing that could be searched for: "What
 * needs my attention today?"
 */
export const tellWork: Skill = (question, context) => {
  const { text, message } = question;
  if (message.attachments.length > 0 || message.stackIdScope || /^\W*ask me\b/i.test(text)) {
    return undefined;
  }
  // As the application asks about one of the next meetings.
  const title = /^Title: "(.+)"$/m.exec(text)?.[1];
  // This has to come before readQuestion, as the title of the meeting could count as a topic there
  // and end the answer.
  if (title && /^Prepare me\b/.test(text)) {
    const nothing = { text: `Your team has written nothing about “${title}”.` };
    return prepareMeeting(question, context, title) ?? nothing;
  }
  const { topic, author } = readQuestion(question);
  // The words of a date are blanked only for isAboutWork. The patterns below still see the whole
  // text.
  const undated = text.replace(findDate(text, question.timeZone)?.said ?? '', ' ');
  if (topic || author || !isAboutWork(undated)) return undefined;
  // “Which decisions came out of the last meeting?” fits the entry for meeting results, the one
  // for preparing a meeting and the one for decisions in projects. It gets the meeting results, as
  // they stand first.
  const subject = subjects.find(({ asks }) => asks.test(text));
  if (subject?.isInCalendar && !hasCalendar(context)) return noCalendar;
  // Two cases end in askForApps: no pattern fits, or the chosen function has nothing to tell.
  return subject?.tell(question, context) ?? askForApps(context);
};

/** The first that fits a question answers it, so that what is said more exactly stands above. */
const subjects: readonly {
  /**
   * Keep these without the g flag: test would then remember its position from one question to the
   * next and miss matches.
   */
  asks: RegExp;
  /**
   * Set where the answer needs a calendar. Without one, tellWork returns noCalendar and doesn't
   * call tell.
   */
  isInCalendar?: true;
  tell(question: Question, context: RequestContext): Answer | undefined;
}[] = [
  { asks: /\btasks?\b.*\b(?:longest|oldest)\b/i, tell: tellOldestTasks },
  { asks: /\bmessages?\b.*\b(?:wait\w*|answer\w*)\b/i, tell: tellQuestions },
  { asks: /\b(?:attention|wait(?:s|ing)?|answer)\b/i, tell: tellWhatWaits },
  { asks: /\bwho\b.*\bmeetings?\b/i, isInCalendar: true, tell: tellPeople },
  { asks: /\bagenda\b/i, isInCalendar: true, tell: suggestAgenda },
  { asks: /\bopen\b.*\bmeeting\b/i, isInCalendar: true, tell: tellOpenPoints },
  {
    asks: /\b(?:decided|decisions?|takeaways?)\b.*\b(?:meeting|review)\b/i,
    isInCalendar: true,
    tell: tellResults,
  },
  {
    asks: /\bdocuments?\b.*\b(?:meeting|read)\b|\bread before\b/i,
    isInCalendar: true,
    tell: tellDocuments,
  },
  { asks: /\b(?:miss\w*|talk\w*|said|recordings?)\b.*\bmeetings?\b/i, tell: tellRecordings },
  {
    asks: /\b(?:prepare|brief|last meeting|meet for)\b/i,
    isInCalendar: true,
    // No title is passed here, unlike in tellWork, where the question names the meeting.
    tell: (question, context) => prepareMeeting(question, context),
  },
  { asks: /\bwho (?:knows|understands)\b/i, tell: tellWhoKnows },
  { asks: /\bdiscussions?\b/i, tell: tellBusiestDiscussion },
  { asks: /\bkey points\b.*\bdocument\b/i, tell: summarizeLatestDocument },
  { asks: /\bplans\b/i, tell: tellTitled('These are the plans of your projects:', /\bplan$/i) },
  {
    asks: /\bpresentations?\b/i,
    tell: tellTitled('These are the latest presentations of your projects:', 'presentation'),
  },
  { asks: /\b(?:documents?|files?)\b/i, tell: tellChangedDocuments },
  { asks: /\b(?:finished|done)\b/i, tell: tellFinishedTasks },
  { asks: /\bcolleagues?\b/i, tell: tellWorkOfColleagues },
  { asks: /\btasks?\b/i, tell: tellOpenTasks },
  { asks: /\b(?:how far|progress)\b/i, tell: compareProgress },
  {
    asks: /\bimportant project\b/i,
    // The question is replaced by the bare name of the main project, which tellState can read as a
    // project. Without a main project the text is empty, tellState finds no parts and returns
    // undefined, and the user is asked for apps.
    tell: (question, context) =>
      tellState({ ...question, text: mainProjectOf(context.user)?.name ?? '' }, context),
  },
  { asks: /\bnext\b/i, tell: tellOf('tasks', 'This comes next in your projects:') },
  {
    asks: /\b(?:decisions?|decided?)\b/i,
    tell: tellOf('decisions', 'This was decided in your projects:'),
  },
  {
    asks: /\bbrainstorm\b/i,
    tell: tellOf('risks', 'Your projects could do with ideas about this:'),
  },
  {
    asks: /\b(?:risks?|block\w*|problems?|late|differ\w*|complain|obstacles)\b/i,
    tell: tellOf('risks', 'This could hold up your projects:'),
  },
  {
    asks: /\b(?:goals?|overview|proposal)\b/i,
    tell: tellOf('goal', 'This is what your projects are for:'),
  },
  {
    asks: /\b(?:chang\w*|going|happened|latest|new|news|stand|update)\b/i,
    tell: tellOf('news', 'This is the latest in your projects:'),
  },
  {
    asks: /./,
    tell: tellOf('news', 'I can’t tell you that exactly, but this is the latest in your projects:'),
  },
];

/** Tells the same part of each of the user's projects. */
function tellOf(part: 'goal' | 'news' | 'decisions' | 'risks' | 'tasks', opening: string) {
  // The part and the opening are fixed once, when the table is built. The question and the context
  // come with each call.
  return ({ timeZone }: Question, context: RequestContext): Answer | undefined => {
    const told = projectsOf(context.user)
      .slice(0, mostProjects)
      .flatMap((project): Told[] => {
        const { [part]: found = [] } = materialOf(project, context);
        // A goal is a single passage and the other parts are lists, so wrapping and flattening
        // makes a list of both. A missing goal has become an empty list above.
        const passages = [found].flat().slice(0, part === 'news' ? 1 : 2);
        return passages.map((passage) => {
          const { sender, lastUpdatedMs } = passage.document;
          // Without a sender this is undefined, and the line ends after the text.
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

/** Lists documents by what they are called, or by their kind. */
function tellTitled(opening: string, wanted: RegExp | 'presentation') {
  return (question: Question, context: RequestContext): Answer | undefined => {
    // A pattern is tried only on titles of documents, so a presentation called “Launch plan” isn't
    // among the plans. Presentations are found by kind, whatever their title.
    const found = ownItems(context).filter(({ title, kind }) =>
      wanted === 'presentation' ? kind === wanted : kind === 'document' && wanted.test(title),
    );
    return listDocuments(opening, found, question, context);
  };
}

/** What others have asked the user in e-mails. */
function questionsTo({ user }: RequestContext, items: ReturnType<typeof ownItems>) {
  // An e-mail counts if it greets the user by given name in exactly this form and has a question
  // mark anywhere. For Ada, “Hi Ada, can you look?” counts and “Hello Ada, can you look?” doesn't.
  return items.filter(
    ({ kind, body }) =>
      kind === 'email' && body.startsWith(`Hi ${user.givenName},`) && body.includes('?'),
  );
}

function tellQuestions({ timeZone }: Question, context: RequestContext): Answer {
  const told = questionsTo(context, ownItems(context)).map((item) => {
    const { title, author, updatedAt } = item;
    return tellItem(item, `“${title}” (${author.name}, ${tellDay(updatedAt, timeZone)})`, context);
  });
  const followUps = ['What needs my attention today?', 'What are my tasks?'];
  const answer = answerWith('These messages wait for your answer:', told, followUps);
  const nothing = 'Nobody waits for an answer of yours.';
  // This gives an answer even when no message is found, so tellWork doesn't fall back to
  // askForApps.
  return answer ?? { text: nothing, ...askForOwnApps(['gmail'], context), followUps };
}

/** Questions of others that nobody has answered, the user's tasks, and who expects them today. */
function tellWhatWaits({ timeZone }: Question, context: RequestContext): Answer {
  const { email } = context.user;
  const items = ownItems(context);
  // Here an issue is the user's by the e-mail address of its author.
  const tasks = items.filter(
    ({ kind, author, status }) => kind === 'issue' && author.email === email && status !== 'Done',
  );
  const now = Date.now();
  // The window is the next 24 hours, not the calendar day: asked at 15:00, it reaches to 15:00
  // tomorrow. Without a calendar the rest is still told.
  const events = hasCalendar(context)
    ? eventsOf(context.user, { start: now, end: now + day, timeZone })
    : [];
  // Events without guests are nothing that others wait for. Taking the first as the next counts on
  // eventsOf giving them in order of time.
  const next = events.find(({ isAllDay, guests }) => !isAllDay && guests.length > 0);
  const lines = [
    ...questionsTo(context, items).map((item) =>
      tellItem(item, `${item.author.name} waits for your answer: “${item.title}”`, context),
    ),
    ...tasks.map((item) => tellItem(item, `On your list: ${taskOf(item)}`, context)),
  ];
  const meeting = next && `Your next meeting: **${next.title}**, ${tellTime(next, timeZone)}.`;
  const followUps = ['Prepare me for my next meeting', 'What did I miss since yesterday?'];
  const answer = answerWith('This waits for you:', lines, followUps);
  // The text is taken out of whichever answer it is, so that the meeting can be added below it,
  // even below “Nobody waits for you.”
  const { text, ...rest } = answer ?? {
    text: 'Nobody waits for you.',
    ...askForOwnApps(['gmail', 'jira'], context),
    followUps,
  };
  return { ...rest, text: [text, ...(meeting ? [meeting] : [])].join('\n\n') };
}

/** Who has written most of what there is about the user's most important project, or about each of them. */
function tellWhoKnows({ text }: Question, context: RequestContext): Answer | undefined {
  // The plural asks for one name per project, the singular for up to three names in the main
  // project.
  if (/\bprojects\b/i.test(text)) {
    const told = projectsOf(context.user).flatMap((project): Told[] => {
      const [most] = authorsOf(project, context);
      // A project without any items is left out.
      return most ? [tellItem(most.newest, `**${project.name}**: ${most.name}`, context)] : [];
    });
    return answerWith('These have written most about your projects:', told, [
      'Who knows most about our current project?',
    ]);
  }
  const project = mainProjectOf(context.user);
  if (!project) return undefined;
  const authors = authorsOf(project, context).slice(0, 3);
  const told = authors.map(({ name, newest, count }) =>
    tellItem(newest, tellAuthor(name, count), context),
  );
  const [most] = authors;
  return answerWith(`These have written most about ${project.name}:`, told, [
    ...(most ? [`Who is ${most.name}?`] : []),
    `What is new in ${project.name}?`,
  ]);
}

/** Who has written most comes first. */
function authorsOf(project: Project, context: RequestContext) {
  // Items are grouped by the name of the author. Sorting is stable, so authors with equally many
  // items stay in the order in which they first appear.
  return [...Map.groupBy(itemsOf(project, context), ({ author }) => author.name)]
    .flatMap(([name, items]) => {
      // The first item of a group is the newest only as long as itemsOf gives the newest first.
      const [newest] = items;
      return newest ? [{ name, newest, count: items.length }] : [];
    })
    .sort((one, other) => other.count - one.count);
}
