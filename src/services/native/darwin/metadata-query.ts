import { spawn } from 'node:child_process';
import { Observable } from 'rxjs';

export interface MetadataQuery {
  /** The conditions in the language of the system's index. */
  query: string;
  attributes: readonly string[];
  /** Folders to look in; all when absent. */
  folders?: readonly string[];
  limit?: number;
}

/** What the index knows of one item. Lists are told as such, and what it doesn't know as null. */
export interface MetadataHit {
  path: string;
  attributes: ReadonlyMap<string, string | readonly string[] | null>;
}

/** Asks the system's index, which gives hits as it finds them. It stops when nobody listens. */
export function queryMetadata(
  mdfind: string,
  { query, attributes, folders = [], limit = Number.POSITIVE_INFINITY }: MetadataQuery,
): Observable<MetadataHit> {
  return new Observable((subscriber) => {
    const args = [
      '-0',
      ...folders.flatMap((folder) => ['-onlyin', folder]),
      ...attributes.flatMap((attribute) => ['-attr', attribute]),
      query,
    ];
    const child = spawn(mdfind, args, { stdio: ['ignore', 'pipe', 'pipe'] });
    let output = '';
    let problem = '';
    let count = 0;
    child.stdout.setEncoding('utf8').on('data', (text: string) => {
      const records = (output + text).split('\0');
      output = records.pop() ?? '';
      for (const record of records.filter(Boolean)) {
        if (subscriber.closed) return;
        subscriber.next(readHit(record, attributes));
        if (++count >= limit) subscriber.complete();
      }
    });
    child.stderr.setEncoding('utf8').on('data', (text: string) => {
      problem += text;
    });
    child.once('error', (error) => subscriber.error(error));
    child.once('close', (code) => {
      if (code === 0) subscriber.complete();
      else subscriber.error(new Error(`The system's search failed. ${problem}`.trim()));
    });
    return () => child.kill();
  });
}

/** A record is the path, and then each attribute after three blanks and before " = ". */
function readHit(record: string, attributes: readonly string[]): MetadataHit {
  const values = new Map<string, string | readonly string[] | null>();
  let rest = record;
  // From the end, since a path may hold anything.
  for (const attribute of attributes.toReversed()) {
    const mark = `   ${attribute} = `;
    const start = rest.lastIndexOf(mark);
    values.set(attribute, start < 0 ? null : readValue(rest.slice(start + mark.length)));
    if (start >= 0) rest = rest.slice(0, start);
  }
  return { path: rest, attributes: values };
}

function readValue(text: string): string | readonly string[] | null {
  if (text === '(null)') return null;
  const [, list] = /^\(\n([\s\S]*)\n\)$/.exec(text) ?? [];
  if (list === undefined) return text;
  return list.split(',\n').map((item) =>
    item
      .trim()
      .replace(/^"([\s\S]*)"$/, '$1')
      .replaceAll(/\\(["\\])/g, '$1'),
  );
}
