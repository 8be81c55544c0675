/*
 * Checks what happens when a user and the agent work on the same folder at once. The tests run
 * against one cloud as one user, and each makes folders with random names, so they don't see each
 * other's files. To get between two steps of a turn, they set the pace to hold the agent after a
 * certain kind of message, act as the user, and set the pace again to let it go on. Every test
 * therefore has to release a hold before it waits for the turn to end.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouteClient } from '#api/route-client.ts';
import { connectAs } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';
import { TestSession } from './testing/test-session.ts';

let cloud: Cloud;
let maya: RouteClient;
beforeAll(async () => {
  cloud = await startCloud();
  await cloud.control.setCoworkPace(0);
  maya = await connectAs(cloud);
});
afterAll(() => cloud.close());

const write = (path: string, contents: string) =>
  maya.callRoute('filesUpload', { path, contents, mode: { '.tag': 'overwrite' } });

/** Lets the agent work until it is about to change a file, does something else, and answers how it ended. */
async function workWhile(session: TestSession, prompt: string, act: () => Promise<unknown>) {
  // Counts over the whole session, so earlier turns are in it, and only the difference to `before`
  // tells of this turn.
  const countPieces = async () =>
    (await session.notifications('item/fileChange/outputDelta')).length;
  const before = await countPieces();
  // Has to come before the prompt, or the agent could be past the first piece by the time it is
  // held.
  await cloud.control.setCoworkPace(0, 'item/fileChange/outputDelta');
  await session.prompt(prompt);
  // The held agent sends one piece and then stops, so `act` runs while the new contents are being
  // told and aren't stored yet.
  await expect.poll(countPieces).toBe(before + 1);
  await act();
  // Without a method nothing is held any more, and the waiting agent wakes.
  await cloud.control.setCoworkPace(0);
  return session.untilIdle();
}

// The second column holds prompts that are worked off beforehand. With one, the report exists
// already, and the turn changes it instead of making it.
it.each([
  ['writes a file', []],
  ['changes a file', ['Write a report about the harbor buoy']],
])(
  '%s: what somebody writes there meanwhile stays, and the user hears of it',
  async (_, earlier) => {
    const folder = `/Meanwhile ${crypto.randomUUID()}`;
    const session = await TestSession.create(maya, folder);
    for (const prompt of earlier) await session.work(prompt);
    const prompt = earlier.length > 0 ? 'Make it shorter' : 'Write a report about the harbor buoy';
    const name = 'Report about the harbor buoy.md';
    const path = `${folder}/${name}`;
    const turn = await workWhile(session, prompt, () => write(path, 'Written by hand'));
    expect(turn).toMatchObject({
      status: 'failed',
      error: { message: expect.stringContaining(name) },
    });
    expect(await session.read(path)).toBe('Written by hand');
  },
);

it('makes no folder anew that was renamed meanwhile', async () => {
  const folder = `/Renamed ${crypto.randomUUID()}`;
  const session = await TestSession.create(maya, folder);
  const turn = await workWhile(session, 'Write a report about the harbor buoy', () =>
    maya.callRoute('filesMove', { from_path: folder, to_path: `${folder} now` }),
  );
  // The closing quotation mark right after the old name makes sure that the message doesn't mean
  // the new one, which goes on with “ now”.
  expect(turn).toMatchObject({
    status: 'failed',
    error: { message: expect.stringContaining(`${folder.slice(1)}”`) },
  });
  // Listing fails only if the agent hasn't made the old folder again in order to write its report.
  await expect(session.list(folder)).rejects.toThrow();

  // The next turn finds it, and what was done before can still be taken back.
  const file = `${folder} now/a.md`;
  // Written before the turn whose end becomes the time of the restore, so `a.md` belongs to the
  // state that is brought back.
  await write(file, 'a');
  const control = {
    '.tag': 'restore',
    timestamp_us: (await session.work('Hello'))?.completedAtUs ?? 0,
  } as const;
  await session.work('Delete a.md');
  await maya.callRoute('filesMove', { from_path: `${folder} now`, to_path: `${folder} later` });
  // The end is twice the present time in microseconds, far in the future, so no change is cut off
  // by it.
  const { result } = await maya.callRoute('codingAgentListSessionFolderChanges', {
    session_id: session.id,
    start_timestamp_us: control.timestamp_us,
    end_timestamp_us: Date.now() * 2000,
  });
  // The file was deleted under “ now”, but changes are told with the present place of the folder.
  expect(result.changes).toMatchObject([{ path: `${folder} later/a.md` }]);
  await maya.callRoute('codingAgentControl', { session_id: session.id, control });
  // Polls because the route's answer doesn't tell that the restore is done.
  await expect.poll(() => session.list(`${folder} later`)).toEqual(['a.md']);
  await expect(session.list(`${folder} now`)).rejects.toThrow();

  await maya.callRoute('filesDelete', { path: `${folder} later` });
  await session.work('What is in this folder?');
  expect((await session.items()).at(-1)?.text).toContain('no longer where it was');
});

