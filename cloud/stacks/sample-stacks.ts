/*
 * Fills an empty store with stacks for projects, for the sample files and for each settled user.
 * The three creators gather links from the workspace or the files and pass them to create, which
 * builds a backdated record and adds its items. The record itself isn't stored there: the caller
 * first sets members, link or publication and then puts it. What varies between stacks follows
 * from a project's position in the list, so the order of projects matters.
 */
import { generateNKeysBetween } from 'fractional-indexing';
import type { StackData } from '#api/records/stack.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import { samplesPath } from '../files/sample-folder.ts';
import { sharedLinkTo } from '../files/shared-links.ts';
import { type CloudUser, fullNameOf, projectOwners, settledUsers } from '../sample-team.ts';
import type { Store } from '../store/store.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { findPerson } from '../workspace/people.ts';
import { type Project, projects, projectsWith, teamOf } from '../workspace/projects.ts';
import { Workspace } from '../workspace/workspace.ts';
import type { CoverName } from './draw-cover.ts';
import { personOf } from './stack-desk.ts';
import { StackItems } from './stack-items.ts';
import {
  defaultSectionId,
  newStackRecord,
  type StackMember,
  type StackRecord,
  StackRecords,
  type StackUserRecord,
} from './stack-record.ts';

/**
 * In milliseconds, like the times in the records.
 */
const day = 24 * 60 * 60_000;

/**
 * Picked by the project's position in the list.
 */
const emojis = ['🌊', '📟', '🧭', '💶', '📱', '🔐', '🏢', '🤝', '🧮'];

/** The covers of stacks, by the project's name. The others have a colour. */
const covers: Readonly<Record<string, CoverName>> = {
  'Harbor Buoy 2': 'waves',
  'Northern Utilities rollout': 'map',
  'River partners programme': 'ripples',
};

/** What a cloud holds from the start: stacks of projects, shared in different ways, and own ones. */
export function createSampleStacks(store: Store): void {
  // One stack is enough to skip everything, so a later start neither doubles the samples nor
  // touches what users have made of them.
  if (store.records('stack').count() > 0) return;
  const workspace = new Workspace(store);
  // The check above would take a half-filled store for a finished one, so all the stacks are
  // written in one transaction.
  store.transaction(() => {
    for (const [index, project] of projects.entries()) {
      createProjectStack(store, workspace, project, index);
    }
    for (const user of settledUsers) createOwnStacks(store, workspace, user);
    createStackOfSamples(store);
  });
}

/** Everyone has them: the team writes, the others look. */
function createProjectStack(
  store: Store,
  workspace: Workspace,
  project: Project,
  index: number,
): void {
  const { name, goal, channel, link } = project;
  // Owners take turns: with three of them, the fourth project would go to the first again.
  const owner = projectOwners[index % projectOwners.length] as CloudUser;
  // Links come in the order of this id list, whatever the order of the kinds asked for. Ids that
  // the workspace doesn't have for a project are left out.
  const of = (kinds: readonly WorkspaceItem['kind'][]) =>
    ['plan', 'notes', 'slides', 'folder', 'recording', 'issue-0', 'issue-1', 'channel']
      .flatMap((id) => workspace.find(`${channel}-${id}`) ?? [])
      .filter(({ kind }) => kinds.includes(kind))
      .map(({ title, url, id }) => ({ title, url, id }));
  const stack = create(
    store,
    owner.accountId,
    {
      name,
      description: goal,
      emoji: emojis[index],
      color_index: index % 16,
      ...coverOf(covers[name]),
    },
    [
      { title: '', links: of(['document', 'presentation', 'channel']) },
      { title: 'Work', links: of(['issue', 'folder', 'recording']) },
      { title: 'Reading', links: [{ title: link[0], url: link[1] }] },
    ],
    index * 0.4 * day,
  );
  // Read after create has moved the date back, so the members count as added when the stack was
  // made.
  const addedMs = stack.createdMs;
  // The owner is known from the record's own field and must not appear among the members a second
  // time.
  const writers = teamOf(project)
    .map(findPerson)
    .filter(({ email }) => email !== owner.email);
  stack.members = [
    ...writers.map(({ email }): StackMember => {
      return { subject: { kind: 'person', email }, permission: 'write', addedMs };
    }),
    { subject: { kind: 'group', id: 'group-everyone' }, permission: 'read', addedMs },
  ];
  // Positions 0, 3, 6 and so on are open to the team by link, the others just to invited people.
  // The first two stacks are also published.
  stack.link = { access: index % 3 === 0 ? 'team' : 'invited', permission: 'read' };
  if (index < 2) stack.published = { atMs: stack.modifiedMs, accountId: owner.accountId };
  if (index === 1) stack.sharingType = 'reference_container';
  new StackRecords(store).put(stack);
}

