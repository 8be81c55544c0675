import type { SearchHitFilter } from '#api/records/search-hit.ts';
import type { Store } from '../store/store.ts';
import { generateItems, type WorkspaceItem } from './generate-items.ts';
import { correctSpelling } from './spelling.ts';

export interface Found {
  item: WorkspaceItem;
  /** Larger is better; 0 where nothing was searched for. */
  score: number;
}

/** The sample workspace in the store, with an index of its words. */
export class Workspace {
  readonly #store: Store;

  constructor(store: Store) {
    this.#store = store;
  }

  /** Times are relative to today, so a new day makes new contents. */
  prepare(today: Date, leastItems?: number): void {
    const { database } = this.#store;
    database.exec(`
      CREATE TABLE IF NOT EXISTS workspace_items (
        id TEXT PRIMARY KEY, updated INTEGER NOT NULL, item TEXT NOT NULL
      );
      CREATE VIRTUAL TABLE IF NOT EXISTS workspace_text USING fts5(
        title, people, body, tokenize = 'unicode61 remove_diacritics 2'
      );
      CREATE VIRTUAL TABLE IF NOT EXISTS workspace_words USING fts5vocab(workspace_text, row);
    `);
    const stamp = `${today.toDateString()} ${leastItems ?? 0}`;
    const stamps = this.#store.records<string>('workspace-stamp');
    if (stamps.get('')?.value === stamp) return;
    this.#store.transaction(() => {
      database.exec('DELETE FROM workspace_items; DELETE FROM workspace_text');
      const addItem = database.prepare('INSERT INTO workspace_items VALUES (?, ?, ?)');
      const addText = database.prepare(
        'INSERT INTO workspace_text (rowid, title, people, body) VALUES (?, ?, ?, ?)',
      );
      for (const item of generateItems(today, leastItems)) {
        const { lastInsertRowid } = addItem.run(item.id, item.updatedAt, JSON.stringify(item));
        const { title, author, attendees = [], body, project, channel = '' } = item;
        const names = [author, ...attendees].map((person) => person.name).join(' ');
        addText.run(lastInsertRowid, title, names, `${body} ${project} ${channel}`);
      }
      stamps.put('', stamp);
    });
  }

  find(id: string): WorkspaceItem | undefined {
    const row = this.#store.prepare('SELECT item FROM workspace_items WHERE id = ?').get(id);
    return row && readItem(row);
  }

  /** Newest first. */
  list(filters: readonly SearchHitFilter[], limit: number): WorkspaceItem[] {
    const rows = this.#store
      .prepare('SELECT item FROM workspace_items ORDER BY updated DESC')
      .iterate();
    const items: WorkspaceItem[] = [];
    for (const row of rows) {
      const item = readItem(row);
      if (passes(item, filters)) items.push(item);
      if (items.length === limit) break;
    }
    return items;
  }

  /** The last word may be unfinished. Items with all words come before those with some. */
  search(query: string, filters: readonly SearchHitFilter[], limit: number): Found[] {
    const words = wordsOf(query);
    if (words.length === 0) return this.list(filters, limit).map((item) => ({ item, score: 0 }));
    const found = this.#match(words, ' AND ', filters, limit);
    return found.length > 0 ? found : this.#match(words, ' OR ', filters, limit);
  }

  /** Undefined when all words are known, or nothing like them is. */
  correct(query: string): string | undefined {
    const words = wordsOf(query);
    const isKnown = (word: string) =>
      this.#store
        .prepare('SELECT 1 FROM workspace_text WHERE workspace_text MATCH ?')
        .get(`"${word}"*`) !== undefined;
    if (words.every(isKnown)) return undefined;
    const vocabulary = this.#store
      .prepare('SELECT term FROM workspace_words WHERE length(term) > 3')
      .all()
      .map(({ term }) => String(term));
    const corrected = words.map((word) =>
      isKnown(word) ? word : (correctSpelling(word, vocabulary) ?? word),
    );
    const text = corrected.join(' ');
    return text === words.join(' ') ? undefined : text;
  }

  #match(
    words: readonly string[],
    operator: string,
    filters: readonly SearchHitFilter[],
    limit: number,
  ): Found[] {
    const rows = this.#store
      .prepare(
        `SELECT item, -bm25(workspace_text, 8, 3, 1) AS score
         FROM workspace_text JOIN workspace_items ON workspace_items.rowid = workspace_text.rowid
         WHERE workspace_text MATCH ? ORDER BY score DESC, updated DESC LIMIT 500`,
      )
      .all(words.map((word) => `"${word}"*`).join(operator));
    return rows
      .map((row) => ({ item: readItem(row), score: Number(row.score) }))
      .filter(({ item }) => passes(item, filters))
      .slice(0, limit);
  }
}

/** Without anything that the index would take for an operator. */
export function wordsOf(query: string): string[] {
  return query.toLowerCase().match(/[\p{L}\p{N}]+/gu) ?? [];
}

function readItem({ item }: Record<string, unknown>): WorkspaceItem {
  return JSON.parse(String(item));
}

/** Filters of other kinds let everything through. */
function passes(item: WorkspaceItem, filters: readonly SearchHitFilter[]): boolean {
  return filters.every(({ filter }) => {
    switch (filter['.tag']) {
      case 'connector_filter':
        return item.app === filter.connector_id;
      case 'file_type_filter':
        return filter.file_type === fileTypeOf(item);
      case 'channel_filter':
        return item.channel === filter.channel_name || item.channel === filter.channel_id;
      case 'person_filter': {
        const names = Array.isArray(filter.names) ? filter.names : [];
        return item.author.email === filter.email || names.includes(item.author.name);
      }
      case 'time_range_filter': {
        const { start_datetime: start, end_datetime: end } = filter;
        const isAfterStart = !start || item.updatedAt >= Date.parse(String(start));
        return isAfterStart && (!end || item.updatedAt <= Date.parse(String(end)));
      }
      default:
        return true;
    }
  });
}

export function fileTypeOf({ kind, mimeType = '' }: WorkspaceItem): string {
  if (mimeType.startsWith('image/')) return 'image';
  if (mimeType === 'application/pdf') return 'pdf';
  return mimeType === 'text/csv' ? 'spreadsheet' : kind === 'file' ? 'document' : kind;
}
