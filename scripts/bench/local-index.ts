/*
 * Fills the local engine with 20,000 generated documents and times its search beside a plain full
 * text query on the same database file. Indexing has to be finished before the second connection
 * opens, since that one only reads the words table. Both are asked the same queries in turns and
 * return at most ten rows.
 */
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { generateItems } from '#cloud/workspace/generate-items.ts';
import { LocalEngine } from '#services/wharl/engine/local-engine.ts';
import { temporaryFolder } from '#test/desktop.ts';
import type { Measurement } from './figure.ts';

const documentCount = 20_000;
const queries = ['l', 'lau', 'launch plan', 'suplier contract', 'what did we decide about pricing'];

/**
 * The index that searches by meaning, asked with every key, beside the bare full text search of the
 * same database.
 */
const measureLocalIndex: Measurement = async () => {
  await using folder = await temporaryFolder();
  const path = join(folder.path, 'wharl.db');
  const engine = new LocalEngine(path);
  for (const { id, title, body, url } of generateItems(new Date(), documentCount)) {
    engine.add(id, '', JSON.stringify({ uuid: id, title, url }), `${title} ${body}`, []);
  }
  await engine.index();

  using bare = new DatabaseSync(path, { readOnly: true });
  const match = bare.prepare('SELECT rowid FROM words WHERE words MATCH ? ORDER BY rank LIMIT 10');
  const samples: number[] = [];
  const reference: number[] = [];
  const noCondition = { type: 'all', conditions: [] } as const;
  for (let round = 0; round < 20; round++) {
    for (const query of queries) {
      samples.push(timeOf(() => engine.search(query, 0.7, 10, noCondition)));
      // The quotes make each word plain text and the star makes it a prefix: "launch plan" becomes
      // "launch" * OR "plan" *. Because of the OR, the misspelt "suplier" still leaves the hits
      // for "contract".
      const words = query.split(' ').map((word) => `"${word}" *`);
      reference.push(timeOf(() => match.all(words.join(' OR '))));
    }
  }
  engine.shutdown();
  return [
    {
      name: `Search by meaning over ${documentCount} documents, per key`,
      unit: 'ms',
      samples,
      reference: { name: 'Words alone, by rank', samples: reference },
    },
  ];
};
export default measureLocalIndex;

function timeOf(run: () => unknown): number {
  const start = performance.now();
  run();
  return performance.now() - start;
}
