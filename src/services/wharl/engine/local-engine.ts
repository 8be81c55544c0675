import type { DatabaseSync, SQLInputValue } from 'node:sqlite';
import { setImmediate as nextTurn } from 'node:timers/promises';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { inTransaction } from '#runtime/storage/node/in-transaction.ts';
import { eraseDeleted, forgetDeletedWords } from '#runtime/storage/node/versioned-database.ts';
import type { JsonCondition } from '#services/connectors/update-time-conditions.ts';
import { textForIndex } from '#typeahead/matching/folded-text.ts';
import { isMistypedWord } from '#typeahead/matching/fuzzy-words.ts';
import { toSqlCondition } from './condition-sql.ts';
import type { EmbeddingEngine, EngineHit } from './embedding-engine.ts';
import { openEngineDatabase } from './engine-database.ts';
import { PartVectors } from './part-vectors.ts';
import { subjectsOf } from './related-words.ts';
import { toVector, wordsOf } from './text-vector.ts';

/** Documents that are taken in at a time. Searches wait for no more. */
const batchSize = 50;
/** Below these a text has nothing to do with the query. Unlike words have some letters in common. */
const leastScore = 0.25;
const leastLikeness = 0.35;
/** A text begins with what it is about: words that may be a title, within so many characters. */
const headWords = 6;
const headLength = 500;
/** Words of a query that are looked for; longer ones are found by what they are about. */
const queryWordLimit = 12;
/**
 * What it is worth that a text has the word, one that begins with it, one that may have been meant, or
 * one for the same subject.
 */
const wordValues = { same: 1, begun: 0.9, misspelt: 0.8, related: 0.6 };
/** Parts that a single word may bring, the latest first. */
const matchLimit = 5000;

const metrics = createMetrics('wharl');

/**
 * An index of our own, in a file of SQLite: words, their beginnings and their subjects by its full
 * text search, misspelt words and other forms of them by vectors.
 */
export class LocalEngine implements EmbeddingEngine {
  readonly #database: DatabaseSync;
  readonly #statements: ReturnType<typeof prepareStatements>;
  /** Loaded with the first search. */
  #vectors: PartVectors | undefined;
  #isOpen = true;

  constructor(path: string) {
    this.#database = openEngineDatabase(path);
    this.#statements = prepareStatements(this.#database);
  }

