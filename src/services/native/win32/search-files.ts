import { defer, EMPTY, finalize, from, mergeMap, type Observable } from 'rxjs';
import { tagged } from '#runtime/logging/logger.ts';
import type { LocalFileEntry } from '../contract.ts';
import { type DateRange, type FileSearch, searchableWords } from '../file-search.ts';
import { contentTypeQueryMap } from './content-types.ts';
import { getCommandLineResult } from './run-script.ts';
import { getParsedSearchResults } from './search-results.ts';
import { indexStatement, likePattern, searchScript, sqlStringLiteral } from './search-script.ts';

const fileLimit = 20;
const recentFileLimit = 300;

/** A program for screenshots fills its folders with files of its own. */
const ignoredFolders = '%\\Snagit\\%';
const ignoredExtensions = ['.lnk', '.ini', '.snagx'];

const extensionCondition = ignoredExtensions
  .map((extension) => `SYSTEM.FILEEXTENSION != ${sqlStringLiteral(extension)}`)
  .join(' AND ');

const log = tagged('native/win32/files');

export function searchWindowsFiles(
  search: FileSearch,
  program?: string,
): Observable<LocalFileEntry> {
  const statement = buildFileSearch(search);
  return statement ? execute(statement, program) : EMPTY;
}

export function getRecentWindowsFiles(
  folders: readonly string[],
  program?: string,
): Observable<LocalFileEntry> {
  if (folders.length === 0) return EMPTY;
  const conditions = [
    isBelow('SYSTEM.ITEMFOLDERPATHDISPLAY', folders),
    `SYSTEM.ITEMPATHDISPLAY NOT LIKE ${sqlStringLiteral(ignoredFolders)}`,
    extensionCondition,
    `SYSTEM.ITEMTYPE != ${sqlStringLiteral('Directory')}`,
  ];
  const orderBy = 'System.DateAccessed DESC';
  return execute(indexStatement({ limit: recentFileLimit, conditions, orderBy }), program);
}

/** Undefined when there is nothing to look for. */
export function buildFileSearch(search: FileSearch): string | undefined {
  const { query, folders, contentTypes, changed } = search;
  const words = searchableWords(query)?.filter((word) => word.length > 1);
  if (!words || folders.length === 0) return undefined;
  const names = words.map((word) => `System.ItemName LIKE ${containing(word)}`);
  return indexStatement({
    limit: fileLimit,
    conditions: [
      isBelow('SYSTEM.ITEMFOLDERPATHDISPLAY', folders),
      names.join(' AND '),
      `SYSTEM.ITEMFOLDERPATHDISPLAY NOT LIKE ${sqlStringLiteral(ignoredFolders)}`,
      extensionCondition,
      buildContentTypeQuery(contentTypes),
      buildTimeRangeFilter(changed),
    ],
    orderBy: 'rank DESC, System.DateAccessed DESC',
  });
}

function containing(word: string): string {
  return sqlStringLiteral(`%${likePattern(word)}%`);
}

/** The folders themselves and all below them, but none whose names only begin alike. */
function isBelow(column: string, folders: readonly string[]): string {
  return folders
    .map((folder) => folder.replace(/\\+$/, ''))
    .flatMap((folder) => [
      `${column} = ${sqlStringLiteral(folder)}`,
      `${column} LIKE ${sqlStringLiteral(`${likePattern(folder)}\\%`)}`,
    ])
    .join(' OR ');
}

function buildContentTypeQuery(contentTypes: readonly string[]): string {
  return contentTypes
    .flatMap((key) =>
      key === 'folder'
        ? [`SYSTEM.ITEMTYPE = ${sqlStringLiteral('Directory')}`]
        : (contentTypeQueryMap.get(key) ?? []).map(
            (type) => `SYSTEM.MIMETYPE = ${sqlStringLiteral(type)}`,
          ),
    )
    .join(' OR ');
}

function buildTimeRangeFilter(range: DateRange | undefined): string {
  if (!range) return '';
  const literal = (date: Date) => sqlStringLiteral(date.toISOString().slice(0, 19));
  const { start, end } = range;
  return `SYSTEM.DATEMODIFIED >= ${literal(start)} AND SYSTEM.DATEMODIFIED <= ${literal(end)}`;
}

/** The process ends when nobody listens. */
function execute(statement: string, program?: string): Observable<LocalFileEntry> {
  return defer(() => {
    const abort = new AbortController();
    const start = performance.now();
    log.debugLocal('Starting local file search');
    const result = getCommandLineResult(searchScript(statement), {
      signal: abort.signal,
      ...(program && { program }),
    });
    return from(result).pipe(
      mergeMap((value) => {
        log.debugLocal(`Finished native file search after ${performance.now() - start}`);
        return getParsedSearchResults(value);
      }),
      finalize(() => abort.abort()),
    );
  });
}
