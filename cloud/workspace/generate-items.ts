/*
 * Makes up a sample workspace from the lists of projects and people, and tells by which type an
 * item is filtered. `generateItems` has `itemsOf` turn each project into documents, messages,
 * issues, files and more, then adds weekly notes while there are too few. Nothing is random:
 * authors and times follow from the position of a project and of an item within it, so another
 * order of the projects gives other dates. Nothing is kept between calls.
 */
import { sharedLinkTo } from '../files/shared-links.ts';
import { findPerson, type Person, people } from './people.ts';
import { meetingPlanOf, type Project, projects, teamOf } from './projects.ts';

/** By which results are narrowed, as clients name them; some types have no filter there. */
export function contentTypeOf({ kind, mimeType = '' }: WorkspaceItem): string {
  if (kind === 'message') return 'messages';
  // Other kinds are their own type: a "presentation" stays one whatever its `mimeType`. Files and
  // recordings are told apart by their media type below.
  if (kind !== 'file' && kind !== 'recording') return kind;
  // "video/mp4" gives "video". Without a media type the family is empty, and the item ends up as a
  // "document".
  const [family = ''] = mimeType.split('/');
  if (['image', 'video', 'audio'].includes(family)) return family;
  if (mimeType === 'application/pdf') return 'pdf';
  return mimeType === 'text/csv' ? 'spreadsheet' : 'document';
}

/** Named as clients name the types of apps. */
export type WorkApp =
  'gmail' | 'slack' | 'notion' | 'jira' | 'googleCalendar' | 'googledrive' | 'havlund';

/** A thing in one of the team's work apps. Times are milliseconds since the epoch. */
export interface WorkspaceItem {
  /**
   * Generated ones are made of a project's channel and a suffix, or of a week and an account id,
   * so they stay the same from one call to the next.
   */
  id: string;
  app: WorkApp;
  kind:
    | 'email'
    | 'message'
    | 'channel'
    | 'document'
    | 'presentation'
    | 'issue'
    | 'event'
    | 'file'
    | 'folder'
    | 'recording'
    | 'link';
  title: string;
  body: string;
  url: string;
  author: Person;
  createdAt: number;
  updatedAt: number;
  /** Empty for what belongs to none. */
  project: string;
  channel?: string;
  status?: string;
  /**
   * Given for events. Unlike the times of creation and change, it may lie ahead of now.
   */
  startsAt?: number;
  endsAt?: number;
  attendees?: readonly Person[];
  /** Where it lies in the team's folder, if it does. */
  path?: string;
  /** Users or their agents have written or changed it: no sample any more, and nothing for strangers. */
  isUserWork?: true;
  /** The number of the user who alone finds it, besides those who have it in a stack. */
  owner?: string | undefined;
  /**
   * Decides the type of files and recordings in `contentTypeOf`.
   */
  mimeType?: string;
  /** What is spoken in a recording. */
  transcript?: readonly SpokenLine[];
  /** Words in a picture. */
  ocrText?: string;
}

/** Times are seconds from the beginning. */
export interface SpokenLine {
  start: number;
  end: number;
  text: string;
}

const minute = 60_000;
const hour = 60 * minute;
const day = 24 * hour;

/**
 * The sample workspace as of a day, always the same for the same day. With `least`, older notes fill
 * it up to that number of items.
 */
export function generateItems(today: Date, least = 0): WorkspaceItem[] {
  // The index goes into dates and issue numbers, so that projects don't all look alike.
  const items = projects.flatMap((project, index) => itemsOf(project, index, today));
  // Each round adds a note by every person, so the result may exceed `least`, though by fewer
  // items than there are people. With `least` at 0 no round runs.
  for (let week = 1; items.length < least; week++) {
    for (const person of people) items.push(weeklyNote(person, week, today));
  }
  return items;
}