it.each([
  ['Tidy up this folder', ['Pictures', 'b.md']],
  ['Delete a.md', ['b.md', 'c.png']],
])('%s: claims nothing of what had gone when the agent came there', async (prompt, left) => {
  const folder = `/Gone ${crypto.randomUUID()}`;
  const session = await TestSession.create(maya, folder);
  for (const name of ['a.md', 'c.png']) await write(`${folder}/${name}`, name);
  // By the first piece of reasoning the steps are planned with the old names, but no file has been
  // touched. That is the moment to rename one.
  await cloud.control.setCoworkPace(0, 'item/reasoning/textDelta');
  await session.prompt(prompt);
  await expect
    .poll(async () => (await session.notifications('item/reasoning/textDelta')).length)
    .toBe(1);
  await maya.callRoute('filesMove', { from_path: `${folder}/a.md`, to_path: `${folder}/b.md` });
  await cloud.control.setCoworkPace(0);
  expect(await session.untilIdle()).toMatchObject({ status: 'completed' });
  // In both cases `b.md` stays: the agent looks for `a.md` and doesn't take the renamed file for
  // it.
  expect(await session.list(folder)).toEqual(left);
  expect((await session.items()).at(-1)?.text).toContain('no longer there:\n\n- a.md');
});

it('leaves texts alone that it couldn’t write as they were', async () => {
  const folder = `/Old ${crypto.randomUUID()}`;
  const session = await TestSession.create(maya, folder);
  // In Latin-1 the “é” is a single byte that isn't valid UTF-8 here. Reading the text as UTF-8 and
  // writing it back would lose the letter.
  const contents = Buffer.from('Café, then a taxi', 'latin1');
  const { result } = await maya.callRoute('filesUpload', {
    path: `${folder}/a.txt`,
    contents,
    mode: { '.tag': 'overwrite' },
  });
  await session.work('Replace taxi with bus in a.txt');
  const { result: present } = await maya.callRoute('filesGetMetadata', { path: result.id ?? '' });
  // The same revision means that nothing was written, not even the same contents again.
  expect(present.rev).toBe(result.rev);
  expect((await session.items()).at(-1)?.text).toContain('changed nothing');
});

it('changes no file outside of its folder, also when the user looks at one', async () => {
  const session = await TestSession.create(maya, `/Inside ${crypto.randomUUID()}`);
  const path = `/Outside ${crypto.randomUUID()}.md`;
  await write(path, 'Notes');
  // Clients put such a header above a prompt for the file that is open, and `readPrompt` takes it
  // off again.
  await session.work(`[Context]\nFile: ${path}\n[End]\n\nDelete this file`);
  expect(await session.read(path)).toBe('Notes');
});

it('does to the file before the user’s eyes what they have agreed to, and nothing that they haven’t', async () => {
  const folder = `/Seen ${crypto.randomUUID()}`;
  const session = await TestSession.create(maya, folder);
  const text = 'The taxi to the airport was 42.50.';
  await write(`${folder}/a.md`, text);
  await write(`${folder}/b.md`, 'The hotel was 240.00.');
  const about = (text: string) => `[Context]\nFile: ${folder}/a.md\n[End]\n\n${text}`;
  await session.work(about('Make a list of all receipts'));
  expect(await session.read(`${folder}/a.md`)).toBe(text);
  await session.work(about('What is in this file?'));
  expect((await session.items()).at(-1)?.text).toContain('42.50');

  await session.work(about('Delete this file'), 'plan');
  // Begins like a consent but names something that the plan doesn't say, so it must not execute
  // the plan.
  await session.work('Start with the other one');
  expect(await session.list(folder)).toContain('a.md');

  await session.work(about('Delete this file'), 'plan');
  // The plan holds the id of the file and not its path. It follows the file to `c.md`, and the new
  // file at the old path stays.
  await maya.callRoute('filesMove', { from_path: `${folder}/a.md`, to_path: `${folder}/c.md` });
  await write(`${folder}/a.md`, 'new');
  await session.work('Execute the plan.');
  const left = await session.list(folder);
  expect(left).toContain('a.md');
  expect(left).not.toContain('c.md');
  // There is no plan any more.
  await session.work('Execute the plan.');
  expect(await session.list(folder)).toEqual(left);
});

it('deletes no newer file than the user has agreed to', async () => {
  const folder = `/Agreed ${crypto.randomUUID()}`;
  const session = await TestSession.create(maya, folder);
  for (const name of ['a.md', 'b.md']) await write(`${folder}/${name}`, name);
  await session.work('Delete a.md', 'plan');
  // Gives the file a revision that isn't among those noted with the plan, so the deletion fails.
  await write(`${folder}/a.md`, 'Written since');
  expect(await session.work('Execute the plan.')).toMatchObject({
    status: 'failed',
    error: { message: expect.stringContaining('a.md') },
  });
  expect(await session.read(`${folder}/a.md`)).toBe('Written since');
  // The counterpart: a file that is unchanged since its plan does get deleted, also after a turn
  // that failed.
  await session.work('Delete b.md', 'plan');
  await session.work('Execute the plan.');
  expect(await session.list(folder)).toEqual(['a.md']);
});
