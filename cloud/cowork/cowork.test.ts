/*
 * Drives a cloud that is started once and shared, through the same routes and stream that clients
 * use, and judges the agents by their journal, their items and the files left in the folder. Tests
 * that write files do so in folders of their own, many with a random UUID, because a leftover file
 * would spoil the exact listings they compare. After `prompt` the turn is still in progress, so
 * those tests wait or poll; after `work` they look at the outcome at once. The pace is shared too,
 * so a test that changes it has to set it back.
 */
import { createClient } from '@connectrpc/connect';
import { createGrpcWebTransport } from '@connectrpc/connect-node';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouteClient } from '#api/route-client.ts';
import { CodingAgent } from '#schemas/coding-agent.ts';
import { connectAs, signIn } from '../sign-in.ts';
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

it('writes a file, and tells of it step by step to those who ask and those who listen', async () => {
  const session = await TestSession.create(maya, '/Journey');
  const { accessToken } = await signIn(cloud);
  const transport = createGrpcWebTransport({
    baseUrl: `${cloud.origin}/web-grpc/2`,
    httpVersion: '1.1',
  });
  const streamed: (string | undefined)[] = [];
  // Starts without being awaited, so that the stream is followed while the turn runs. It doesn't
  // matter whether the stream or the prompt gets there first, as the stream begins with what the
  // journal already holds. The promise is awaited further down, once the turn is over.
  const listening = (async () => {
    const headers = { authorization: `Bearer ${accessToken}` };
    const stream = createClient(CodingAgent, transport).getSessionEventsStream(
      { sessionId: session.id },
      { headers },
    );
    for await (const { event } of stream) {
      streamed.push(event?.revision);
      // Leaving the loop closes the stream, which would otherwise go on waiting for news. This
      // also makes the end of the turn the last revision in the list.
      if (event?.event?.messageType === 'turn/completed') return;
    }
  })();
  const turn = await session.prompt('Write a report about the harbor buoy');
  expect(turn.status).toBe('inProgress');
  await session.untilIdle();
  await listening;
  const events = await session.events();
  // Equal lists mean that the stream has left nothing out, repeated nothing and kept the order of
  // the journal.
  expect(streamed).toEqual(events.map(({ revision }) => revision));

  const items = await session.items();
  // The order matters below: place 4 is the file change and place 5 the closing message.
  expect(items.map(({ type }) => type)).toEqual([
    'userMessage',
    'reasoning',
    'commandExecution',
    'mcpToolCall',
    'fileChange',
    'agentMessage',
  ]);
  const path = '/Journey/Report about the harbor buoy.md';
  expect(items[4]).toMatchObject({
    status: 'completed',
    changes: [{ path, kind: { type: 'add' } }],
  });
  expect(await session.read(path)).toContain('25 months');
  // The message arrives in pieces, and the pieces put together must be the text of the finished
  // item, with nothing lost between them.
  const grown = await session.notifications('item/agentMessage/delta');
  expect(grown.map(({ delta }) => delta).join('')).toBe(items[5]?.text);
});

it('goes on with what it has just written', async () => {
  const session = await TestSession.create(maya, '/Going on');
  await session.work('Write a report about the harbor buoy');
  const path = '/Going on/Report about the harbor buoy.md';
  // A missing file counts as length 0 here, and no text is shorter than that, so the test can't
  // pass without a first report.
  const { length } = (await session.read(path)) ?? '';
  // Names no file, so the agent has to know from the turn before which one is meant. The listing
  // below then shows that it has rewritten that file and not put a shorter copy beside it.
  await session.work('Make it shorter');
  expect(await session.list('/Going on')).toEqual(['Report about the harbor buoy.md']);
  expect((await session.read(path))?.length).toBeLessThan(length);
});

