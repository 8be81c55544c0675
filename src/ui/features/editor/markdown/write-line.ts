import { isProduct } from '#runtime/text/markdown/is-product.ts';
import {
  type Format,
  formatTags,
  joinAlike,
  type Run,
  type RunLink,
} from '#runtime/text/markdown/line-runs.ts';

const boldItalic = 'bold italic';
const bothFormats = ['bold', 'italic'] as const;

/** Writes one line of a text in markdown, so that it is read again as it was. */
export function writeLine(runs: readonly Run[]): string {
  return joinPieces(nest(joinLinks(joinAlike(runs).flatMap(splitSpaces)), new Set()));
}

/** What has formats as a whole: a run, or a link with its own runs. */
interface Item {
  formats: ReadonlySet<Format>;
  isSpace: boolean;
  write(applied: ReadonlySet<Format>): string;
}

/** Beginning and end of a format, or text that is written already. */
type Piece = string | Mark;

interface Mark {
  format: Format | typeof boldItalic;
  end?: Mark;
}

/** Spaces at the edge of a text stand alone: signs of formats must touch a letter. */
function splitSpaces(run: Run): Run[] {
  if (run.formats.has('code')) return [run];
  return (run.text.match(/^\s+|\s+$|\S(?:.*\S)?/gs) ?? []).map((text) => ({ ...run, text }));
}

function joinLinks(runs: readonly Run[]): Item[] {
  const items: Item[] = [];
  for (let place = 0; place < runs.length; ) {
    const { link } = runs[place] as Run;
    const end = link
      ? runs.findIndex((run, index) => index > place && run.link !== link)
      : place + 1;
    const parts = runs.slice(place, end < 0 ? undefined : end);
    const plain = parts.map((part) => ({
      formats: part.formats,
      isSpace: !part.formats.has('code') && !part.text.trim(),
      write: () => writeText(part),
    }));
    items.push(
      ...(link
        ? [
            {
              formats: new Set(
                [...(parts[0]?.formats ?? [])].filter((format) =>
                  parts.every(({ formats }) => formats.has(format)),
                ),
              ),
              isSpace: false,
              write: (applied: ReadonlySet<Format>) =>
                `[${joinPieces(nest(plain, applied))}](${writeAddress(link)})`,
            },
          ]
        : plain),
    );
    place += parts.length;
  }
  return items;
}

/** Formats end in the opposite order of their beginnings. */
function nest(items: readonly Item[], applied: ReadonlySet<Format>): Piece[] {
  const pieces: Piece[] = [];
  for (let place = 0; place < items.length; ) {
    const item = items[place] as Item;
    const open = formatTags.flatMap(([format, , signs]) => {
      if (!item.formats.has(format) || applied.has(format) || (signs && item.isSpace)) return [];
      let end = place + 1;
      for (let next = end; items[next]?.formats.has(format); next += 1) {
        if (!signs || !items[next]?.isSpace) end = next + 1;
      }
      return { format, end };
    });
    const [widest] = open.toSorted((one, other) => other.end - one.end);
    if (!widest) {
      pieces.push(item.write(applied));
      place += 1;
      continue;
    }
    const { end } = widest;
    const ends = open.flatMap((other) => (other.end === end ? other.format : []));
    const isBoth = ends.includes('bold') && ends.includes('italic');
    const inside = new Set<Format>([...applied, ...(isBoth ? bothFormats : [widest.format])]);
    const mark: Mark = { format: isBoth ? boldItalic : widest.format };
    mark.end = { format: mark.format };
    pieces.push(mark, ...nest(items.slice(place, end), inside), mark.end);
    place = end;
  }
  return pieces;
}

function joinPieces(pieces: readonly Piece[]): string {
  const written = new Map<Mark, string>();
  for (const [start, mark] of pieces.entries()) {
    if (typeof mark === 'string' || !mark.end) continue;
    const end = pieces.indexOf(mark.end);
    const edges = [
      { outside: pieces[start - 1], inside: pieces[start + 1] },
      { outside: pieces[end + 1], inside: pieces[end - 1] },
    ].map(({ outside, inside }, isEnd) => ({
      outside: signBeside(outside, !isEnd),
      inside: signBeside(inside, Boolean(isEnd)),
      hasStar: [outside, inside].some(
        (piece) => typeof piece === 'object' && written.get(piece)?.includes('*'),
      ),
    }));
    const [opening, closing] = findSigns(mark.format, edges);
    written.set(mark, opening).set(mark.end, closing);
  }
  return pieces.map((piece) => (typeof piece === 'string' ? piece : written.get(piece))).join('');
}

