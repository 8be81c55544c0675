import { CloudError } from '../cloud-error.ts';
import { placeOfSharedLink } from '../files/shared-links.ts';
import type { Store } from '../store/store.ts';
import {
  changedFiles,
  itemOfFile,
  newestFileChange,
  type PresentFile,
  readDocument,
} from './changed-files.ts';
import { contentTypeOf, generateItems, type WorkspaceItem } from './generate-items.ts';
import { ownPlace } from './own-files.ts';
import { type Condition, conditionOf, type SearchOptions } from './search-query.ts';
import { correctSpelling, withoutAccents } from './spelling.ts';

export interface Found {
  item: WorkspaceItem;
  /** Larger is better; 0 where nothing was searched for. */
  score: number;
}

/**
 * Changes when the tables or the sample contents do: a workspace of another form is made anew. The
 * time zone of the cloud decides what is "today".
 */
const form = 6;

/** How many of the newest items that fit are weighed against each other. */
const mostCompared = 2000;

/** How many words of a query count: of a pasted text, the first ones say enough. */
const mostWords = 32;

/** The sample workspace in the store, with an index of its words. */
export class Workspace {
  readonly #store: Store;

  constructor(store: Store) {
    this.#store = store;
    // Whoever writes a name without its accents means the same person.
    store.database.function('folded', { deterministic: true }, (text) =>
      withoutAccents(String(text)).toLowerCase(),
    );
  }