it('plans first when it is told to, ticks the steps off, and lets the user take all of it back', async () => {
  const session = await TestSession.create(maya, '/Plans');
  const write = (path: string, contents: string) =>
    maya.callRoute('filesUpload', { path, contents, mode: { '.tag': 'overwrite' } });
  for (const name of ['a.md', 'b.md', 'c.png']) await write(`/Plans/${name}`, name);
  // In plan mode the turn ends with a plan as its last item, and the three files are still where
  // they were.
  const planned = await session.work('Tidy up this folder', 'plan');
  expect((await session.items()).at(-1)).toMatchObject({ type: 'plan' });
  expect(await session.list('/Plans')).toEqual(['a.md', 'b.md', 'c.png']);

  // The go-ahead is in French although the plan was asked for in English. It carries out the plan
  // made before: a.md and b.md go to Documents, c.png goes to Pictures.
  const done = await session.work('Exécutez le plan.');
  expect(await session.list('/Plans')).toEqual(['Documents', 'Pictures']);
  // Each notification carries the whole plan, so the last one shows how it ended, with both steps
  // ticked off.
  const plans = await session.notifications('turn/plan/updated');
  expect(plans.at(-1)?.plan).toEqual([
    { step: 'Look at what is in the folder', status: 'completed' },
    { step: 'Move 3 files into folders', status: 'completed' },
  ]);
  // By now the folder holds only the two new folders. With no loose file to move, the plan shrinks
  // to its first step.
  await session.work('Tidy up this folder', 'plan');
  expect((await session.items()).at(-1)).toMatchObject({
    text: '1. Look at what is in the folder',
  });

  // Asks for the time from zero to the end of the tidying turn. A move is told as one change with
  // both paths, not as a deletion and an addition.
  const { result: page } = await maya.callRoute('codingAgentListSessionFolderChanges', {
    session_id: session.id,
    start_timestamp_us: 0,
    end_timestamp_us: done?.completedAtUs ?? 0,
  });
  expect(page.changes).toContainEqual({
    path: '/Plans/Pictures/c.png',
    previous_path: '/Plans/c.png',
    is_dir: false,
    reason: { '.tag': 'revision_reason_move' },
  });
  // Added by the user after the agent has finished, to see that taking back the agent's work
  // leaves it alone.
  await write('/Plans/Documents/mine.md', 'mine');
  // The end of the planning turn lies before the first move, so going back to it undoes the
  // tidying as a whole.
  const timestamp_us = planned?.completedAtUs ?? 0;
  const restore = async () => {
    const control = { '.tag': 'restore', timestamp_us } as const;
    await maya.callRoute('codingAgentControl', { session_id: session.id, control });
  };
  const status = async () => {
    const argument = { session_id: session.id };
    const { result } = await maya.callRoute('codingAgentGetRestoreStatus', argument);
    return result.status;
  };
  await restore();
  // Polled, because the restore may still be running when the control route has answered.
  await expect.poll(status).toEqual({ '.tag': 'restoration_completed' });
  // Pictures is gone because nothing is left in it, while Documents stays for the sake of mine.md.
  // The three files are back in their old places.
  expect(await session.list('/Plans')).toEqual(['Documents', 'a.md', 'b.md', 'c.png']);
  expect(await session.list('/Plans/Documents')).toEqual(['mine.md']);

  // With the folder gone there is nothing to restore into. The control route still accepts the
  // request, and the failure shows in the status.
  await maya.callRoute('filesDelete', { path: '/Plans' });
  await restore();
  await expect.poll(status).toEqual({ '.tag': 'restoration_failed' });
});

