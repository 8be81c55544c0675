/*
 * Checks `undoChanges` on a store that all tests share, first with three told stories and then
 * with random acts from 60 seeds. Each round calls `begin` for a project folder of its own, lets
 * the agent and others change it, undoes, and compares what `look` reads or what the files hold.
 * The path of the project is also the agent's session id.
 */
import { afterAll, expect, it } from 'vitest';
import { Store } from '../store/store.ts';
import { Workspace } from '../workspace/workspace.ts';
import { CloudFiles } from './cloud-files.ts';
import type { Author } from './file-history.ts';
import { undoChanges } from './undo-changes.ts';

const store = new Store();
new Workspace(store).prepare(new Date());
const files = new CloudFiles(store);
files.prepare();
afterAll(() => store.close());

const maya: Author = { name: 'Maya' };
/**
 * The last has the agent's name but another session: it is the session that tells whose a change
 * is.
 */
const others: Author[] = [maya, { name: 'Simon' }, { name: 'Maya', sessionId: 'another' }];

const write = (path: string, text: string, by = maya) => files.write(path, Buffer.from(text), by);

function deleteEntry(path: string, by: Author) {
  const entry = files.find(path);
  if (entry) files.delete(entry, by);
}

/** The texts of all files, and nothing for folders, by their paths. */
function look(folder: string): Record<string, string> {
  return Object.fromEntries(
    (files.list(folder) ?? []).flatMap((entry) =>
      entry['.tag'] === 'folder'
        ? [[entry.path_lower, ''], ...Object.entries(look(entry.id))]
        : [[entry.path_lower, Buffer.from(files.read(entry)).toString()]],
    ),
  );
}

let folders = 0;

/** A project with some files, and an agent that works there from now on. */
function begin() {
  // In lower case, because `look` answers lower-case paths and the tests compare them with paths
  // built from this.
  const root = `/project ${++folders}`;
  for (const path of ['plan.md', 'old/plan.md', 'old/deep/plan.md', 'papers/offer.md']) {
    write(`${root}/${path}`, path);
  }
  const agent: Author = { name: 'Maya', sessionId: root };
  const undo = (after: bigint) => store.transaction(() => undoChanges(files, root, after, agent));
  // The revision is taken after the four files are written, so they belong to the state to which
  // `undo(start)` leads.
  return { root, agent, undo, start: store.nextRevision() };
}

it('a folder that an agent has put into another comes back with its files when others delete that', () => {
  const { root, agent, undo, start } = begin();
  const before = look(root);
  files.move(`${root}/old`, `${root}/papers/old`, agent);
  deleteEntry(`${root}/papers`, maya);
  // Maya deleted this folder and its offer after they were there, so both stay gone while `old`
  // comes back.
  const { [`${root}/papers`]: _, [`${root}/papers/offer.md`]: __, ...rest } = before;
  // The second round shows that undoing again changes nothing.
  for (const time of ['first', 'second']) {
    undo(start);
    expect(look(root), time).toEqual(rest);
  }
});

it('files go back to their folder, whatever that is called now, and whoever renames a new file keeps it', () => {
  const { root, agent, undo, start } = begin();
  files.move(`${root}/old/plan.md`, `${root}/sorted/plan.md`, agent);
  write(`${root}/report.md`, 'report', agent);
  files.move(`${root}/old`, `${root}/archive`, maya);
  files.move(`${root}/report.md`, `${root}/for the client.md`, maya);
  undo(start);
  expect(look(root)).toEqual({
    [`${root}/archive`]: '',
    [`${root}/archive/deep`]: '',
    [`${root}/archive/deep/plan.md`]: 'old/deep/plan.md',
    [`${root}/archive/plan.md`]: 'old/plan.md',
    [`${root}/for the client.md`]: 'report',
    [`${root}/papers`]: '',
    [`${root}/papers/offer.md`]: 'papers/offer.md',
    [`${root}/plan.md`]: 'plan.md',
  });
});

