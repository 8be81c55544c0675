/*
 * Builds the cards of a daily brief from the user's projects and then bends them to the user's
 * wishes. The material is read once and handed to one writer for each sort of card; a writer with
 * nothing to tell gives undefined or an empty list. Priorities carry the order, since the cards
 * are not sorted here, and a wish to begin with something only lowers a number. The current time
 * is passed down, so that ages and weeks within one brief agree.
 */
import type { RequestContext } from '../../request-context.ts';
import type { WorkspaceItem } from '../../workspace/generate-items.ts';
import { previewAddress } from '../../workspace/item-addresses.ts';
import { type BriefMaterial, type ProjectItems, readMaterial, tellAge } from './brief-material.ts';
import { applyWishes } from './brief-wishes.ts';

/** A card of the brief in the form that clients read. */
export interface BriefCard {
  id: string;
  type: string;
  /** Lower ones come first. */
  priority: number;
  /**
   * Each type of card brings fields of its own. Wishes look through them by name, so a list under
   * a new name is treated as part of the card's text until it is added there.
   */
  [field: string]: unknown;
}

const day = 24 * 60 * 60_000;

/** What needs the user on a day, as they have wished for it. */
export function writeCards(
  context: RequestContext,
  wishes: readonly string[],
  now = Date.now(),
): BriefCard[] {
  const material = readMaterial(context);
  // Without projects there would be nothing to fill the cards with, so even those that are only
  // good to know are left out.
  if (material.projects.length === 0) return [];
  const news = writeNews(material, context, now);
  // Counts whole days since the epoch, so it changes at midnight UTC. With six news cards, day
  // 20000 shows places 2 and 3 and the next day 3 and 4: each card stays for two days in a row.
  const today = Math.floor(now / day);
  const cards = [
    ...questions(material, context.user.givenName, now),
    tasks(material),
    insight(material),
    ...teammates(material),
    trends(material, now),
    // Of what is only good to know, two a day.
    ...[today, today + 1].map((number) => news[number % news.length]),
  ];
  // Has to come before the wishes, which read the fields of each card and can't take an undefined
  // one.
  const filled = cards.filter((card) => card !== undefined);
  return applyWishes(filled, wishes);
}

const links = (items: readonly WorkspaceItem[]) =>
  items.map(({ id, title, url, app }) => ({ id, title, url, app }));

/** Two cards of a kind when there is more than one question. Clients make one of them. */
function questions({ projects }: BriefMaterial, givenName: string, now: number): BriefCard[] {
  // Takes at most one question from each project, the first that fits; projects without one drop
  // out.
  const asked = projects.flatMap(({ project, items }) => {
    const question = items.find((item) => isQuestionTo(givenName, item));
    return question ? [{ project, question }] : [];
  });
  const toItem = ({ project, question }: (typeof asked)[number]) => ({
    id: question.id,
    title: question.title,
    reason: `${question.author.name} asks who looks after this: ${project.tasks[0]?.toLowerCase()}`,
    url: question.url,
    app: question.app,
    signal: 'Waiting for you',
    timeAgo: tellAge(question.updatedAt, now),
  });
  // Four questions at most: the first gets the urgent card to itself, and up to three share the
  // second.
  const [first, ...others] = asked.slice(0, 4);
  if (!first) return [];
  return [
    {
      id: 'attention-urgent',
      type: 'action-required',
      priority: 1,
      items: [toItem(first)],
      reasoning: {
        reasoning: `**${first.question.author.name}** can't go on without an answer [1]`,
        confidence: 0.92,
        priorityLabel: 'high',
        signals: ['blocking', 'authority_stakeholder'],
      },
    },
    ...(others.length > 0
      ? [{ id: 'attention-more', type: 'action-required', priority: 1, items: others.map(toItem) }]
      : []),
  ];
}

/** Everybody finds the mails of the sample company. Only their first line says whom they are for. */
const isQuestionTo = (givenName: string, { kind, body }: WorkspaceItem) =>
  kind === 'email' && body.startsWith(`Hi ${givenName},`) && body.includes('?');

function tasks({ projects, userName }: BriefMaterial): BriefCard | undefined {
  // An issue without a status counts as open. The user's own come first; the sort is stable, so
  // within both groups the order of the projects stays. Cutting to seven comes after it, or own
  // tasks from later projects could be lost.
  const open = projects
    .flatMap(({ items }) => items)
    .filter(({ kind, status }) => kind === 'issue' && status !== 'Done')
    .sort((one, other) => Number(isBy(other, userName)) - Number(isBy(one, userName)))
    .slice(0, 7);
  // No card at all is better than an empty one here: writeCards drops the undefined.
  if (open.length === 0) return undefined;
  return {
    id: 'work-to-review',
    type: 'suggested-tasks',
    priority: 2,
    tasks: open.map(({ id, title, url, app, status }) => ({ id, title, url, app, status })),
    reasoning: {
      reasoning: 'These are open in your projects.',
      confidence: 74,
      priorityLabel: 'medium',
      signals: ['role_priority', 'sprint_active'],
    },
  };
}

const isBy = ({ author }: WorkspaceItem, name: string) => author.name === name;