// Pairs a prompt with the files that must be left. A full stop after data.md is not part of its
// name, and “Old notes.md” must not be taken for notes.md. A prompt with an exception or a
// condition that the agent can't follow changes nothing, rather than being followed by half:
// “Delete notes.md but not a.md” leaves all four files. “Leave a.md where it is” can be followed,
// so the other three go to Documents.
it.each([
  ['Delete data.md', ['Old notes.md', 'a.md', 'notes.md']],
  ['Delete Old notes.md', ['a.md', 'data.md', 'notes.md']],
  ['Delete the file data.md in this folder', ['Old notes.md', 'a.md', 'notes.md']],
  ['Delete the receipts', ['Old notes.md', 'a.md', 'data.md', 'notes.md']],
  ['Delete notes.md but not a.md', ['Old notes.md', 'a.md', 'data.md', 'notes.md']],
  ['Please delete data.md.\nThank you', ['Old notes.md', 'a.md', 'notes.md']],
  ['Delete notes.md.bak', ['Old notes.md', 'a.md', 'data.md', 'notes.md']],
  ['Delete notes.md if it is empty', ['Old notes.md', 'a.md', 'data.md', 'notes.md']],
  ['Sort the files by month', ['Old notes.md', 'a.md', 'data.md', 'notes.md']],
  ['Tidy up, but leave the newest ones', ['Old notes.md', 'a.md', 'data.md', 'notes.md']],
  ['Tidy up, but leave a.md where it is', ['Documents', 'a.md']],
  ['Remove the last line from notes.md', ['Old notes.md', 'a.md', 'data.md', 'notes.md']],
])('%s: all other files stay, with what is in them', async (prompt, left) => {
  const folder = `/Careful ${crypto.randomUUID()}`;
  const session = await TestSession.create(maya, folder);
  for (const name of ['a.md', 'data.md', 'notes.md', 'Old notes.md']) {
    const mode = { '.tag': 'overwrite' } as const;
    await maya.callRoute('filesUpload', {
      path: `${folder}/${name}`,
      contents: `In ${name}`,
      mode,
    });
  }
  await session.work(prompt);
  // Sorting goes by character code, which puts capitals first. That is why “Old notes.md” and
  // “Documents” lead the expected lists.
  expect((await session.list(folder)).sort()).toEqual(left);
  // In each of the cases a.md stays in place, so its text can be checked whatever the prompt was.
  expect(await session.read(`${folder}/a.md`)).toBe('In a.md');
});

// Pairs a prompt with the files left and a phrase from the answer. Renaming a.md to b.md meets an
// existing b.md, so the file becomes “b (1).md”, and the answer must give that name and not the
// one asked for. Renaming a.md to A.md is no such clash, as the file only meets itself. The
// listing isn't sorted by the test, so the expected order is the one the folder gives.
it.each([
  ['Rename a.md to b.md', ['b (1).md', 'b.md', 'Sums.csv'], '**b (1).md**'],
  ['Rename a.md to A.md', ['A.md', 'b.md', 'Sums.csv'], '**A.md**'],
  ['Undo that', ['a.md', 'b.md', 'Sums.csv'], 'Version history'],
  ['Copy a.md to c.md', ['a.md', 'b.md', 'Sums.csv'], 'changed nothing'],
  ['Go ahead, but keep the rest', ['a.md', 'b.md', 'Sums.csv'], 'changed nothing'],
  ['Add a total to Sums.csv', ['a.md', 'b.md', 'Sums.csv'], 'changed nothing'],
  [
    'Summarize the files in this folder',
    ['a.md', 'b.md', 'Summary.md', 'Sums.csv'],
    '2 of the 3 files',
  ],
])('%s: says what has become of it', async (prompt, left, answer) => {
  const folder = `/Truth ${crypto.randomUUID()}`;
  const session = await TestSession.create(maya, folder);
  // Sums.csv is left empty on purpose: it is the one file with nothing to summarize, which makes
  // the answer speak of 2 of the 3 files.
  const texts = { 'a.md': 'Taxi: 20', 'b.md': 'Hotel: 130', 'Sums.csv': '' };
  for (const [name, contents] of Object.entries(texts)) {
    const mode = { '.tag': 'overwrite' } as const;
    await maya.callRoute('filesUpload', { path: `${folder}/${name}`, contents, mode });
  }
  // A plan is only for what can be done.
  await session.work(prompt, answer === 'changed nothing' ? 'plan' : 'default');
  expect(await session.list(folder)).toEqual(left);
  expect((await session.items()).at(-1)?.text).toContain(answer);
});

