/*
 * Measures how fast the file index is built and asked on a generated tree, with plocate or find
 * run on the same tree as the reference. The module plays two parts: the main thread makes the
 * tree, searches through the reader and takes the times, while a worker started from the same
 * module fills the index at the path both share. The tree has to be complete before the worker
 * starts. The worker has to live on after its first message, because the files written later reach
 * the index only through it.
 */
import { spawnSync } from 'node:child_process';
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { isMainThread, parentPort, Worker, workerData } from 'node:worker_threads';
import { FileIndexReader } from '#services/native/linux/file-index/file-index-reader.ts';
import { FileIndexWriter } from '#services/native/linux/file-index/file-index-writer.ts';
import { FileIndexer } from '#services/native/linux/file-index/file-indexer.ts';
import { yieldToOthers } from '#services/native/linux/file-index/yield-to-others.ts';
import { temporaryFolder } from '#test/desktop.ts';
import type { Measurement } from './figure.ts';

const fileCount = 50_000;
const words =
  'budget report plan meeting notes draft final invoice photo summary review team client project roadmap design sprint launch'.split(
    ' ',
  );
const endings = ['txt', 'pdf', 'jpg', 'docx', 'md'];
/**
 * No generated name holds a word of the last query, so an empty answer is timed too; plocate then
 * ends with status 1, which run accepts.
 */
const queries = ['budget', 'design plan', 'invoice 4711', 'roadmap', 'nothing like it'];

/**
 * The index of files over a large tree, beside the quickest search by name that Linux has: `plocate`,
 * or `find` where that isn't installed.
 */
const measureFileSearch: Measurement = async () => {
  await using folder = await temporaryFolder();
  const tree = join(folder.path, 'tree');
  await makeTree(tree);
  const others = findReference(tree, join(folder.path, 'reference.db'));

  const path = join(folder.path, 'index.db');
  const index = new FileIndexReader(path);
  const find = (query: string) =>
    index.search({ query, folders: [tree], contentSearch: false, contentTypes: [] });
  const indexer = new Worker(new URL(import.meta.url), { workerData: { path, tree } });
  const start = performance.now();
  // Set by the message handler, and at the same time the signal that ends the loop below.
  let firstIndex: number | undefined;
  indexer.once('message', () => {
    firstIndex = performance.now() - start;
  });
  const meanwhile: number[] = [];
  while (firstIndex === undefined) {
    meanwhile.push(timeOf(() => find('budget')));
    // The search is synchronous, so this pause is what lets the message handler run. Without it
    // firstIndex would stay undefined and the loop would not end.
    await wait(20);
  }

  const samples: number[] = [];
  const reference: number[] = [];
  // In turns, so that whatever else the machine does disturbs both alike.
  for (let round = 0; round < 20; round++) {
    for (const query of queries) {
      samples.push(timeOf(() => find(query)));
      // Each of these samples includes the start of a process, which a search through the open
      // reader doesn't need.
      reference.push(timeOf(() => others.find(query)));
    }
  }

  const untilFound: number[] = [];
  const untilOthersFind: number[] = [];
  for (let round = 0; round < 5; round++) {
    // No generated name contains "zebra", so a hit can only be the file written in this round.
    const name = `zebra ${round}`;
    await writeFile(join(tree, `${name}.txt`), '');
    const written = performance.now();
    // The clock starts when the write is done. Asking again every 5 ms makes a sample slightly too
    // long, which matters little beside an aim of 2,000 ms.
    while (find(name).length === 0) await wait(5);
    untilFound.push(performance.now() - written);
    untilOthersFind.push(timeOf(() => others.findNew(name)));
  }
  await indexer.terminate();
  index.close();

  // The reference for the first index is timed while the figures below are put together, when the
  // worker has ended and no longer competes for the disk.
  const { name } = others;
  return [
    {
      name: `First index of ${fileCount} files, on a thread that gives way to all others`,
      unit: 'ms',
      samples: [firstIndex],
      reference: { name: `${name}, names only`, samples: [timeOf(() => others.examineAll())] },
    },
    {
      name: 'Search by name while that is made',
      unit: 'ms',
      samples: meanwhile,
      reference: { name: 'The same afterwards', samples },
    },
    {
      name: `Search by name among ${fileCount} files`,
      unit: 'ms',
      samples,
      reference: { name, samples: reference },
    },
    {
      name: 'A new file is found',
      unit: 'ms',
      samples: untilFound,
      reference: { name: `${name}, asked at once`, samples: untilOthersFind },
      aim: 2000,
    },
  ];
};
export default measureFileSearch;