function itemsOf(project: Project, index: number, today: Date): WorkspaceItem[] {
  const { name, channel, key, news, decisions, risks, tasks, meeting, link } = project;
  const slug = channel;
  const team = teamOf(project).map(findPerson);
  // Starts over at the end of the team: with three people, place 4 is the second one (4 % 3 = 1).
  // The team must not be empty, which the cast would hide.
  const member = (place: number) => team[place % team.length] as Person;
  // Midnight in the time zone of the process, on which all times below depend.
  const startOfDay = new Date(today).setHours(0, 0, 0, 0);
  /** A time within working hours, more recent for smaller numbers. */
  const ago = (days: number, place: number) => {
    // The hour runs from 9 to 16, the minute from 0 to 59. For index 1 and place 2 it is 9 + 7 % 8
    // = 16 and 47 % 60 = 47, so 16:47.
    const time = startOfDay - days * day + (9 + ((index + place * 3) % 8)) * hour;
    // Never later than a minute before `today`: with 0 days, early in the morning, the working
    // hour would still be to come.
    return Math.min(time + ((index * 13 + place * 17) % 60) * minute, today.getTime() - minute);
  };
  // `item` is spread last, so a `createdAt` in it replaces the copy of `updatedAt`. The suffix in
  // `id` must be unique within the project, and the channel keeps projects apart.
  const make = (
    id: string,
    author: Person,
    updatedAt: number,
    item: Omit<WorkspaceItem, 'id' | 'author' | 'updatedAt' | 'createdAt' | 'project'> & {
      createdAt?: number;
    },
  ): WorkspaceItem => ({
    id: `${slug}-${id}`,
    author,
    updatedAt,
    createdAt: updatedAt,
    project: name,
    ...item,
  });
  const list = (lines: readonly string[]) => lines.map((line) => `- ${line}`).join('\n');

  // `getDay()` is 0 on Sundays. Shifted by 6, a Wednesday goes back 2 days and a Sunday 6, so a
  // Sunday ends its week instead of beginning one.
  const monday = startOfDay - ((new Date(startOfDay).getDay() + 6) % 7) * day;
  const { weekday, from, minutes } = meetingPlanOf(project);
  const meetingDay = new Date(monday);
  // Weekday 1 is Monday itself; 3 adds two days.
  meetingDay.setDate(meetingDay.getDate() + weekday - 1);
  // `from` is in minutes after midnight, which `setHours` carries over into hours: 570 becomes
  // 9:30. The meeting is in the current week, be it past or still to come.
  const startsAt = meetingDay.setHours(0, from);

  // Remainders of the index spread the same item over different days: a plan is 0 to 3 days old.
  // Issue numbers start at 100 and move on by 7 for each project, so place 1 of index 2 gets 115,
  // in its title and its address alike.
  return [
    make('plan', member(0), ago(index % 4, 0), {
      app: 'notion',
      kind: 'document',
      title: `${name}: plan`,
      body: `${project.goal}\n\n${team[0]?.name} leads ${name}, together with ${listOf(
        team.slice(1).map((person) => person.name),
      )}.\n\n## Decided\n${list(decisions)}\n\n## Risks\n${list(risks)}\n\n## Next\n${list(tasks)}`,
      url: `https://notes.example/${slug}/plan`,
      createdAt: ago(60 + index, 0),
    }),
    make('notes', member(1), ago(2 + (index % 5), 1), {
      app: 'notion',
      kind: 'document',
      title: `Notes: ${meeting}`,
      body: `${team.map((person) => person.name).join(', ')}\n\n${list(news)}\n\n${decisions[0]}`,
      url: `https://notes.example/${slug}/notes`,
    }),
    make('channel', member(0), ago(90 + index, 2), {
      app: 'slack',
      kind: 'channel',
      title: channel,
      body: project.goal,
      url: `https://chat.example/${slug}`,
      channel,
    }),
    ...news.map((text, place) =>
      make(`message-${place}`, member(place + 1), ago(place * 2 + (index % 2), place), {
        app: 'slack',
        kind: 'message',
        title: member(place + 1).name,
        body: text,
        url: `https://chat.example/${slug}/${place}`,
        channel,
      }),
    ),
    make('mail-update', member(0), ago(1 + (index % 3), 3), {
      app: 'gmail',
      kind: 'email',
      title: `${name}: where we are`,
      body: `Hello everyone,\n\n${news.slice(0, 2).join(' ')}\n\nWhat we still have to watch: ${risks.join(' ')}\n\n${member(0).name}`,
      url: `https://mail.example/${slug}/update`,
    }),
    make('mail-question', member(2), ago(index % 2, 4), {
      app: 'gmail',
      kind: 'email',
      title: `Question about ${name}`,
      body: `Hi ${member(0).name.split(' ')[0]},\n\nwho looks after this: ${tasks[0]?.toLowerCase()}? I could start on it tomorrow.\n\n${member(2).name}`,
      url: `https://mail.example/${slug}/question`,
    }),
    ...tasks.map((title, place) =>
      make(`issue-${place}`, member(place), ago(place + (index % 3), place + 2), {
        app: 'jira',
        kind: 'issue',
        title: `${key}-${100 + index * 7 + place} ${title}`,
        body: `${member(place).name} takes care of this: ${title.charAt(0).toLowerCase()}${title.slice(1)}.`,
        url: `https://issues.example/${key}-${100 + index * 7 + place}`,
        status: ['In progress', 'To do', 'In review', 'Done'][place % 4] as string,
      }),
    ),
    make('meeting', member(0), ago(14, 5), {
      app: 'googleCalendar',
      kind: 'event',
      title: meeting,
      body: `To decide: ${risks[0]} Then: ${tasks.slice(0, 2).join(', ').toLowerCase()}.`,
      url: `https://calendar.example/${slug}`,
      startsAt,
      endsAt: startsAt + minutes * minute,
      attendees: team,
    }),
    make('folder', member(0), ago(3, 0), {
      app: 'havlund',
      kind: 'folder',
      title: name,
      body: `Files of ${name}`,
      url: sharedLinkTo({ kind: 'folder', path: `/Projects/${name}` }),
      path: `/Projects/${name}`,
      createdAt: ago(80 + index, 0),
    }),
    make('slides', member(1), ago(5 + (index % 4), 2), {
      app: 'googledrive',
      kind: 'presentation',
      title: `${name}: kickoff`,
      body: [project.goal, ...decisions, `Next: ${tasks[0]}`].join('\n'),
      url: `https://drive.example/${slug}/slides`,
    }),
    make('recording', member(0), ago(7 + (index % 3), 5), {
      app: 'havlund',
      kind: 'recording',
      title: `${meeting}.mp4`,
      body: `Recording of "${meeting}"`,
      url: sharedLinkTo({ kind: 'file', path: `/Projects/${name}/${meeting}.mp4` }),
      path: `/Projects/${name}/${meeting}.mp4`,
      mimeType: 'video/mp4',
      transcript: spoken([`Welcome to ${meeting}.`, ...news, ...decisions, risks[0] ?? ''], 20),
    }),
    ...filesOf(project).map((file, place) =>
      make(`file-${place}`, member(place), ago(3 + place * 4, place), {
        app: 'havlund',
        kind: 'file',
        title: file.path.slice(file.path.lastIndexOf('/') + 1),
        body: file.text,
        url: sharedLinkTo({ kind: 'file', path: file.path }),
        path: file.path,
        mimeType: file.mimeType,
        ...(file.mimeType.startsWith('image/') && { ocrText: file.text }),
        ...(file.mimeType.startsWith('audio/') && { transcript: spoken(news.slice(0, 3), 4) }),
      }),
    ),
    make('link', member(1), ago(9 + index, 6), {
      app: 'slack',
      kind: 'link',
      title: link[0],
      body: `Shared in ${channel}.`,
      url: link[1],
      channel,
    }),
  ];
}