// The prompts of a case build on each other. In French, a.md and b.md go first; the double wish
// must leave c.md as it is, or the next prompt would find no c.md to rename to Reçus.md; the
// summary then adds Résumé.md. In Japanese the second prompt says not to delete c.md, which the
// third one then renames.
it.each([
  [
    'elise.gagnon@brightwater.example',
    [
      'Supprimez a.md et b.md',
      // Two wishes at once are not the name of a file.
      'Renommez c.md en Notes.md et supprimez b.md',
      'Renommez c.md en Reçus.md',
      'Résumez les fichiers de ce dossier',
    ],
    ['Reçus.md', 'Résumé.md'],
  ],
  [
    'haruka.ishida@brightwater.example',
    [
      'a.md と b.md を削除してください',
      'c.mdを削除しないで',
      'c.md の名前を 領収書.md に変更してください',
      'このフォルダーのファイルを要約してください',
    ],
    ['要約.md', '領収書.md'],
  ],
])('does to files what %s asks in their own language', async (email, prompts, left) => {
  const client = await connectAs(cloud, email);
  const folder = `/Languages ${crypto.randomUUID()}`;
  const session = await TestSession.create(client, folder);
  for (const name of ['a.md', 'b.md', 'c.md']) {
    const mode = { '.tag': 'overwrite' } as const;
    await client.callRoute('filesUpload', { path: `${folder}/${name}`, contents: name, mode });
  }
  // One after the other, since each prompt needs the files as the one before has left them.
  for (const prompt of prompts) await session.work(prompt);
  expect((await session.list(folder)).sort()).toEqual(left);
});

// Gives the first wish, the change to it and the files left after the go-ahead. “Delete b.md, too”
// adds to the plan, so only c.md remains, while “No! Keep a.md, delete b.md” turns it round. Where
// the change is a condition, or keeps a file that the plan doesn't touch, nothing is changed at
// all: after “Rename a.md to d.md” and “Keep b.md”, a.md keeps its name.
it.each([
  ['Delete a.md', 'Keep a.md', ['a.md', 'b.md', 'c.md']],
  ['Delete a.md and b.md', 'Don’t delete b.md', ['b.md', 'c.md']],
  ['Delete a.md', 'No! Keep a.md, delete b.md', ['a.md', 'c.md']],
  ['Delete a.md', 'Delete b.md, too', ['c.md']],
  ['Delete a.md', 'Only when it is empty', ['a.md', 'b.md', 'c.md']],
  ['Rename a.md to d.md', 'Keep b.md', ['a.md', 'b.md', 'c.md']],
])(
  '%s, then “%s”: goes by what the user wants changed in the plan',
  async (prompt, change, left) => {
    const folder = `/Changed ${crypto.randomUUID()}`;
    const session = await TestSession.create(maya, folder);
    for (const name of ['a.md', 'b.md', 'c.md']) {
      const mode = { '.tag': 'overwrite' } as const;
      await maya.callRoute('filesUpload', { path: `${folder}/${name}`, contents: name, mode });
    }
    await session.work(prompt, 'plan');
    // Still in plan mode, so the change yields a new plan and touches no file. The prompt after it
    // is the first that may.
    await session.work(`I’d like to modify the plan: ${change}`, 'plan');
    await session.work('Execute the plan.');
    expect(await session.list(folder)).toEqual(left);
  },
);