function insight({ projects }: BriefMaterial): BriefCard | undefined {
  // Only the first project is told of, so the order of the material decides which one it is.
  const [found] = projects;
  if (!found) return undefined;
  const { project, items } = found;
  return {
    id: `insight-${project.channel}`,
    type: 'cross-app-context',
    priority: 3,
    title: `${project.name}: what belongs together`,
    summary: `${project.news[0]} One thing to keep in mind: ${project.risks[0]}`,
    relatedItems: links(oneOfEachApp(items)),
    reasoning: {
      reasoning: 'It is told in several of your apps, and nowhere as a whole.',
      confidence: 0.6,
      priorityLabel: 'low',
      signals: ['deadline_this_week'],
    },
  };
}

function oneOfEachApp(items: readonly WorkspaceItem[]): WorkspaceItem[] {
  const told = items.filter(({ kind }) => kind !== 'event' && kind !== 'channel');
  // A Map keeps the place of the first entry for a key but the value of the last. Items from apps
  // A, B, A therefore give the second A item, then the B item.
  return [...new Map(told.map((item) => [item.app, item])).values()];
}

/** What colleagues have written, one card for each of them. */
function teammates({ projects, userName }: BriefMaterial): BriefCard[] {
  const documents = projects.flatMap(({ project, items }) =>
    items
      .filter(({ kind }) => ['document', 'presentation', 'file'].includes(kind))
      .map((item) => ({ project, item })),
  );
  // Groups come in the order in which each author's first document turns up, and that order
  // becomes the priority below.
  const byPerson = Map.groupBy(documents, ({ item }) => item.author.email);
  return [...byPerson.values()]
    .flatMap((written, place) => {
      const [{ project, item } = {}] = written;
      // The user's own documents give no card, but their group still takes a place in the count,
      // so priorities may have a gap.
      if (!project || !item || isBy(item, userName)) return [];
      const { name, email } = item.author;
      return {
        id: `teammate-${email}`,
        type: 'teammate-docs',
        priority: 4 + place / 100,
        teammateName: name,
        people: [{ name, email }],
        summary: `Working on ${project.name}, last on “${item.title}”.`,
        documents: links(written.slice(0, 4).map((one) => one.item)),
      };
    })
    .slice(0, 3);
}

function trends({ projects }: BriefMaterial, now: number): BriefCard {
  // An item counts once, by its last update. The start of a span is excluded and its end included,
  // so one updated exactly seven days ago falls into the earlier week and none is counted twice.
  const count = ({ items }: ProjectItems, from: number, to: number) =>
    items.filter(({ updatedAt }) => updatedAt > now - from * day && updatedAt <= now - to * day)
      .length;
  return {
    id: 'trends',
    type: 'weekly-trends',
    priority: 5,
    title: 'Where most is going on',
    trends: projects.slice(0, 3).map((found) => {
      const value = count(found, 7, 0);
      const before = count(found, 14, 7);
      // Equal counts give 'down' here, but the field is left out below in that case. Five after
      // three reads "+2" and up, two after five "-3" and down, three after three "+0" without a
      // direction.
      const direction = value > before ? 'up' : 'down';
      return {
        label: found.project.name,
        value: String(value),
        change: `${value >= before ? '+' : ''}${value - before}`,
        ...(value !== before && { direction }),
      };
    }),
  };
}

/** One card of each kind that is only good to know. */
function writeNews({ projects }: BriefMaterial, context: RequestContext, now: number): BriefCard[] {
  // Joined in the order of the projects, so each search below prefers the first project that has a
  // fitting item.
  const items = projects.flatMap((found) => found.items);
  const picture = items.find(({ mimeType }) => mimeType?.startsWith('image/'));
  const recording = items.find(({ kind }) => kind === 'recording');
  const article = items.find(({ kind }) => kind === 'link');
  const slides = items.find(({ kind }) => kind === 'presentation');
  const [first] = projects;
  // Stays undefined without a picture, and spreading that below adds no field.
  const imageUrl = picture && previewAddress(picture, context);
  // All six entries are returned even when an item wasn't found. The length must not vary from day
  // to day, since writeCards picks by the day number modulo it.
  return [
    {
      id: 'activity',
      type: 'app-activity',
      priority: 6,
      title: (picture ?? slides)?.title,
      summary: `New in ${(picture ?? slides)?.project}.`,
      source: (picture ?? slides)?.app,
      updatedBy: (picture ?? slides)?.author.name,
      updatedTimeAgo: tellAge((picture ?? slides)?.updatedAt ?? now, now),
      ...(imageUrl && { imageUrl }),
    },
    {
      id: 'news',
      type: 'news-article',
      priority: 7,
      title: article?.title ?? 'Worth reading',
      highlightText: `Shared by ${article?.author.name}.`,
      items: article ? links([article]) : [],
    },
    {
      id: 'recording',
      type: 'multimedia-preview',
      priority: 7,
      title: 'You may have missed this meeting',
      summary: recording?.body,
      items: recording ? links([recording]) : [],
    },
    {
      id: 'routine',
      type: 'recurring-task',
      priority: 8,
      title: 'It is time for your weekly update',
      description: `You have written one about ${first?.project.name} each week.`,
    },
    {
      id: 'company',
      type: 'company-update',
      priority: 8,
      title: 'From the company',
      body: first?.project.decisions[0],
      attribution: 'Brightwater',
      updatedAt: tellAge(now - day, now),
    },
    {
      id: 'ticker',
      type: 'stock-ticker',
      priority: 8,
      title: 'Devices that measure right now',
      metrics: [
        { label: 'Rivers', value: 212, change: '+3', direction: 'up' },
        { label: 'Harbours', value: 87 },
      ],
    },
  ];
}