/** The letter of a neighbour that touches a format; that of another format counts as a sign. */
function signBeside(piece: Piece | undefined, isLast: boolean): string {
  if (piece === undefined) return ' ';
  if (typeof piece !== 'string') return '*';
  const letters = [...piece];
  return (isLast ? letters.at(-1) : letters[0]) ?? ' ';
}

interface Edge {
  outside: string;
  inside: string;
  /** A star stands there already. */
  hasStar: boolean;
}

/** What may stand outside when a sign stands inside. */
const besideSigns = /[\s!-/:-@[-`{-~]/;

function findSigns(
  format: Mark['format'],
  edges: readonly Edge[],
): [opening: string, closing: string] {
  const [before, after] = edges.map(({ outside }) => outside);
  // Between factors the signs would be those of a product.
  const isFactor = isProduct(before ?? '', after ?? '', format !== 'italic');
  const isReadable =
    !isFactor &&
    edges.every(
      ({ outside, inside }) => !/[\p{P}\p{S}]/u.test(inside) || besideSigns.test(outside),
    );
  const hasStar = edges.some((edge) => edge.hasStar);
  // Signs of equality are no signs of a format by themselves.
  const isEqual = edges.some(({ outside, inside }) => outside === '=' || inside === '=');
  if (format === boldItalic) {
    return isReadable && !hasStar ? ['***', '***'] : ['<strong><em>', '</em></strong>'];
  }
  const [, tag, signs] = formatTags.find(([name]) => name === format) ?? [];
  if (signs && isReadable && !(hasStar && signs.includes('*')) && !(isEqual && signs === '=='))
    return [signs, signs];
  const isAlone = edges.every(({ outside }) => besideSigns.test(outside));
  if (format === 'italic' && isReadable && isAlone) return ['_', '_'];
  return [`<${tag}>`, `</${tag}>`];
}

function writeText({ text, formats, link }: Run): string {
  if (formats.has('code')) return writeCode(text);
  if (link) return text.replace(ambiguousInLinks, '\\$&');
  // In formulas such as "x_{i}", it could only end an italic text.
  const written = escapeText(text);
  return formats.has('italic') ? written : written.replace(/(?<=[\p{L}\p{N}])\\_(?=\{)/gu, '_');
}

/** The signs around it are longer than all within. */
function writeCode(text: string): string {
  const longest = Math.max(0, ...(text.match(/`+/g) ?? []).map(({ length }) => length));
  const fence = '`'.repeat(longest + 1);
  const isPadded = !text || text.includes('`') || /^\s.*\s$/s.test(text);
  return isPadded ? `${fence} ${text} ${fence}` : fence + text + fence;
}

/** Only what would be read as more than a text: "[1]" and "a_b" reach the assistant and other programs as they are. */
export function escapeText(text: string): string {
  return text.replace(ambiguousSigns, '\\$&');
}

/**
 * Signs mean nothing in names such as "a_b", and between spaces, nor does a backslash before a letter, unless it
 * belongs to the path of a file: two of them would begin one.
 */
const ambiguousSigns =
  /(?<=[:\\])\\|\\(?![\p{L}\p{N}\s])|[`~]|(?<![\p{L}\p{N}]_*)_|_(?!_*[\p{L}\p{N}])|(?<!\S )\*|\*(?! )|\](?=\()|<(?=[a-z/!?])|&(?=#?\w+;)|==(?=\S|$)/giu;
const ambiguousInLinks = new RegExp(`${ambiguousSigns.source}|[[\\]]`, 'giu');

/** Signs of formats in two addresses would make a format of all between them. */
function writeAddress({ url, title }: RunLink): string {
  const about = title ? ` "${escapeReferences(title).replace(/[\\"]/g, '\\$&')}"` : '';
  const text = escapeReferences(url);
  if (url && !/\s/.test(url)) return text.replace(/^<|[\\()*]|~~|==/g, '\\$&') + about;
  const bracketed = text.replace(/[\\<>]/g, '\\$&');
  return `<${bracketed.replaceAll('\r', '&#13;').replaceAll('\n', '&#10;')}>${about}`;
}

function escapeReferences(text: string): string {
  return text.replace(/&(?=#?\w+;)/g, '&#38;');
}