/**
 * The position of a file gives its id, author and age: the first is 3 days old, the third 11. Add
 * new ones at the end, or those behind them change. A project's own `files` have paths relative to
 * its folder and come last.
 */
function filesOf({ name, goal, news, decisions, tasks, files = [] }: Project) {
  const folder = `/Projects/${name}`;
  return [
    { path: `${folder}/Summary.pdf`, mimeType: 'application/pdf', text: `${goal}\n${news[0]}` },
    { path: `${folder}/Decisions.md`, mimeType: 'text/markdown', text: decisions.join('\n') },
    {
      path: `${folder}/Tasks.csv`,
      mimeType: 'text/csv',
      text: ['task,state', ...tasks.map((task) => `"${task}",open`)].join('\n'),
    },
    { path: `${folder}/Progress.png`, mimeType: 'image/png', text: `Progress of ${name}` },
    {
      path: `${folder}/Site photo.png`,
      mimeType: 'image/png',
      text: `The team of ${name} at the harbour`,
    },
    { path: `${folder}/Voice note.wav`, mimeType: 'audio/wav', text: 'A thought on the way' },
    ...files.map(({ path, ...file }) => ({ path: `${folder}/${path}`, ...file })),
  ];
}

/** "Ann, Ben and Eve" */
function listOf(names: readonly string[]): string {
  // Replaces only the last comma: "Ann, Ben" becomes "Ann and Ben", while a single name stays as
  // it is. The names themselves must not contain commas.
  return names.join(', ').replace(/, ([^,]+)$/, ' and $1');
}

function spoken(lines: readonly string[], seconds: number): SpokenLine[] {
  // Lines follow each other without a gap: at 20 seconds each, the third lasts from 40 to 60.
  return lines.map((text, place) => ({ start: place * seconds, end: (place + 1) * seconds, text }));
}

function weeklyNote(author: Person, week: number, today: Date): WorkspaceItem {
  // From week to week a person moves on to the next project, and the length of the name sets where
  // they begin. With 5 projects, a name of 14 characters is at index 0 in week 1 (15 % 5).
  const project = projects[(week + author.name.length) % projects.length] as Project;
  const line = project.news[week % project.news.length];
  // An hour earlier for each character of the name, so that notes of one week don't all have the
  // same time. Names of equal length still share it.
  const updatedAt = today.getTime() - week * 7 * day - author.name.length * hour;
  return {
    id: `week-${week}-${author.accountId}`,
    app: 'notion',
    kind: 'document',
    title: `${author.name}: ${week} weeks ago`,
    body: `${line} ${project.tasks[week % project.tasks.length]}.`,
    url: `https://notes.example/weekly/${author.accountId}/${week}`,
    author,
    createdAt: updatedAt,
    updatedAt,
    project: project.name,
  };
}