// The four prompts ask to delete both files, to keep b.md after all, to go ahead, and finally to
// do nothing.
it.each([
  [
    'elise.gagnon@brightwater.example',
    [
      'Supprime a.md et b.md',
      'J’aimerais modifier le plan : garde b.md',
      'Oui, s’il te plaît',
      'Non, ne fais rien',
    ],
  ],
  [
    'haruka.ishida@brightwater.example',
    [
      'a.mdとb.mdを削除して',
      '計画を次のように変更してください：b.mdは残して',
      'はい、お願いします',
      'やめてください',
    ],
  ],
])('does what %s has changed in the plan and agreed to', async (email, prompts) => {
  const client = await connectAs(cloud, email);
  const folder = `/Agreed ${crypto.randomUUID()}`;
  const session = await TestSession.create(client, folder);
  for (const name of ['a.md', 'b.md']) {
    const mode = { '.tag': 'overwrite' } as const;
    await client.callRoute('filesUpload', { path: `${folder}/${name}`, contents: name, mode });
  }
  // Places 0 and 1 make and change the plan, 2 and 3 are sent in default mode. The yes at place 2
  // deletes a.md; the refusal at place 3 must not bring on a further change, so b.md is still
  // there at the end.
  for (const [place, prompt] of prompts.entries()) {
    await session.work(prompt, place < 2 ? 'plan' : 'default');
  }
  expect(await session.list(folder)).toEqual(['b.md']);
});

// The wish to be asked stands in the same prompt as the order to delete, after it in French and
// before it in Japanese.
it.each([
  ['elise.gagnon@brightwater.example', 'Supprime a.md. Demande-moi avant de supprimer.'],
  ['haruka.ishida@brightwater.example', 'ファイルを変更する前に確認してください。a.mdを削除して'],
])('asks %s before it deletes, as they wish', async (email, prompt) => {
  const client = await connectAs(cloud, email);
  const folder = `/Asked ${crypto.randomUUID()}`;
  const session = await TestSession.create(client, folder);
  const mode = { '.tag': 'overwrite' } as const;
  await client.callRoute('filesUpload', { path: `${folder}/a.md`, contents: 'A', mode });
  await session.prompt(prompt);
  expect((await session.question()).method).toBe('item/fileChange/requestApproval');
  // The question is still open here, so the file has to be there.
  expect(await session.list(folder)).toEqual(['a.md']);
});

it('names files as they are called, whatever that would be in Markdown', async () => {
  const folder = `/Marks ${crypto.randomUUID()}`;
  const session = await TestSession.create(maya, folder);
  // The name looks like a Markdown link with emphasis in it. Printed as it is, it would show up as
  // something other than the name of the file.
  const path = `${folder}/[Your *refund*](https:evil.example) a_b.md`;
  const mode = { '.tag': 'overwrite' } as const;
  await maya.callRoute('filesUpload', { path, contents: 'x', mode });
  await session.work('What is in this folder?');
  // String.raw keeps the backslashes that the answer must contain. Brackets and asterisks are
  // escaped; the parentheses can stay bare, as they make no link without the brackets, and so can
  // the underscore inside a word.
  const name = String.raw`- \[Your \*refund\*\](https:evil.example) a_b.md`;
  expect((await session.items()).at(-1)?.text).toContain(name);
});

it('tidies up around a file that is called like one of its folders', async () => {
  const folder = `/Names ${crypto.randomUUID()}`;
  const session = await TestSession.create(maya, folder);
  // A file without an extension takes the name of the folder that a.jpeg would be sorted into. The
  // agent has to make “Pictures (1)” instead of failing or replacing the file.
  for (const name of ['Pictures', 'a.jpeg']) {
    const mode = { '.tag': 'overwrite' } as const;
    await maya.callRoute('filesUpload', { path: `${folder}/${name}`, contents: name, mode });
  }
  expect(await session.work('Tidy up')).toMatchObject({ status: 'completed' });
  expect(await session.read(`${folder}/Pictures (1)/a.jpeg`)).toBe('a.jpeg');
});

