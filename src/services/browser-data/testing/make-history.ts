import { DatabaseSync } from 'node:sqlite';

/** Address, title and the time of the last visit, which is the browser's own. */
export type VisitedPage = readonly [url: string, title: string, visitedAt: bigint];

/** Writes a history of Chrome's, as Chromium makes it. */
export function makeHistory(file: string, pages: readonly VisitedPage[]): void {
  using database = new DatabaseSync(file);
  database.exec(schema);
  const add = database.prepare('INSERT INTO urls (url, title, last_visit_time) VALUES (?, ?, ?)');
  database.exec('BEGIN');
  for (const page of pages) add.run(...page);
  database.exec('COMMIT');
}

const schema = `
  CREATE TABLE urls (
    id INTEGER PRIMARY KEY AUTOINCREMENT, url LONGVARCHAR, title LONGVARCHAR,
    visit_count INTEGER DEFAULT 0 NOT NULL, typed_count INTEGER DEFAULT 0 NOT NULL,
    last_visit_time INTEGER NOT NULL, hidden INTEGER DEFAULT 0 NOT NULL
  );
`;