/** A section for each folder of samples. */
function createStackOfSamples(store: Store): void {
  const files = new CloudFiles(store);
  // Without a samples folder, or with an empty one, this stack isn't made at all.
  const folders = files.list(samplesPath) ?? [];
  if (folders.length === 0) return;
  // An entry that can't be listed still gets its section, but without links.
  const sections = folders.map(({ name, path_display }) => ({
    title: name,
    links: (files.list(path_display) ?? []).map((file) => ({
      title: file.name,
      url: sharedLinkTo({ kind: 'file', path: file.path_display }),
    })),
  }));
  const meetings = new Workspace(store).files().filter(({ kind }) => kind === 'recording');
  sections.push({ title: 'Meetings', links: meetings.map(({ title, url }) => ({ title, url })) });
  const owner = projectOwners[0] as CloudUser;
  const data = { name: 'Files of every kind', emoji: '🗂️', color_index: 5 };
  // The untitled section in front becomes the default one. It is empty here, since each link
  // belongs under a heading.
  const stack = create(
    store,
    owner.accountId,
    data,
    [{ title: '', links: [] }, ...sections],
    30 * day,
  );
  stack.members = [
    {
      subject: { kind: 'group', id: 'group-everyone' },
      permission: 'read',
      addedMs: stack.createdMs,
    },
  ];
  new StackRecords(store).put(stack);
}

function createOwnStacks(store: Store, workspace: Workspace, user: CloudUser): void {
  const mine = projectsWith(fullNameOf(user));
  // Someone without projects gets links from the first two, so their stacks aren't empty. The
  // place chooses the issue, and make uses the same number as the stack's age in days.
  const linksOf = (place: number) =>
    (mine.length > 0 ? mine : projects.slice(0, 2)).flatMap(({ channel }) =>
      ['plan', 'slides', `issue-${place}`]
        .flatMap((id) => workspace.find(`${channel}-${id}`) ?? [])
        .map(({ title, url, id }) => ({ title, url, id })),
    );
  const records = new StackRecords(store);
  // Pins and visits are kept for each account, apart from the stack that others may see too.
  const own = store.records<StackUserRecord>('stack-user', user.accountId);
  const make = (data: StackData, place: number) => {
    const sections = [{ title: '', links: linksOf(place) }];
    return create(store, user.accountId, data, sections, place * day);
  };

  const favourites = make({ name: 'This week', emoji: '📌', color_index: 3 }, 0);
  // Pinned from the day the stack was made and last visited six hours ago.
  own.put(favourites.id, {
    isPinned: true,
    pinnedSortKey: 'a0',
    pinnedMs: favourites.createdMs,
    visitedMs: Date.now() - day / 4,
  });
  const others = [
    make(
      {
        name: 'Reading list',
        description: 'For quiet afternoons',
        emoji: '📖',
        ...coverOf('hills'),
      },
      1,
    ),
    make({ name: 'Old plans', archive_data: { is_archived: true } }, 3),
    make(
      {
        name: `Follow up on ${(mine[0] ?? projects[0])?.name}`,
        description: 'Documents that you opened in the last days, and what belongs to them.',
        emoji: '✨',
        lifecycle: { '.tag': 'suggested' },
        creation_type: { '.tag': 'auto_stack_topic' },
      },
      2,
    ),
  ];
  for (const stack of [favourites, ...others]) records.put(stack);
}

function coverOf(name: CoverName | undefined): Pick<StackData, 'banner'> {
  return name ? { banner: { active_since_ms: Date.now(), url: `/stack-covers/${name}` } } : {};
}

interface SampleSection {
  /** Empty for the one that every stack has. */
  title: string;
  /**
   * The id, where there is one, is stored as the item's id_3p.
   */
  links: readonly { title: string; url: string; id?: string }[];
}

/**
 * Builds a stack with its sections and items. The items go into the store here, the record
 * doesn't: callers have to put what they get back.
 */
function create(
  store: Store,
  owner: string,
  data: StackData,
  content: readonly SampleSection[],
  age: number,
): StackRecord {
  // Three sections get the keys "a0", "a1" and "a2".
  const keys = generateNKeysBetween(null, null, content.length);
  // An empty title stands for the default section, so content may hold just one of them. The
  // others are numbered by place, as in "section-1".
  const sections = content.map(({ title }, place) => ({
    id: title ? `section-${place}` : defaultSectionId,
    title,
    sort_key: keys[place],
  }));
  const stack = newStackRecord(owner, { ...data, section_data: { sections } });
  // A stack is made 20 days before its last change. With an age of 0.8 days it was created 20.8
  // days ago and modified 0.8 days ago.
  stack.createdMs -= age + 20 * day;
  stack.modifiedMs -= age;
  // Microseconds, taken from the modification time after that has been moved back.
  stack.hlc = stack.modifiedMs * 1000;
  const items = new StackItems(store, stack);
  for (const [place, { links }] of content.entries()) {
    const itemKeys = generateNKeysBetween(null, null, links.length);
    // An item's key has the section's in front: the second link of the third section gets "a2-a1".
    for (const [index, { title, url, id }] of links.entries()) {
      const section = sections[place];
      items.add(
        {
          url,
          metadata_title: title,
          id_3p: id,
          parent_section_id: section?.id,
          sort_key: `${section?.sort_key}-${itemKeys[index]}`,
        },
        personOf(owner),
      );
    }
  }
  return stack;
}