it('what a later agent did to the same files is no reason to keep the work of an earlier one, once it is taken back', () => {
  const { root, agent, undo, start } = begin();
  const before = look(root);
  files.move(`${root}/plan.md`, `${root}/sorted/plan.md`, agent);
  write(`${root}/papers/offer.md`, 'by the first', agent);
  const later = { name: 'Maya', sessionId: `${root} later` };
  files.move(`${root}/sorted/plan.md`, `${root}/latest/plan.md`, later);
  write(`${root}/papers/offer.md`, 'by the second', later);
  // Without this, the second text would count as written by somebody else, and the offer would
  // keep it.
  undoChanges(files, later.sessionId, start, later);
  undo(start);
  expect(look(root)).toEqual(before);
});

/** The same numbers for the same seed. */
function randomNumbers(seed: number) {
  let state = seed;
  return (end: number) => {
    // The product stays far below 2 ** 53, so it is exact. A seed of 0 would give nothing but
    // zeros.
    state = (state * 48_271) % 2_147_483_647;
    return state % end;
  };
}

/** Does anything to anything. */
function actAtRandom(root: string, by: Author, text: string, random: (end: number) => number) {
  const paths = Object.keys(look(root));
  const pick = (from: readonly string[]) => from[random(from.length)] ?? '';
  const path = pick(paths);
  // Names keep their ending in every act, so it tells files from folders.
  const isFile = path.endsWith('.md');
  const folder = pick([root, ...paths.filter((it) => !it.endsWith('.md'))]);
  const name = pick(['plan', 'offer', 'old', 'new/old']) + (isFile ? '.md' : '');
  const place = `${folder}/${name}`;
  // Folders draw from 0 to 2 and are never written to. A 0 deletes only for the agent; for others
  // it means a move, like 1 and 2. Nothing happens if something would move into itself.
  const act = random(isFile ? 5 : 3);
  if (act === 0 && by.sessionId === root) deleteEntry(path, by);
  else if (act > 2) write(act === 3 ? path : files.freePath(place), text, by);
  else if (!`${place}/`.startsWith(`${path}/`)) files.move(path, files.freePath(place), by);
}

it('the way back to any time leaves a folder in which only the agent was as it was then', () => {
  for (let seed = 1; seed <= 60; seed++) {
    const { root, agent, undo, start } = begin();
    const random = randomNumbers(seed);
    const times = [{ revision: start, state: look(root) }];
    for (let step = 0; step < 9; step++) {
      actAtRandom(root, agent, `${step}`, random);
      // Steps 2, 5 and 8 add a state, which makes four with the start.
      if (step % 3 === 2) times.push({ revision: store.nextRevision(), state: look(root) });
    }
    // Going from 0 to 3 means that an undo has to be taken back as well.
    for (const time of [0, 3, 1, 0, 2]) {
      undo(times[time]?.revision ?? start);
      expect(look(root), `seed ${seed}, time ${time}`).toEqual(times[time]?.state);
    }
  }
});

it('no way back loses what was there before or what others have written', () => {
  for (let seed = 1; seed <= 60; seed++) {
    const { root, agent, undo, start } = begin();
    const random = randomNumbers(seed);
    /** What each file is to hold, by its id. */
    const texts = new Map(
      Object.entries(look(root)).flatMap(([path, text]) => {
        // Folders have an empty text in `look` and are left out.
        const file = text && files.find(path);
        return file ? [[file.id, text] as const] : [];
      }),
    );
    for (let step = 0; step < 12; step++) {
      // About half of the acts are the agent's.
      const by = random(2) ? agent : (others[random(3)] ?? maya);
      actAtRandom(root, by, `${step} by ${by === agent ? 'the agent' : 'others'}`, random);
      for (const [path, text] of Object.entries(look(root))) {
        // The text names its step, so a match is what others wrote just now. From here on the file
        // has to keep that, while texts of the agent are never noted.
        if (text === `${step} by others`) texts.set(files.find(path)?.id ?? '', text);
      }
    }
    const end = store.nextRevision();
    for (const time of [start, start, end, start]) {
      undo(time);
      // At the end the agent's own texts may stand again, so there is nothing to compare.
      if (time === end) continue;
      // Files are looked up by id, as they may have other paths by now. One that is gone gives
      // undefined and fails the test.
      const kept = [...texts.keys()].map((id) => {
        const entry = files.find(id);
        return [id, entry && Buffer.from(files.read(entry)).toString()];
      });
      expect(kept, `seed ${seed}`).toEqual([...texts]);
    }
  }
});
