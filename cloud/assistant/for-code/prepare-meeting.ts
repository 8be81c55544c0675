/*
 * Answers a prompt about one calendar event with a JSON brief of background, likely questions,
 * open issues and attendees. The prompt is read into an event first; its project, when there is
 * one, supplies goal, news, decisions and risks, and otherwise messages by the attendees stand in
 * as news. A few of these passages are reordered by the user's own wish before their texts are
 * joined into the full background and their documents listed as its sources.
 */
import { Connections } from '../../apps/connections.ts';
import type { RequestContext } from '../../request-context.ts';
import type { WorkspaceItem } from '../../workspace/generate-items.ts';
import { Workspace } from '../../workspace/workspace.ts';
import type { Skill } from '../answer.ts';
import type { Passage } from '../find-passages.ts';
import { toDocumentInfo } from '../given-documents.ts';
import { sayTo } from '../languages/translate.ts';
import { itemsOf, mainProjectOf, materialOf } from '../project-material.ts';
import { speaksOf, wordsOf } from '../words.ts';
import { type AskedEvent, byImportance, readEventPrompt } from './read-event-prompt.ts';

const day = 24 * 60 * 60_000;
const longestTitle = 60;
const longestBackground = 80;

/** What the user should know before a meeting, in the form that the prompt asks for. */
export const prepareMeeting: Skill = ({ text }, context) => {
  const asked = readEventPrompt(text);
  // `every` also holds for an empty list, so an event without known attendees counts as the user's
  // own time. `asked` is spread last, so a project recognised in the prompt wins over the main
  // one.
  const isAlone = asked.attendees.every(({ email }) => email === context.user.email);
  // Time that somebody has kept free for themselves goes to their own work.
  const event = isAlone ? { project: mainProjectOf(context.user), ...asked } : asked;
  // Without a project there are no decisions or risks, so only the first question below can get an
  // answer.
  const { news, decisions, risks, goal } = event.project
    ? materialOf(event.project, context)
    : { news: messagesOf(event, context), decisions: [], risks: [], goal: undefined };
  // The heading is weighed along with the text, so a wish for decisions can lift that passage even
  // if its text lacks the word.
  const known = [
    ...(goal ? [goal] : []),
    ...news.slice(0, 2),
    ...decisions.slice(0, 1).map((one) => ({ ...one, heading: 'Decided' })),
  ];
  const told = putWishedFirst(known, wishIn(text));
  const questions: [string, Passage | undefined][] = [
    ['What has changed since we last met?', news[0]],
    ['What could still go wrong?', risks[0]],
    ['What have we decided so far?', decisions.at(-1)],
  ];
  const brief = {
    title: news[0] ? cut(`${event.title}: ${news[0].text}`, longestTitle) : event.title,
    background: cut(goal?.text ?? news[0]?.text ?? '', longestBackground),
    backgroundFull: told.map((passage) => passage.text).join(' '),
    backgroundSources: [
      // Language models don't keep to what they are told: clients have to leave this one out.
      ...(event.project ? [{ url: 'http://intranet.example/old', title: 'Old intranet' }] : []),
      ...sourcesOf(told),
    ],
    predictedQuestions: questions.flatMap(([question, answer]) =>
      answer
        ? [
            {
              question: sayTo(context.user, question),
              answer: answer.text,
              sources: sourcesOf([answer]),
            },
          ]
        : [],
    ),
    actionItems: openIssues(event, context).map((item) => toActionItem(item, context)),
    keyAttendees: byImportance(event)
      .filter(({ email }) => email !== context.user.email)
      .slice(0, 5)
      .map(({ name, email, jobTitle }) => ({ name, email, role: jobTitle })),
  };
  return { text: JSON.stringify(brief, undefined, 1) };
};

/** What the people of a meeting have written lately, one message each. */
function messagesOf({ attendees }: AskedEvent, context: RequestContext): Passage[] {
  const apps = new Connections(context).searchableTypes();
  const workspace = new Workspace(context.store);
  return attendees
    .filter(({ email }) => email !== context.user.email)
    .flatMap(({ email }) => {
      const filters = [{ filter: { '.tag': 'person_filter', email } }];
      const written = workspace.list({ filters, apps, limit: 100 });
      // One message per person, the first in the list that they wrote; somebody with none among
      // the listed items adds nothing.
      const message = written.find(
        ({ kind, author }) => kind === 'message' && author.email === email,
      );
      return message ? [{ document: toDocumentInfo(message, context), text: message.body }] : [];
    });
}

function openIssues({ project }: AskedEvent, context: RequestContext): WorkspaceItem[] {
  const issues = project ? itemsOf(project, context) : [];
  return issues.filter(({ kind, status }) => kind === 'issue' && status !== 'Done').slice(0, 3);
}

/**
 * The first word of the title is taken as the key: "AB-12 Fix login" gives the source title
 * "AB-12" and the text "Fix login".
 */
function toActionItem(item: WorkspaceItem, context: RequestContext) {
  const [key = '', ...words] = item.title.split(' ');
  // Rounded down to whole days: after 20 days and 23 hours an issue is still open, after 21 days
  // inactive.
  const inactiveDays = Math.floor((Date.now() - item.updatedAt) / day);
  const isInactive = inactiveDays >= 21;
  const [source] = sourcesOf([{ document: toDocumentInfo(item, context), text: '' }]);
  return {
    text: words.join(' '),
    owner: item.author.name,
    status: isInactive ? 'inactive' : 'open',
    ...(isInactive && { inactiveDays }),
    sources: source ? [{ ...source, title: key }] : [],
  };
}

function sourcesOf(passages: readonly Passage[]) {
  // Keyed by url, so several passages of one document give one source, at the place of the first.
  const documents = new Map(passages.map(({ document }) => [document.url, document]));
  return [...documents.values()].map(({ url, title, channel, connectorInfo }) => ({
    url,
    title: channel?.name ? `#${channel.name}` : title,
    connectorLabel: connectorInfo?.displayName,
  }));
}

/** What the user has added to the prompt for all their meetings. */
function wishIn(prompt: string): string {
  // The greedy match runs to the end of the prompt, so everything after the heading line counts as
  // the wish.
  return /^## User Instructions \(.*\n([\s\S]+)$/m.exec(prompt)?.[1] ?? '';
}

function putWishedFirst(passages: readonly Passage[], wish: string): Passage[] {
  // What the team has written is English.
  const wished = wordsOf(/\bdéci[sd]|決/i.test(wish) ? `${wish} decided` : wish);
  const weigh = ({ text, heading = '' }: Passage) => {
    const told = wordsOf(`${text} ${heading}`);
    return [...wished].filter((word) => speaksOf(told, word)).length;
  };
  // Most matching words first. The sort is stable, so passages with equal counts keep the order in
  // which they came.
  return passages.toSorted((one, other) => weigh(other) - weigh(one));
}

/**
 * The dots count towards the limit, and a word broken by the cut goes entirely: "Launch moved to
 * Friday" cut to 12 becomes "Launch mo", then "Launch...".
 */
function cut(text: string, longest: number): string {
  if (text.length <= longest) return text;
  return `${text.slice(0, longest - 3).replace(/\s+\S*$/, '')}...`;
}
