import { statSync } from 'node:fs';
import type { DatabaseSync, SQLInputValue } from 'node:sqlite';
import { searchConfig } from '#api/search-config.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { foldText, textForIndex } from '#typeahead/matching/folded-text.ts';
import type { LocalFileEntry } from '../../contract.ts';
import { type FileSearch, searchableWords } from '../../file-search.ts';
import { fileKindOf, folderKind, knownKinds } from './file-kinds.ts';
import { openIndexForReading, pathsBelow } from './index-database.ts';

/** As many as the page of results shows, which says so when there may be more. */
const resultLimit = searchConfig.maxResultsToDisplay;

/** Of so many that match, the best are chosen: more would cost time with every key. */
const candidateLimit = 1000;

/** A condition with its values. */
interface Condition {
  sql: string;
  values: SQLInputValue[];
}

/** Finds files in the index while it is being written. */
export class FileIndexReader {
  readonly #path: string;
  #database: DatabaseSync | undefined;
  /** Which file that is, since its path may lead to another one. */
  #file: number | undefined;

  constructor(path: string) {
    this.#path = path;
  }

  /** Names first, then contents, each with the best first. */
  search({ query, folders, contentSearch, contentTypes, changed }: FileSearch): LocalFileEntry[] {
    const words = searchableWords(query);
    if (!words) return [];
    const conditions = [inFolders(folders)];
    const kinds = knownKinds(contentTypes);
    if (kinds.length) conditions.push({ sql: `kind IN (${placesFor(kinds)})`, values: kinds });
    if (changed) {
      const values = [changed.start.getTime(), changed.end.getTime()];
      conditions.push({ sql: 'changed BETWEEN ? AND ?', values });
    }

    const typed = foldText(words.join(' '));
    const byName = this.#find('names', [...conditions, ...nameConditions(words)])
      .map((row) => ({ row, rank: rankOf(String(row.key), typed) }))
      .sort((a, b) => b.rank - a.rank || Number(b.row.changed) - Number(a.row.changed))
      .map(({ row }) => row);
    const found = new Map(byName.map((row) => [row.id, row]));
    const text = contentSearch && textCondition(words);
    if (text && found.size < resultLimit) {
      const byText = this.#find('texts', [...conditions, text]);
      for (const row of byText.sort((a, b) => Number(b.changed) - Number(a.changed))) {
        if (!found.has(row.id)) found.set(row.id, row);
      }
    }
    return [...found.values()].slice(0, resultLimit).map(toEntry);
  }

  /** The files that were changed last, the newest first. */
  latest(folders: readonly string[], options: { since: Date; limit: number }): LocalFileEntry[] {
    const condition = inFolders(folders);
    const sql = `
      ${selectFiles} FROM files CROSS JOIN folders ON folders.id = files.folder
      WHERE changed >= ? AND kind IS NOT '${folderKind}' AND ${condition.sql}
      ORDER BY changed DESC LIMIT ?
    `;
    return this.#all(sql, [options.since.getTime(), ...condition.values, options.limit]).map(
      toEntry,
    );
  }

  /** What the index knows of one file; undefined for folders and for what it doesn't know. */
  find(folder: string, name: string): LocalFileEntry | undefined {
    const sql = `
      ${selectFiles} FROM folders JOIN files ON files.folder = folders.id
      WHERE path = ? AND name = ? AND kind IS NOT '${folderKind}'
    `;
    return this.#all(sql, [folder, name]).map(toEntry)[0];
  }

  close(): void {
    this.#database?.close();
    this.#database = undefined;
  }

  /** The newest of those that match. `CROSS JOIN` keeps the order in which tables are asked. */
  #find(index: 'names' | 'texts', conditions: readonly Condition[]) {
    const isIndexed = conditions.some(({ sql }) => sql.includes('MATCH'));
    const source = isIndexed ? `${index} CROSS JOIN files ON files.id = ${index}.rowid` : 'files';
    const sql = `
      ${selectFiles} FROM ${source} CROSS JOIN folders ON folders.id = files.folder
      WHERE ${conditions.map((condition) => condition.sql).join(' AND ')}
      ORDER BY ${isIndexed ? index : 'files'}.rowid DESC LIMIT ${candidateLimit}
    `;
    return this.#all(
      sql,
      conditions.flatMap(({ values }) => values),
    );
  }

  /** The rows of a query; none while there is no index. */
  #all(sql: string, values: readonly SQLInputValue[]) {
    const file = statSync(this.#path, { throwIfNoEntry: false })?.ino;
    // The index may have been made anew.
    if (file !== this.#file) this.close();
    if (file === undefined) return [];
    this.#file = file;
    this.#database ??= openIndexForReading(this.#path);
    return this.#database?.prepare(sql).all(...values) ?? [];
  }
}

const selectFiles = 'SELECT files.id, folders.path AS folder, name, files.key, kind, size, changed';

function inFolders(folders: readonly string[]): Condition {
  const sql = folders.map(() => 'path = ? OR (path > ? AND path < ?)').join(' OR ');
  return {
    sql: `(${sql || 'FALSE'})`,
    values: folders.flatMap((folder) => [folder, ...pathsBelow(folder)]),
  };
}

/** Each word has to stand somewhere in the name. The index knows only pieces of three letters. */
function nameConditions(words: readonly string[]): Condition[] {
  const keys = words.map(foldText);
  const long = keys.filter((key) => [...key].length >= 3);
  const short = keys.filter((key) => !long.includes(key));
  return [
    ...(long.length ? [{ sql: 'names MATCH ?', values: [long.map(quoted).join(' ')] }] : []),
    ...short.map((key) => ({ sql: 'instr(files.key, ?) > 0', values: [key] })),
  ];
}

/**
 * Each word has to begin one of the text. Undefined for mere signs, which the index leaves out. So it is with
 * single letters beside other words: nearly every text has a word that begins so, and to find that out for all of
 * them would hold up whoever is just typing on.
 */
function textCondition(words: readonly string[]): Condition | undefined {
  const phrases = words.map(textForIndex).filter((text) => /[\p{L}\p{N}]/u.test(text));
  if (phrases.length === 0) return undefined;
  const telling = phrases.filter((text) => !/^[a-z\d]$/.test(text));
  const values = [
    (telling.length ? telling : phrases).map((text) => `${quoted(text)} *`).join(' '),
  ];
  return { sql: 'texts MATCH ?', values };
}

function quoted(text: string): string {
  return `"${text.replaceAll('"', '""')}"`;
}

function placesFor(values: readonly unknown[]): string {
  return values.map(() => '?').join(', ');
}

/** The better the beginning of the name or of one of its words matches, the higher. */
function rankOf(key: string, typed: string): number {
  if (key === typed || key.startsWith(`${typed}.`)) return 3;
  if (key.startsWith(typed)) return 2;
  const before = key[key.indexOf(typed) - 1] ?? '';
  return before && !/[\p{L}\p{N}]/u.test(before) ? 1 : 0;
}

function toEntry(row: Record<string, unknown>): LocalFileEntry {
  const filename = String(row.name);
  const isFolder = row.kind === folderKind;
  const mediaType = fileKindOf(filename)?.mediaType;
  return {
    filename,
    path: String(row.folder),
    type: isFolder ? 'folder' : fileExtension(filename).toLowerCase(),
    itemTypes: isFolder ? ['public.folder'] : mediaType ? [mediaType] : [],
    lastUpdated: Number(row.changed),
    lastUsed: Number(row.changed),
    size: Number(row.size),
  };
}