  /** Times are relative to today, so a new day makes new contents. */
  prepare(today: Date, leastItems?: number): void {
    const { database } = this.#store;
    const stamp = `${form} ${today.toDateString()} ${leastItems ?? 0}`;
    const stamps = this.#store.records<string>('workspace-stamp');
    if (stamps.get('')?.value === stamp) return;
    this.#store.transaction(() => {
      database.exec(`
        DROP TABLE IF EXISTS workspace_items;
        DROP TABLE IF EXISTS workspace_contents;
        DROP TABLE IF EXISTS workspace_words;
        DROP TABLE IF EXISTS workspace_text;
        -- Narrow, because a filter without words reads all of it.
        CREATE TABLE workspace_items (
          number INTEGER PRIMARY KEY, id TEXT NOT NULL, url TEXT NOT NULL, updated INTEGER NOT NULL,
          app TEXT NOT NULL, type TEXT NOT NULL, person TEXT NOT NULL, email TEXT NOT NULL,
          channel TEXT, path TEXT
        );
        CREATE UNIQUE INDEX workspace_items_by_id ON workspace_items (id);
        CREATE INDEX workspace_items_by_url ON workspace_items (url);
        CREATE INDEX workspace_items_by_time ON workspace_items (updated);
        CREATE TABLE workspace_contents (number INTEGER PRIMARY KEY, item TEXT NOT NULL);
        CREATE VIRTUAL TABLE workspace_text USING fts5(
          title, people, body, tokenize = 'unicode61 remove_diacritics 2', prefix = '1 2 3'
        );
        CREATE VIRTUAL TABLE workspace_words USING fts5vocab(workspace_text, row);
      `);
      // Newest first, as they are mostly asked for.
      const items = generateItems(today, leastItems).sort(
        (one, other) => other.updatedAt - one.updatedAt,
      );
      for (const [number, item] of items.entries()) this.#add(number, item);
      this.#store.records<number>('workspace-files').put('', 0);
      stamps.put('', stamp);
    });
  }

  find(id: string): WorkspaceItem | undefined {
    return this.#findBy('id', id);
  }

  findByUrl(url: string): WorkspaceItem | undefined {
    // Links that were made after a file was moved lead to its new place.
    return this.#findBy('url', url) ?? this.findByPath(placeOfSharedLink(url)?.path ?? '');
  }

  findByPath(path: string): WorkspaceItem | undefined {
    return this.#findBy('path', path.toLowerCase());
  }

  /** The search finds the document by its old words until tomorrow. */
  rewrite(url: string, body: string): void {
    const item = this.findByUrl(url);
    if (!item) throw new CloudError('not_found', 404, { url });
    const written: WorkspaceItem = { ...item, body, updatedAt: Date.now() };
    this.#store
      .prepare(
        `UPDATE workspace_contents SET item = ?
         WHERE number = (SELECT number FROM workspace_items WHERE id = ?)`,
      )
      .run(JSON.stringify(written), item.id);
  }

  /** What lay in the team's folder at the beginning. */
  files(): WorkspaceItem[] {
    return this.#read({ sql: "path IS NOT NULL AND type <> 'folder'", values: [] }, 10_000);
  }

  /** Newest first. */
  list({ limit, ...options }: SearchOptions): WorkspaceItem[] {
    this.#followFiles();
    return this.#read(conditionOf(options), limit);
  }

  /**
   * Words may be unfinished, what stands in quotes may not. Where nothing has all words, what has some of
   * them is found.
   */
  search(query: string, { limit, in: column, hasAllWords, ...options }: SearchOptions): Found[] {
    this.#followFiles();
    const phrases = phrasesOf(query);
    const words = searchedWords(query.replace(quoted, ' '));
    const terms = [
      ...phrases.map((phrase) => `"${inParts(phrase)}"`),
      ...words.map((word) => `"${inParts(word)}"*`),
    ];
    const condition = conditionOf(options);
    if (terms.length === 0) {
      return this.#read(condition, limit).map((item) => ({ item, score: 0 }));
    }
    const match = (operator: string) => {
      const expression = terms.join(operator);
      return column ? `{${column}} : (${expression})` : expression;
    };
    const found = this.#match(match(' AND '), condition, limit);
    const isExact = phrases.length > 0 || words.length === 1 || hasAllWords;
    if (found.length > 0 || isExact) return putExactFirst(found, query);
    return this.#match(match(' OR '), condition, limit);
  }

  /** Whether any word of the contents begins like this. */
  knows(beginning: string): boolean {
    return (
      this.#store
        .prepare('SELECT 1 FROM workspace_text WHERE workspace_text MATCH ? LIMIT 1')
        .get(`"${inParts(beginning)}"*`) !== undefined
    );
  }

  /** Undefined when all words are known, or nothing like them is, and for whole texts. */
  correct(query: string): string | undefined {
    const words = wordsOf(query);
    if (words.length > mostWords) return undefined;
    const unknown = new Set(words.filter((word) => !this.knows(word)));
    if (unknown.size === 0) return undefined;
    const vocabulary = this.#store
      .prepare('SELECT term FROM workspace_words WHERE length(term) > 3')
      .all()
      .map(({ term }) => String(term));
    const corrected = words.map((word) =>
      unknown.has(word) ? (correctSpelling(word, vocabulary) ?? word) : word,
    );
    const text = corrected.join(' ');
    return text === words.join(' ') ? undefined : text;
  }

  #findBy(field: 'id' | 'url' | 'path', value: string): WorkspaceItem | undefined {
    this.#followFiles();
    return this.#readBy(field, value);
  }

  #readBy(field: 'id' | 'url' | 'path', value: string): WorkspaceItem | undefined {
    return this.#read({ sql: `${field} = ?`, values: [value] }, 1)[0];
  }

  /** Takes over what people and agents have done in the team's folder since the last look. */
  #followFiles(): void {
    const store = this.#store;
    const seen = store.records<number>('workspace-files');
    const [last = 0, newest] = [seen.get('')?.value, newestFileChange(store)];
    if (last >= newest) return;
    const files = changedFiles(store, last);
    store.transaction(() => {
      const changes = files.map((change) => {
        const { formerPath } = change;
        const known = formerPath ? this.#readBy('path', formerPath.toLowerCase()) : undefined;
        return { ...change, known };
      });
      // One file may have come to the place of another.
      const numbers = changes.map(({ known }) => known && this.#remove(known));
      for (const [index, { revision, present, known }] of changes.entries()) {
        // The newest come first, and these are newer than what there was at the beginning.
        const number = present?.isWritten ? -revision : (numbers[index] ?? -revision);
        if (!present) continue;
        const item = itemOfFile(present, known);
        // One that was still there would end every search from now on.
        this.#remove(item);
        this.#add(number, item);
      }
      seen.put('', newest);
    });
    for (const { present } of files) {
      // Who asks about it at once finds it by its name alone. Nothing can be written once the cloud has ended.
      if (present?.isWritten) this.#readDocument(present).catch(() => {});
    }
  }

  async #readDocument(file: PresentFile): Promise<void> {
    const body = await readDocument(file, this.#store);
    const item = body && this.#readBy('id', file.id);
    if (!item) return;
    this.#store.transaction(() => this.#add(this.#remove(item), { ...item, body }));
  }

  #add(number: number, item: WorkspaceItem): void {
    const { id, url, updatedAt, author, channel = null, path = null } = item;
    const app = item.owner ? ownPlace(item.app, item.owner) : item.app;
    const { title, attendees = [], body, project, transcript = [] } = item;
    const names = [author, ...attendees].map(({ name }) => name).join(' ');
    const spoken = transcript.map(({ text }) => text).join(' ');
    const text = `${body} ${spoken} ${project} ${channel ?? ''}`;
    this.#store
      .prepare('INSERT INTO workspace_items VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)')
      .run(
        ...([number, id, url, updatedAt, app, contentTypeOf(item)] as const),
        ...([author.name, author.email, channel, path?.toLowerCase() ?? null] as const),
      );
    this.#store
      .prepare('INSERT INTO workspace_contents VALUES (?, ?)')
      .run(number, JSON.stringify(item));
    this.#store
      .prepare('INSERT INTO workspace_text (rowid, title, people, body) VALUES (?, ?, ?, ?)')
      .run(number, inParts(title), inParts(names), inParts(text));
  }

  /** Answers the number that it had. */
  #remove({ id }: WorkspaceItem): number {
    const row = this.#store.prepare('SELECT number FROM workspace_items WHERE id = ?').get(id);
    const number = Number(row?.number);
    for (const key of [
      'workspace_items.number',
      'workspace_contents.number',
      'workspace_text.rowid',
    ]) {
      const [table] = key.split('.');
      this.#store.prepare(`DELETE FROM ${table} WHERE ${key} = ?`).run(number);
    }
    return number;
  }

  #read({ sql, values }: Condition, limit: number): WorkspaceItem[] {
    return this.#store
      .prepare(
        `SELECT item FROM workspace_contents JOIN (
           SELECT number FROM workspace_items WHERE ${sql} ORDER BY number LIMIT ?
         ) USING (number) ORDER BY number`,
      )
      .all(...values, limit)
      .map(readItem);
  }

  #match(expression: string, { sql, values }: Condition, limit: number): Found[] {
    return this.#store
      .prepare(
        `SELECT item, score FROM workspace_contents JOIN (
           SELECT number, score FROM (
             SELECT number, -bm25(workspace_text, 8, 3, 1) AS score
             FROM workspace_text CROSS JOIN workspace_items ON number = workspace_text.rowid
             WHERE workspace_text MATCH ? AND ${sql} ORDER BY workspace_text.rowid LIMIT ?
           ) ORDER BY score DESC, number LIMIT ?
         ) USING (number) ORDER BY score DESC, number`,
      )
      .all(expression, ...values, mostCompared, limit)
      .map((row) => ({ item: readItem(row), score: Number(row.score) }));
  }
}

