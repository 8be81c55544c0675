import Papa from 'papaparse';

/** The first one wins of those that fit as well. Commas come last: they also stand in numbers, "12,50;3,20". */
const delimiters = ['\t', ';', '|', ','];
const comparedRows = 50;
/** Letters. The library looks through all that it gets. */
const comparedLength = 100_000;

/**
 * What parts the values of a table: the sign that gives most rows the same number of them. Banks and bookkeepers write
 * lines of another kind above their tables.
 */
export function findDelimiter(text: string): string {
  // What stands between quotes parts nothing.
  const start = text.slice(0, comparedLength).replace(/"[^"]*"/g, '""');
  let best = { delimiter: ',', rows: 0 };
  for (const delimiter of delimiters) {
    const { data } = Papa.parse<string[]>(start, {
      delimiter,
      preview: comparedRows,
      skipEmptyLines: true,
    });
    const counts = new Map<number, number>();
    for (const { length } of data) {
      if (length > 1) counts.set(length, (counts.get(length) ?? 0) + 1);
    }
    const rows = Math.max(0, ...counts.values());
    if (rows > best.rows) best = { delimiter, rows };
  }
  return best.delimiter;
}