async function makeTree(tree: string): Promise<void> {
  const filesInFolder = 50;
  // There are 18 words and 7919 leaves 17 when divided by 18, so each next number steps one word
  // back: 0 gives "budget", 1 "launch", 2 "sprint".
  const word = (number: number) => words[(number * 7919) % words.length];
  for (let first = 0; first < fileCount; first += filesInFolder) {
    // The inner name ends in the number of its first file, so no two batches share a folder. With
    // first at 50 the path is "notes 19/meeting 50", and file 57 in it is "design roadmap 57.jpg".
    const folder = join(tree, `${word(first)} ${first % 31}`, `${word(first + 1)} ${first}`);
    await mkdir(folder, { recursive: true });
    // One folder at a time, so at most 50 files are being written at once.
    await Promise.all(
      Array.from({ length: filesInFolder }, (_, place) => {
        const number = first + place;
        const ending = endings[number % endings.length];
        const name = `${word(number)} ${word(number + first / 50)} ${number}.${ending}`;
        return writeFile(join(folder, name), `All about the ${word(number + 2)}`);
      }),
    );
  }
}

interface ReferenceSearch {
  name: string;
  /** Looks at all files, and makes its index if it has one. */
  examineAll(): void;
  find(query: string): void;
  /** What was written since it last looked. */
  findNew(query: string): void;
}

function findReference(tree: string, database: string): ReferenceSearch {
  const run = (program: string, ...args: string[]) => {
    // spawnSync doesn't throw by itself: a missing program comes back as error, and one ended by a
    // signal has a null status, which counts as 2 and so as a failure.
    const { error, status, stderr } = spawnSync(program, args, { encoding: 'utf8' });
    // 1 is their word for "nothing found".
    if (error || (status ?? 2) > 1) throw error ?? new Error(stderr);
  };
  const update = () =>
    run(
      ...(['updatedb.plocate', '--require-visibility', 'no', '--database-root', tree] as const),
      ...['--output', database, '--prunepaths', '', '--prunenames', ''],
    );
  const findInIndex = (query: string) =>
    run(
      ...(['plocate', '--database', database, '--ignore-case', '--basename'] as const),
      ...['--limit', '50', ...query.split(' ')],
    );
  // find joins tests that follow each other with "and": "design plan" becomes -iname *design*
  // -iname *plan*, and both have to match the same name.
  const findByWalking = (query: string) =>
    run('find', tree, ...query.split(' ').flatMap((word) => ['-iname', `*${word}*`]));
  // This first run does two things: it makes the database that findInIndex reads, and its failure,
  // for whatever reason, selects find instead.
  try {
    update();
  } catch {
    // The test for size makes find look at the metadata of the files, not just at their names.
    const examineAll = () => run('find', tree, '-size', '+1M');
    return { name: 'find', examineAll, find: findByWalking, findNew: findByWalking };
  }
  // The database is a snapshot, so a new file shows up only after another update, whose time
  // belongs to the sample. find reads the tree itself and needs no such step.
  const findNew = (query: string) => {
    update();
    findInIndex(query);
  };
  return { name: 'plocate', examineAll: update, find: findInIndex, findNew };
}

/**
 * For synchronous work only: a promise returned by run would not be awaited.
 */
function timeOf(run: () => unknown): number {
  const start = performance.now();
  run();
  return performance.now() - start;
}

if (!isMainThread) {
  yieldToOthers();
  const { path, tree } = workerData as { path: string; tree: string };
  // The message goes out only once setFolders has resolved, and that moment is what the main
  // thread takes as the end of the first index.
  await new FileIndexer(new FileIndexWriter(path)).setFolders([tree]);
  parentPort?.postMessage('complete');
}
