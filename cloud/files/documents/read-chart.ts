import { format } from 'numfmt';

/**
 * What a chart of a document shows, as lines whose values are parted by tabs: its title, the names of its rows of
 * figures, then those of each place. Only its program can draw it.
 */
export function readChart(markup: string): string[] {
  const rows = elementsOf(markup, 'ser').map((series) => ({
    name: readPoints(partOf(series, 'tx')).join(' '),
    places: readPoints(partOf(series, 'cat') || partOf(series, 'xVal')),
    values: readPoints(partOf(series, 'val') || partOf(series, 'yVal')),
  }));
  const title = Array.from(
    partOf(markup.replace(/<c:plotArea[\s\S]*/, ''), 'title').matchAll(/<a:t>([^<]*)<\/a:t>/g),
    ([, words = '']) => words,
  ).join('');
  const names = rows.some(({ name }) => name) ? [['', ...rows.map(({ name }) => name)]] : [];
  const count = Math.max(0, ...rows.map(({ values }) => values.length));
  const places = rows.find((row) => row.places.length > 0)?.places ?? [];
  const lines = Array.from({ length: count }, (_, place) => [
    places[place] ?? String(place + 1),
    ...rows.map(({ values }) => values[place] ?? ''),
  ]);
  return [...(title ? [title] : []), ...[...names, ...lines].map((cells) => cells.join('\t'))];
}

/** The values that the program has noted for the chart, written as it shows them. */
function readPoints(part: string): string[] {
  const code = /<c:formatCode>([^<]*)</.exec(part)?.[1] ?? 'General';
  const isNumber = /<c:num(?:Cache|Lit)>/.test(part);
  const points: string[] = [];
  // Each level of names that stand above others has its own. The first one is the nearest.
  const [level = part] = elementsOf(part, 'lvl');
  for (const [, index, value = ''] of level.matchAll(
    /<c:pt\s[^>]*?idx="(\d{1,4})"[^>]*>\s*<c:v>([^<]*)</g,
  )) {
    points[Number(index)] = isNumber ? writeNumber(code, value) : value;
  }
  if (points.length === 0) return elementsOf(part, 'v');
  return Array.from(points, (value) => value ?? '');
}

function writeNumber(code: string, value: string): string {
  try {
    return format(code.replaceAll('&quot;', '"'), Number(Number(value).toPrecision(12))).trim();
  } catch {
    return value;
  }
}

const elementsOf = (markup: string, name: string) =>
  Array.from(
    markup.matchAll(new RegExp(`<c:${name}(?:\\s[^>]*)?>([\\s\\S]*?)</c:${name}>`, 'g')),
    ([, content = '']) => content,
  );

const partOf = (markup: string, name: string) => elementsOf(markup, name)[0] ?? '';