it('gives back at once all that people had made before the task', async () => {
  const folder = `/Receipts ${crypto.randomUUID()}`;
  const write = (name: string) =>
    maya.callRoute('filesUpload', {
      path: `${folder}/${name}`,
      contents: `In ${name}`,
      mode: { '.tag': 'overwrite' },
    });
  const session = await TestSession.create(maya, folder);
  const names = ['a.md', 'b.md', 'c.png'];
  for (const name of names) await write(name);
  // Three turns that delete, rewrite and move. A single restore has to take back all three, not
  // just the latest.
  await session.work('Delete a.md');
  await session.work('Make b.md shorter');
  await session.work('Tidy up this folder');
  expect(await session.list(folder)).toEqual(['Documents', 'Pictures']);
  // What clients call the start of the task: a time before its first change.
  const control = { '.tag': 'restore', timestamp_us: 1_000_000 } as const;
  // The uploads are later than this time as well, yet they stay: what is undone is the work of the
  // agent, not that of the user.
  await maya.callRoute('codingAgentControl', { session_id: session.id, control });
  await expect.poll(() => session.list(folder)).toEqual(names);
  expect(await session.read(`${folder}/a.md`)).toBe('In a.md');
});

it('waits for what it has asked, and goes by the first answer', async () => {
  const session = await TestSession.create(maya, '/Questions');
  await session.prompt('Ask me three questions');
  const { id, params } = await session.question();
  expect(params.questions).toHaveLength(3);
  // An answer to a question that nobody has asked must not let the turn go on.
  await session.answer('another id', {});
  await session.answer(id, { answers: { reader: { answers: ['Customers'] } } });
  // Comes too late: the question was settled by the answer before, so “Customers” has to stand in
  // the closing message.
  await session.answer(id, { answers: { reader: { answers: ['My team'] } } });
  await session.untilIdle();
  expect((await session.items()).at(-1)?.text).toContain('Who is going to read it? Customers');
});

// Each kind of question has its own form of consent. An empty set of permissions still counts as
// an answer that lets the turn complete, while decline and cancel end it as interrupted, not as
// failed.
it.each([
  ['Ask before running commands. Tidy up.', { decision: 'accept' }, 'completed'],
  ['Ask before running commands. Tidy up.', { decision: 'decline' }, 'interrupted'],
  ['Ask before changing files. Write a report.', { decision: 'acceptForSession' }, 'completed'],
  ['Ask before changing files. Write a report.', { decision: 'cancel' }, 'interrupted'],
  ['Ask me for access', { permissions: {}, scope: 'session' }, 'completed'],
  ['Ask me for access', { decision: 'decline' }, 'interrupted'],
])('%s: %o', async (prompt, result, status) => {
  // What is called folder here is the id of the session. A TestSession made from the id alone
  // works like the one that created it.
  const { id: folder } = await TestSession.create(maya, `/Consent ${crypto.randomUUID()}`);
  const session = new TestSession(maya, folder);
  await session.prompt(prompt);
  await session.answer((await session.question()).id, result);
  expect(await session.untilIdle()).toMatchObject({ status });
});

it('asks before it deletes a file that it may change for the whole session', async () => {
  const session = await TestSession.create(maya, '/Allowed');
  const path = '/Allowed/a.md';
  const mode = { '.tag': 'overwrite' } as const;
  await maya.callRoute('filesUpload', { path, contents: 'For all guests, with love.', mode });
  await session.prompt('Ask before changing files. Replace guests with friends in a.md');
  const { id } = await session.question();
  // Consent for the session covers further changes to the file, but not its deletion, which the
  // second prompt puts to the test.
  await session.answer(id, { decision: 'acceptForSession' });
  await session.untilIdle();
  expect(await session.read(path)).toContain('friends');
  await session.prompt('Ask before changing files. Delete a.md');
  // The first question may still be the latest one for a moment, so this waits until one with
  // another id has come.
  await expect.poll(async () => (await session.question()).id).not.toBe(id);
  expect(await session.list('/Allowed')).toEqual(['a.md']);
});