/** Whoever types a whole title wants what is called like that, however often others speak of it. */
function putExactFirst(found: readonly Found[], query: string): Found[] {
  const name = nameOf(query);
  const isExact = ({ item }: Found) => nameOf(item.title) === name;
  // Clients sort by the score, too.
  const most = 1.05 * (found[0]?.score ?? 0);
  // "atlas-pricing" and "Atlas pricing" are two things.
  const isSame = ({ item }: Found) => Number(item.title.toLowerCase() === query.toLowerCase());
  const exact = found
    .filter(isExact)
    .sort((one, other) => isSame(other) - isSame(one))
    .map(({ item }) => ({ item, score: most }));
  return [...exact, ...found.filter((one) => !isExact(one))];
}

function nameOf(title: string): string {
  return wordsOf(withoutAccents(title)).join(' ');
}

/** Which words of a query the contents are searched for. */
export function searchedWords(query: string): string[] {
  return [...new Set(wordsOf(query))].slice(0, mostWords);
}

/** The words of a query, without anything that the index would take for an operator. */
export function wordsOf(query: string): string[] {
  return query.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];
}

const quoted = /["“„«]([^"“”„«»]+)["“”»]/g;

/** What stands in quotes, as words that follow each other. */
function phrasesOf(query: string): string[] {
  return [...query.matchAll(quoted)]
    .map(([, phrase = '']) => wordsOf(phrase).slice(0, mostWords).join(' '))
    .filter(Boolean);
}

const joinedLetters: Readonly<Record<string, string>> = { œ: 'oe', æ: 'ae', ß: 'ss' };

/**
 * As the index takes a text. Chinese and Japanese have no spaces, so each of their letters is a word; who
 * types "oeuvre" also means "œuvre".
 */
function inParts(text: string): string {
  return text
    .toLowerCase()
    .replace(/[œæß]/g, (letter) => joinedLetters[letter] ?? letter)
    .replace(/[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}ー]/gu, ' $& ');
}

function readItem({ item }: Record<string, unknown>): WorkspaceItem {
  return JSON.parse(String(item));
}
