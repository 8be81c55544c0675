/*
 * Checks what is kept of changes to files: the list of events, copies that fail halfway, addresses
 * that run out, and the undoing of an agent's work. The first test goes through the routes of a
 * started cloud, the others call CloudFiles on a store of their own. The undo tests share one
 * course: a person and an agent with a session id change files in turn, a revision marks where
 * undoing starts, and undoChanges gets both the session and that revision. What the folders then
 * hold is compared with what should be left.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import type { RouteClient } from '#api/route-client.ts';
import { connectAs } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';
import { Store } from '../store/store.ts';
import { Workspace } from '../workspace/workspace.ts';
import { CloudFiles } from './cloud-files.ts';
import { forgetClosedContents, openContent } from './open-contents.ts';
import { undoChanges } from './undo-changes.ts';

let cloud: Cloud;
let client: RouteClient;
beforeAll(async () => {
  cloud = await startCloud();
  client = await connectAs(cloud);
});
afterAll(() => cloud.close());

it('tells what happened in a folder, page by page, also of what has left it', async () => {
  const upload = (path: string) =>
    client.callRoute('filesUpload', { path, contents: 'x', mode: { '.tag': 'overwrite' } });
  // The same path is written twice: the first time adds the file and its folder Log, the second
  // time counts as an edit.
  await upload('/Log/One.md');
  await upload('/Log/One.md');
  await client.callRoute('filesMove', { from_path: '/Log/One.md', to_path: '/Log/Two.md' });
  await client.callRoute('filesMove', { from_path: '/Log/Two.md', to_path: '/Elsewhere/Two.md' });
  await upload('/Log/Deep/Three.md');
  // The folder goes as a whole, which gives one event for Deep and none for Three.md inside it.
  await client.callRoute('filesDelete', { path: '/Log/Deep' });
  const read = async (path: string, cursor?: string) => {
    const direction = { '.tag': 'past' } as const;
    const argument = { path, direction, version: 2 as const, ...(cursor && { cursor }) };
    return (await client.callRoute('velmorListEvents', argument)).result;
  };
  const { events = [] } = await read('/log');
  const told = events.map(({ op_type, object_metadata: about }) => [
    op_type?.['.tag'],
    about?.name ?? `${about?.from_name} → ${about?.to_name}`,
  ]);
  // Newest first, so the story reads from the bottom up. The first move stayed in the folder and
  // is a rename with both names; the second left it and is told as move_out.
  expect(told).toEqual([
    ['delete', 'Deep'],
    ['add', 'Three.md'],
    ['add', 'Deep'],
    ['move_out', 'Two.md'],
    ['rename', 'One.md → Two.md'],
    ['edit', 'One.md'],
    ['add', 'One.md'],
    ['add', 'Log'],
  ]);
  expect(events[0]?.actor).toEqual({ display_name: 'Maya Lindqvist', account_id: 4_100_001 });

  const first = await read('');
  const second = await read('', first.cursor);
  expect(first.has_more).toBe(true);
  expect(second.events?.[0]).not.toEqual(first.events?.at(-1));
  // Two events may bear the same time, so equal is allowed across the pages.
  expect(second.events?.[0]?.timestamp_us).toBeLessThanOrEqual(
    first.events?.at(-1)?.timestamp_us ?? 0,
  );
});

function createFiles() {
  const store = new Store();
  new Workspace(store).prepare(new Date());
  const files = new CloudFiles(store);
  files.prepare();
  return { store, files };
}

it('leaves nothing of a change that breaks off', () => {
  const { files } = createFiles();
  const by = { name: 'Maya' };
  for (const name of ['a', 'b']) files.write(`/from/${name}`, Buffer.from(name), by);
  const read = vi.spyOn(files, 'read');
  // The copy has two files to read: the first comes out empty and the second throws, so it breaks
  // off midway. Both replacements work once, and the copy at the end reads as usual.
  read.mockReturnValueOnce(new Uint8Array()).mockImplementationOnce(() => {
    throw new Error('Damaged');
  });
  expect(() => files.copy('/from', '/to', by)).toThrow('Damaged');
  expect(files.find('/to')).toBeUndefined();
  expect(files.copy('/from', '/to', by).name).toBe('to');
});

it('forgets addresses of contents that nobody can open any more', () => {
  const { store, files } = createFiles();
  // Only the date is faked; timers go on as usual.
  vi.useFakeTimers({ toFake: ['Date'] });
  const { rev = '' } = files.write('/a', Buffer.from('a'), { name: 'Maya' });
  openContent({ rev }, store);
  vi.advanceTimersByTime(30 * 60_000);
  const id = openContent({ rev }, store);
  vi.advanceTimersByTime(40 * 60_000);
  // By now the first opening lies 30 + 40 = 70 minutes back and the second 40. One record, with
  // the id of the second, must be left.
  forgetClosedContents(store);
  // The real clock returns before the check, so that a failing expectation doesn't leave later
  // tests with the faked date.
  vi.useRealTimers();
  expect(store.records('download').list()).toMatchObject([{ id }]);
});

it('takes back what an agent did, and leaves alone what others wrote', () => {
  const { store, files } = createFiles();
  const maya = { name: 'Maya' };
  const agent = { name: 'Maya', sessionId: 'session-1' };
  const write = (path: string, text: string, by = maya) => files.write(path, Buffer.from(text), by);
  const look = (folder: string): Record<string, unknown> =>
    Object.fromEntries(
      (files.list(folder) ?? []).map((entry) => [
        entry.name,
        entry['.tag'] === 'folder' ? look(entry.id) : Buffer.from(files.read(entry)).toString(),
      ]),
    );
  for (const name of ['changed', 'deleted', 'moved', 'both', 'replaced']) {
    write(`/Work/${name}.md`, name);
  }
  write('/Work/Old/kept.md', 'kept');
  const before = look('/Work');
  // The text is the one that the file already has, so the snapshot above still holds. The write
  // gives the id to compare later, and comes before the start so that it isn't part of what is
  // undone.
  const { id } = write('/Work/changed.md', 'changed');
  const start = store.nextRevision();

  write('/Work/changed.md', 'worse', agent);
  write('/Work/both.md', 'by the agent', agent);
  // The person has the last word here and in continued.md below, so both stay as they are. That
  // also keeps the folder New, while made.md in it goes.
  write('/Work/both.md', 'by Maya', maya);
  write('/Work/New/made.md', 'made', agent);
  write('/Work/New/continued.md', 'begun', agent);
  write('/Work/New/continued.md', 'ended', maya);
  files.move('/Work/moved.md', '/Work/Sorted/moved.md', agent);
  for (const path of ['/Work/deleted.md', '/Work/Old', '/Work/replaced.md']) {
    const entry = files.find(path);
    if (entry) files.delete(entry, agent);
  }
  // A new file takes the name of one just deleted. Undoing has to bring back the earlier text,
  // "replaced", under that name.
  write('/Work/replaced.md', 'by the agent', agent);
  // Both are taken before undoing: the state to come back to, and the revision from which the
  // undoing itself can be undone.
  const [worked, restoring] = [look('/Work'), store.nextRevision()];
  // This runs as the agent of the same session, so the second call below can take back the changes
  // made here.
  undoChanges(files, 'session-1', start, agent);
  expect(look('/Work')).toEqual({
    ...before,
    'both.md': 'by Maya',
    New: { 'continued.md': 'ended' },
  });
  // The same id shows that the file got its old text back in place and wasn't made anew.
  expect(files.find('/Work/changed.md')?.id).toBe(id);

  // The way back was a change like any other, and can be taken back itself.
  undoChanges(files, 'session-1', restoring, agent);
  expect(look('/Work')).toEqual(worked);
  store.close();
});

it('names that an agent has given on go back to those who had them', () => {
  const { store, files } = createFiles();
  const maya = { name: 'Maya' };
  const agent = { name: 'Maya', sessionId: 'session-1' };
  const write = (path: string, by = maya) => files.write(path, Buffer.from(path), by);
  const pathsIn = (folder: string): string[] =>
    (files.list(folder) ?? []).flatMap(({ id, path_display }) => [path_display, ...pathsIn(id)]);
  const paths = ['/Work/1.md', '/Work/2.md', '/Work/Old', '/Work/Old/3.md'];
  for (const path of paths.filter((it) => it.endsWith('.md'))) write(path);
  const start = store.nextRevision();
  // 1.md and 2.md swap names by way of 3.md, so neither can go straight back while the other holds
  // its name.
  files.move('/Work/2.md', '/Work/3.md', agent);
  files.move('/Work/1.md', '/Work/2.md', agent);
  files.move('/Work/3.md', '/Work/1.md', agent);
  files.move('/Work/Old', '/Work/Older', agent);
  // This makes a second folder Old beside the renamed one, and the next line puts a person's file
  // into it. In the end that file has to lie in Old together with 3.md, while new.md is gone.
  write('/Work/Old/new.md', agent);
  write('/Work/Old/Mine.md');
  undoChanges(files, 'session-1', start, agent);
  expect(pathsIn('/Work').sort()).toEqual([...paths, '/Work/Old/Mine.md'].sort());
  store.close();
});

it('an agent that went on after others gives back what they had made, in whichever order', () => {
  const { store, files } = createFiles();
  const maya = { name: 'Maya' };
  const agent = { name: 'Maya', sessionId: 'session-1' };
  const write = (path: string, text: string, by = maya) => files.write(path, Buffer.from(text), by);
  const read = (path: string) => {
    const entry = files.find(path);
    return entry && Buffer.from(files.read(entry)).toString();
  };
  // The agent was there before, so that the time before its first change is older than these files.
  write('/Work/first.md', 'by the agent', agent);
  for (const name of ['edited', 'deleted', 'moved']) write(`/Work/${name}.md`, name);
  write('/Work/first.md', 'by Maya');

  for (const name of ['first', 'edited']) write(`/Work/${name}.md`, 'by the agent', agent);
  const entry = files.find('/Work/deleted.md');
  if (entry) files.delete(entry, agent);
  files.move('/Work/moved.md', '/Work/A.md', agent);
  files.move('/Work/A.md', '/Work/Mine.md', maya);
  // The person had named the file Mine.md in between, so undoing leads back to that name and not
  // to A.md or moved.md.
  files.move('/Work/Mine.md', '/Work/Sorted/B.md', agent);
  // From revision 0 on, the whole session counts, even the agent's first version of first.md. What
  // has to return is still the person's later text.
  undoChanges(files, 'session-1', 0n, agent);
  expect(files.list('/Work')?.map(({ name }) => name)).toEqual([
    'deleted.md',
    'edited.md',
    'first.md',
    'Mine.md',
  ]);
  expect(['first', 'edited', 'deleted'].map((name) => read(`/Work/${name}.md`))).toEqual([
    'by Maya',
    'edited',
    'deleted',
  ]);
  store.close();
});

it('files come back from the folder into which an agent had tidied them, whatever became of that', () => {
  const { store, files } = createFiles();
  const maya = { name: 'Maya' };
  const agent = { name: 'Maya', sessionId: 'session-1' };
  const namesIn = (folder: string) => files.list(folder)?.map(({ name }) => name);
  const deleteEntry = (path: string) => {
    const entry = files.find(path);
    if (entry) files.delete(entry, maya);
  };
  const tidy = (name: string) =>
    files.move(`/Work/${name}.pdf`, `/Work/Documents/${name}.pdf`, agent);
  for (const name of ['kept', 'unwanted'])
    files.write(`/Work/${name}.pdf`, Buffer.from(name), maya);
  const start = store.nextRevision();
  tidy('kept');
  tidy('unwanted');
  // Marks the time after the first tidying. The second undoing starts here and so also covers the
  // first one.
  const tidied = store.nextRevision();
  files.write('/Work/Documents/kept.pdf', Buffer.from('by Maya'), maya);
  deleteEntry('/Work/Documents/unwanted.pdf');
  // kept.pdf goes along with its folder, whereas unwanted.pdf was deleted by itself before. The
  // first has to come back with the person's text, the second stays deleted.
  deleteEntry('/Work/Documents');
  undoChanges(files, 'session-1', start, agent);
  expect(namesIn('/Work')).toEqual(['kept.pdf']);
  const kept = files.find('/Work/kept.pdf');
  expect(kept && Buffer.from(files.read(kept)).toString()).toBe('by Maya');

  tidy('kept');
  for (const [from, to] of [
    ['/Work/Documents', '/Work/Papers'],
    ['/Work', '/Work 2026'],
    ['/Work 2026', '/Work'],
  ] as const) {
    // The agent's folder now bears a name that a person gave it, and Work has been renamed and
    // named back. Undoing must still find the file, and leave no Papers behind.
    files.move(from, to, maya);
  }
  // What was there at that time doesn't go because others had deleted it in between.
  undoChanges(files, 'session-1', tidied, agent);
  expect(namesIn('/Work')).toEqual(['kept.pdf']);
  store.close();
});