it.each([
  ['Ask before changing files. Delete a.md', ['b.md']],
  ['Please ask before changing files, and rename a.md to c.md.', ['b.md', 'c.md']],
  ['Tidy up. Ask before running commands.', ['Documents']],
])('%s: nothing changes before the user has allowed it', async (prompt, after) => {
  const folder = `/Asks ${crypto.randomUUID()}`;
  const session = await TestSession.create(maya, folder);
  for (const name of ['a.md', 'b.md']) {
    const mode = { '.tag': 'overwrite' } as const;
    await maya.callRoute('filesUpload', { path: `${folder}/${name}`, contents: name, mode });
  }
  // Counts the finished turns. The loop below runs until there is one, because a task may ask more
  // than once before it is done.
  const turns = async () => (await session.notifications('turn/completed')).length;
  await session.prompt(prompt);
  let answered: unknown;
  while ((await turns()) === 0) {
    const question = (await session.messages()).findLast(({ kind }) => kind === 'request');
    // Goes round again when nothing has been asked yet, or when the latest question is the one
    // already answered.
    if (question?.kind !== 'request' || question.id === answered) continue;
    // Checked before the first answer alone, as files may rightly change once the user has agreed.
    if (answered === undefined) expect(await session.list(folder)).toEqual(['a.md', 'b.md']);
    answered = question.id;
    await session.answer(answered, { decision: 'accept' });
  }
  // Without this, an agent that never asks could pass, since the loop would simply end with the
  // turn.
  expect(answered).toBeDefined();
  expect(await session.list(folder)).toEqual(after);
});

it.each([
  ['Fail on purpose', 'turn/completed'],
  ['Use up your quota', 'over_quota'],
  ['Shut yourself down', 'shutdown'],
])('%s: the turn ends, and the next one begins', async (prompt, end) => {
  // The slash in “turn/completed” would make a folder within a folder, so it becomes a space.
  const session = await TestSession.create(maya, `/Ends ${end.replace('/', ' ')}`);
  await session.prompt(prompt);
  const lastEvent = async () => {
    const { event } = (await session.events()).at(-1) ?? {};
    // Two of the three endings are events of the session and not messages of the protocol. Their
    // message type is missing or empty, which is why || is used and the tag stands in.
    return event?.message_type || event?.event_type?.['.tag'];
  };
  await expect.poll(lastEvent).toBe(end);
  // Sent once the end has been seen, as a prompt during a turn is refused.
  await session.prompt('Hello');
  await expect.poll(async () => (await session.items()).at(-1)?.text).toContain('Hello Maya');
});

it('shows items of every kind, and as many as somebody wants', async () => {
  const session = await TestSession.create(maya, '/Items');
  await session.work('Show every kind of item');
  expect(new Set((await session.items()).map(({ type }) => type)).size).toBe(14);
  await session.work('Show 2000 items');
  // 2000 from this turn and one from the turn before, which showed every kind.
  expect((await session.items()).filter(({ type }) => type === 'webSearch')).toHaveLength(2001);
});

it('finds no documents when the user doesn’t let it, and says so', async () => {
  const session = await TestSession.create(maya, '/Denied');
  const provider = { '.tag': 'api_provider_havlund' };
  const search = {
    api_path: '/2/nzq/search',
    approval_status: { '.tag': 'not_approved' },
  } as const;
  await maya.callRoute('codingAgentUpdateRestrictedApis', {
    session_id: session.id,
    providers: [{ provider, restricted_apis: [search] }],
  });
  // The same prompt that writes a report in the first test. Here the search is not approved, so
  // the denial is in the journal and the folder stays empty.
  await session.work('Write a report about the harbor buoy');
  const types = (await session.events()).map(({ event }) => event?.event_type?.['.tag']);
  expect(types).toContain('restricted_api_denied');
  expect(await session.list('/Denied')).toEqual([]);
  const { result } = await maya.callRoute('codingAgentGetRestrictedApis', {
    session_id: session.id,
  });
  // Looks for the one entry within the list, as there may be other providers and other restricted
  // APIs beside it.
  expect(result.providers?.find((known) => known.provider['.tag'] === provider['.tag'])).toEqual({
    provider,
    restricted_apis: expect.arrayContaining([search]),
  });
});