  beganAtMs(): number {
    return Number(this.#statements.getBeginning.get()?.ms);
  }

  add(
    id: string,
    updated: string,
    metadata: string,
    content: string,
    contentLengths: readonly number[],
  ): void {
    this.#statements.put.run(id, updated, metadata, content, JSON.stringify(contentLengths));
  }

  remove(id: string): void {
    this.#inTransaction(() => this.#removeDocuments('uuid = ?', [id]));
  }

  async index(): Promise<void> {
    const start = performance.now();
    let count = 0;
    while (this.#isOpen) {
      const waiting = this.#statements.listWaiting.all(batchSize);
      if (waiting.length === 0) break;
      this.#inTransaction(() => {
        for (const document of waiting) this.#indexDocument(document);
      });
      count += waiting.length;
      await nextTurn();
    }
    metrics.recordStatRemote('indexed_documents', count);
    metrics.recordStatRemote('index_ms', performance.now() - start);
  }

  search(query: string, wordShare: number, limit: number, filter: JsonCondition): EngineHit[] {
    const start = performance.now();
    const words = [...new Set(wordsOf(query))].slice(0, queryWordLimit);
    if (words.length === 0) return [];
    const vectors = this.#loadVectors();
    const weights = new Map(words.map((word) => [word, this.#weightOf(word, vectors.size)]));
    const found = this.#findWords(weights);
    const vector = toVector(words, (word) => weights.get(word) ?? 0);
    const ranked = vectors.rank(
      vector,
      (part, likeness) => {
        // Half of the words say less than half of what is meant.
        const share = (found.get(part) ?? 0) ** 1.5;
        return Math.max(
          likeness < leastLikeness ? 0 : likeness,
          share * (wordShare + (1 - wordShare) * likeness),
        );
      },
      leastScore,
    );
    const hits = this.#firstAllowed(ranked, limit, filter);
    metrics.recordStatRemote('search_ms', performance.now() - start);
    return hits;
  }

  delete(filter: JsonCondition): void {
    const { sql, values } = toSqlCondition(filter);
    let count = 0;
    this.#inTransaction(() => {
      count = this.#removeDocuments(sql, values);
      if (count > 0) forgetDeletedWords(this.#database, ['words']);
    });
    // The user no longer wants it to be known here.
    if (count > 0) eraseDeleted(this.#database);
  }

  shutdown(): void {
    this.#isOpen = false;
    this.#database.close();
  }

  #indexDocument({ id: document, content, lengths }: Record<string, unknown>): void {
    this.#removeParts(Number(document));
    for (const [idx, text] of splitParts(String(content), JSON.parse(String(lengths))).entries()) {
      // Further on, a word may stand there by the way.
      const subject = wordsOf(text.slice(0, headLength)).slice(0, headWords);
      const vector = new Uint8Array(toVector(subject).buffer);
      const added = this.#statements.addPart.run(Number(document), idx, vector);
      const id = Number(added.lastInsertRowid);
      const subjects = new Set(subject.flatMap(subjectsOf));
      this.#statements.addWords.run(id, textForIndex(text), [...subjects].join(' '));
      this.#vectors?.add({ id, document: Number(document), idx }, vector);
    }
    this.#statements.markIndexed.run(Number(document));
  }

  /** Answers how many there were. */
  #removeDocuments(condition: string, values: readonly SQLInputValue[]): number {
    const sql = `DELETE FROM documents WHERE ${condition} RETURNING id`;
    const removed = this.#database.prepare(sql).all(...values);
    for (const { id } of removed) this.#removeParts(Number(id));
    return removed.length;
  }

  #removeParts(document: number): void {
    for (const { id } of this.#statements.removeParts.all(document)) {
      this.#statements.removeWords.run(Number(id));
      this.#vectors?.remove(Number(id));
    }
  }

  /** A word that many texts have tells little. */
  #weightOf(word: string, partCount: number): number {
    const having = Number(this.#statements.countWord.get(word)?.doc ?? 0);
    return Math.log(1 + (partCount + 1) / (having + 1));
  }

  /** The share of the query's words that each part has. */
  #findWords(weights: ReadonlyMap<string, number>): ReadonlyMap<number, number> {
    const sum = [...weights.values()].reduce((a, b) => a + b, 0);
    const shares = new Map<number, number>();
    for (const [word, weight] of weights) {
      for (const [part, value] of this.#findWord(word)) {
        shares.set(part, (shares.get(part) ?? 0) + (value * weight) / sum);
      }
    }
    return shares;
  }

  /** The parts that have a word or what may stand for it, with what that is worth. */
  #findWord(word: string): ReadonlyMap<number, number> {
    const found = new Map<number, number>();
    // The best comes last and stays.
    const note = (phrase: string, value: number) => {
      for (const { rowid } of this.#statements.findWord.all(phrase, matchLimit)) {
        found.set(Number(rowid), value);
      }
    };
    note(`text : "${word}" *`, wordValues.begun);
    if (found.size === 0) {
      for (const other of this.#wordsLike(word)) note(`text : "${other}"`, wordValues.misspelt);
    }
    const asTyped = new Map(found);
    for (const subject of subjectsOf(word)) note(subject, wordValues.related);
    for (const [part, value] of asTyped) found.set(part, value);
    note(`text : "${word}"`, wordValues.same);
    return found;
  }

  #wordsLike(typed: string): string[] {
    const [first = ''] = typed;
    return this.#statements.listWords
      .all(first, `${first}\uffff`)
      .map(({ term }) => String(term))
      .filter((word) => isMistypedWord(typed, word));
  }

  #loadVectors(): PartVectors {
    if (this.#vectors) return this.#vectors;
    const loaded = new PartVectors();
    for (const { id, document, idx, vector } of this.#statements.listParts.iterate()) {
      const part = { id: Number(id), document: Number(document), idx: Number(idx) };
      if (vector instanceof Uint8Array) loaded.add(part, vector);
    }
    this.#vectors = loaded;
    return loaded;
  }

  /** Looks at as few documents as possible: their metadata is long. */
  #firstAllowed(
    ranked: readonly { document: number; idx: number; score: number }[],
    limit: number,
    filter: JsonCondition,
  ): EngineHit[] {
    const { sql, values } = toSqlCondition(filter);
    const select = this.#database.prepare(
      `SELECT id, metadata FROM documents
       WHERE id IN (SELECT value FROM json_each(?)) AND ${sql}`,
    );
    const hits: EngineHit[] = [];
    for (let start = 0; start < ranked.length && hits.length < limit; start += limit) {
      const next = ranked.slice(start, start + limit);
      const ids = JSON.stringify(next.map(({ document }) => document));
      const metadata = new Map(
        select.all(ids, ...values).map((row) => [Number(row.id), String(row.metadata)]),
      );
      for (const { document, idx, score } of next) {
        const found = metadata.get(document);
        if (found !== undefined) hits.push({ score, metadata: found, idx });
      }
    }
    return hits.slice(0, limit);
  }

  #inTransaction(change: () => void): void {
    try {
      inTransaction(this.#database, change);
    } catch (error) {
      // The vectors may have changed as well.
      this.#vectors = undefined;
      throw error;
    }
  }
}