it('does what is planned for it, after what it is doing', async () => {
  const session = await TestSession.create(maya, '/Planned');
  // The expression means Mondays at nine. The test doesn't wait for that but makes the schedule
  // due itself.
  await maya.callRoute('agentSchedulerCreateSchedule', {
    schedule_collection: 'cowork',
    schedule: { cron_expression: '0 9 * * 1' },
    trigger: { payload: { session_id: session.id, user_message: 'Tidy up' } },
    paused: false,
  });
  // The open question keeps the agent at work, so the schedule comes due in the middle of a turn.
  // “Tidy up” may begin only after the answer has let that turn end.
  await session.prompt('Ask me three questions');
  const { id } = await session.question();
  await cloud.control.makeSchedulesDue('maya.lindqvist@brightwater.example');
  await session.answer(id, { answers: {} });
  const prompts = async () => {
    const items = await session.items();
    // Keeps the texts of user messages and drops other items, for which the empty list adds
    // nothing.
    return items.flatMap((item) => (item.type === 'userMessage' ? item.content[0]?.text : []));
  };
  await expect.poll(prompts).toEqual(['Ask me three questions', 'Tidy up']);
  await session.untilIdle();

  // A schedule goes along with its session.
  await maya.callRoute('codingAgentDeleteSession', { session_id: session.id });
  const argument = { schedule_collection: 'cowork' };
  const { result } = await maya.callRoute('agentSchedulerListSchedulesForUser', argument);
  expect(result.schedules).toEqual([]);
});

it('stops when the user says so, with what it has said so far', async () => {
  const session = await TestSession.create(maya, '/Stopped');
  // The test relies on the agent halting at its first piece of text: one piece has been said and
  // the turn is still open, which leaves time to interrupt it.
  await cloud.control.setCoworkPace(0, 'item/agentMessage/delta');
  const { id: turnId } = await session.prompt('What does the harbor buoy measure?');
  const said = async () => (await session.notifications('item/agentMessage/delta')).length;
  await expect.poll(said).toBe(1);
  // Refused while the turn is open. The interrupt that follows still has to reach the first turn,
  // as its id shows.
  await expect(session.prompt('And now?')).rejects.toThrow('at work');
  await session.request('turn/interrupt', { threadId: '', turnId });
  expect(await session.untilIdle()).toMatchObject({ id: turnId, status: 'interrupted' });
  const [delta] = await session.notifications('item/agentMessage/delta');
  // The closing message holds the one piece that was said, neither dropped nor completed.
  expect((await session.items()).at(-1)?.text).toBe(delta?.delta);
  await cloud.control.setCoworkPace(0);
});

// These sessions are there without any test having created them. The names given to them below
// rest on the order in which the route lists them.
it('belongs to one user, who finds there what was done lately', async () => {
  const oliver = await connectAs(cloud, 'oliver.ashworth@brightwater.example');
  const { result } = await oliver.callRoute('codingAgentListSessions', {});
  const sessions = (result.sessions ?? []).map(
    ({ session_id = '' }) => new TestSession(oliver, session_id),
  );
  const [asking, planning, finished] = sessions;
  expect(await asking?.question()).toMatchObject({
    method: 'item/commandExecution/requestApproval',
  });
  await planning?.untilIdle();
  expect((await planning?.items())?.at(-1)?.type).toBe('plan');
  expect(await finished?.untilIdle()).toMatchObject({ status: 'completed' });
  // Knowing the id is not enough: another user who asks for the events of this session gets an
  // error.
  await expect(new TestSession(maya, finished?.id ?? '').events()).rejects.toMatchObject({
    status: 409,
  });
});