/** Whatever the lengths leave over is a part of its own. */
function splitParts(content: string, lengths: readonly number[]): string[] {
  const parts: string[] = [];
  let rest = content;
  for (const length of lengths) {
    parts.push(rest.slice(0, length));
    rest = rest.slice(length);
  }
  return rest || parts.length === 0 ? [...parts, rest] : parts;
}

function prepareStatements(database: DatabaseSync) {
  const prepare = (sql: string) => database.prepare(sql);
  return {
    // Most documents come again and again: only a changed text is worth the work.
    put: prepare(`
      INSERT INTO documents (uuid, updated, metadata, content, lengths) VALUES (?, ?, ?, ?, ?)
      ON CONFLICT (uuid) DO UPDATE SET
        updated = excluded.updated, metadata = excluded.metadata,
        content = excluded.content, lengths = excluded.lengths,
        isIndexed = isIndexed AND content = excluded.content AND lengths = excluded.lengths
    `),
    listWaiting: prepare(
      'SELECT id, content, lengths FROM documents WHERE isIndexed = 0 ORDER BY id LIMIT ?',
    ),
    markIndexed: prepare('UPDATE documents SET isIndexed = 1 WHERE id = ?'),
    addPart: prepare('INSERT INTO parts (document, idx, vector) VALUES (?, ?, ?)'),
    removeParts: prepare('DELETE FROM parts WHERE document = ? RETURNING id'),
    listParts: prepare('SELECT id, document, idx, vector FROM parts'),
    addWords: prepare('INSERT INTO words (rowid, text, subjects) VALUES (?, ?, ?)'),
    removeWords: prepare('DELETE FROM words WHERE rowid = ?'),
    findWord: prepare('SELECT rowid FROM words WHERE words MATCH ? ORDER BY rowid DESC LIMIT ?'),
    listWords: prepare('SELECT term FROM wordCounts WHERE term >= ? AND term <= ?'),
    countWord: prepare('SELECT doc FROM wordCounts WHERE term = ?'),
    getBeginning: prepare('SELECT ms FROM beginning'),
  };
}
