import { decodeReferences } from '#runtime/text/decode-references.ts';
import { isProduct } from './is-product.ts';
import { keepPaths, nameOfCode } from './keep-as-written.ts';
import { type Format, formatTags, joinAlike, type Run, type RunLink } from './line-runs.ts';
import { unspacedLetter } from './unspaced-letter.ts';

/** A part of a line while it is read. */
interface Token {
  text: string;
  formats: Set<Format>;
  link?: RunLink;
  signs?: Signs | undefined;
  /** The mark goes when its end is found: a bracket, or a tag. */
  isOpening?: boolean;
}

/** Signs of formats that may still begin or end one. Those that don't are text. */
interface Signs {
  sign: string;
  canOpen: boolean;
  canClose: boolean;
  /** As they were written: some lengths don't fit each other. */
  length: number;
  before: string;
  after: string;
}

const tagFormats: ReadonlyMap<string, Format> = new Map(
  formatTags.map(([format, tag]) => [tag, format]),
);
const tagPattern = /<(\/?)([a-z]+)>/y;
const referencePattern = /&(?:#x[\da-f]{1,6}|#\d{1,7}|\w{2,31});/iy;
const plainText = /[^\\`&<[\]*_~=]+/y;
const titlePattern = /\s+(?:"((?:\\.|[^"\\])*)"|'((?:\\.|[^'\\])*)'|\(((?:\\.|[^()\\])*)\))/y;

/**
 * Reads one line of markdown as other programs do: code first, then links, then formats by the letters beside
 * their signs.
 */
export function readLine(written: string): Run[] {
  const line = keepPaths(written);
  const tokens: Token[] = [];
  /** Places of "[" and of tags that haven't found their end. */
  let brackets: number[] = [];
  const tags: { name: string; place: number }[] = [];
  const codeEnds = findCodeEnds(line);
  let place = 0;
  const add = (text: string, end: number, more?: Partial<Token>) => {
    const last = tokens.at(-1);
    const isSame = last && !last.signs && !last.isOpening && !last.link && last.formats.size === 0;
    if (isSame && !more) last.text += text;
    else tokens.push({ text, formats: new Set(), ...more });
    place = end;
  };
  const match = (pattern: RegExp): RegExpExecArray | null => {
    pattern.lastIndex = place;
    return pattern.exec(line);
  };

  while (place < line.length) {
    const letter = line[place] ?? '';
    const [plain] = match(plainText) ?? [];
    if (plain) {
      add(plain, place + plain.length);
      continue;
    }
    switch (letter) {
      case '\\': {
        const next = line[place + 1] ?? '';
        const isEscape = /[!-/:-@[-`{-~]/.test(next);
        add(isEscape ? next : letter, place + (isEscape ? 2 : 1));
        break;
      }
      case '`': {
        const length = countSigns(line, place);
        const end = codeEnds.get(length)?.find((found) => found > place);
        if (end === undefined) add(letter.repeat(length), place + length);
        else {
          const code = line.slice(place + length, end);
          const isPadded = /^ .*[^ ].* $/s.test(code) || /^ [^ ] $/.test(code);
          add(isPadded ? code.slice(1, -1) : code, end + length, { formats: new Set(['code']) });
        }
        break;
      }
      case '&': {
        const [reference = letter] = match(referencePattern) ?? [];
        add(decodeReferences(reference), place + reference.length);
        break;
      }
      case '<': {
        const [whole = letter, isEnd, name = ''] = match(tagPattern) ?? [];
        const format = tagFormats.get(name);
        if (!format) {
          add(letter, place + 1);
          break;
        }
        const open = isEnd ? tags.findLastIndex((tag) => tag.name === name) : -1;
        const [begun] = open < 0 ? [] : tags.splice(open);
        if (begun) {
          const [first, ...inside] = tokens.slice(begun.place);
          if (first) first.text = '';
          for (const token of inside) token.formats.add(format);
          place += whole.length;
        } else {
          if (!isEnd) tags.push({ name, place: tokens.length });
          add(whole, place + whole.length, { isOpening: !isEnd });
        }
        break;
      }
      case '[':
        brackets.push(tokens.length);
        add(letter, place + 1, { isOpening: true });
        break;
      case ']': {
        const open = brackets.pop();
        const address = open === undefined ? undefined : readAddress(line, place + 1);
        if (open === undefined || !address) {
          add(letter, place + 1);
          break;
        }
        const [first, ...words] = tokens.slice(open);
        if (first) first.text = '';
        applySigns(words);
        for (const word of words) {
          word.link = address.link;
          word.signs = undefined;
        }
        while ((tags.at(-1)?.place ?? -1) >= open) tags.pop();
        // There are no links within links.
        brackets = [];
        place = address.end;
        break;
      }
      default: {
        const length = countSigns(line, place);
        const signs = readSigns(line, place, length);
        add(letter.repeat(length), place + length, signs && { signs });
      }
    }
  }
  applySigns(tokens);
  return joinAlike(tokens);
}

/** Where runs of backticks begin, by their length. */
function findCodeEnds(line: string): Map<number, number[]> {
  const ends = new Map<number, number[]>();
  for (const { 0: signs, index } of line.matchAll(/`+/g)) {
    const known = ends.get(signs.length);
    if (known) known.push(index);
    else ends.set(signs.length, [index]);
  }
  return ends;
}

function countSigns(line: string, place: number): number {
  let end = place + 1;
  while (line[end] === line[place]) end += 1;
  return end - place;
}

/** Undefined when they are text in any case. */
function readSigns(line: string, place: number, length: number): Signs | undefined {
  const sign = line[place] ?? '';
  if ((sign === '~' || sign === '=') && length !== 2) return undefined;
  const before = [...line.slice(Math.max(0, place - 2), place)].at(-1) ?? ' ';
  const after = String.fromCodePoint(line.codePointAt(place + length) ?? 32);
  const [isAfterSpace, isBeforeSpace] = [/\s/.test(before), /\s/.test(after)];
  const [isAfterSign, isBeforeSign] = [/[\p{P}\p{S}]/u.test(before), /[\p{P}\p{S}]/u.test(after)];
  const isAtStart = !isBeforeSpace && (!isBeforeSign || isAfterSpace || isAfterSign);
  const isAtEnd = !isAfterSpace && (!isAfterSign || isBeforeSpace || isBeforeSign);
  // "**売上（2025年）**は" has no space that would end the bold words.
  const isBold = sign === '*' && length === 2;
  const canOpen =
    (isAtStart && (sign !== '_' || !isAtEnd || isAfterSign)) ||
    (isBold && isBeforeSign && unspacedLetter.test(before));
  const canClose =
    (isAtEnd && (sign !== '_' || !isAtStart || isBeforeSign)) ||
    (isBold && isAfterSign && unspacedLetter.test(after));
  return canOpen || canClose ? { sign, canOpen, canClose, length, before, after } : undefined;
}

/** Gives formats to what stands between signs that belong together. */
function applySigns(tokens: readonly Token[]): void {
  const waiting: Waiting[] = [];
  /** The last one that was looked at in vain, by the kind of the ending signs: lines may have thousands of both. */
  const seen = new Map<string, number>();
  for (const [place, token] of tokens.entries()) {
    const { signs } = token;
    if (!signs) continue;
    while (signs.canClose && token.text) {
      const kind = kindOf(signs);
      const open = findOpening(waiting, signs, seen.get(kind) ?? -1);
      const opening = waiting[open];
      if (!opening) {
        seen.set(kind, waiting.at(-1)?.place ?? -1);
        break;
      }
      const within = tokens.slice(opening.place + 1, place);
      const isDouble = opening.token.text.length > 1 && token.text.length > 1;
      const isName = () => nameOfCode.test(within.map(({ text }) => text).join(''));
      if (isDouble && signs.sign === '_' && isName()) break;
      waiting.length = open + 1;
      const format = formatOf(signs.sign, isDouble);
      for (const between of within) between.formats.add(format);
      for (const one of [opening.token, token]) one.text = one.text.slice(isDouble ? 2 : 1);
      if (!opening.token.text) waiting.pop();
    }
    if (signs.canOpen && token.text) waiting.push({ place, token, signs });
  }
}

/** Signs that may still begin a format. */
interface Waiting {
  place: number;
  token: Token;
  signs: Signs;
}

/** The nearest one behind a place that belongs to the ending signs, or -1. */
function findOpening(waiting: readonly Waiting[], signs: Signs, behind: number): number {
  for (let index = waiting.length - 1; index >= 0; index -= 1) {
    const other = waiting[index];
    if (!other || other.place <= behind) break;
    if (isPair(other.signs, signs)) return index;
  }
  return -1;
}

/** Ending signs of one kind belong to the same others. */
function kindOf({ sign, length, canOpen, after }: Signs): string {
  // Only these letters make products.
  const factor = after < '\x80' ? after : '';
  return [sign, length > 1, length % 3, canOpen, factor].join();
}

/** Signs that could both begin and end a format must not add up to three. */
function isPair(opening: Signs, closing: Signs): boolean {
  if (opening.sign !== closing.sign) return false;
  const isBold = opening.length > 1 && closing.length > 1;
  if (opening.sign === '*' && isProduct(opening.before, closing.after, isBold)) return false;
  const isEither = opening.canClose || closing.canOpen;
  const isOdd = opening.length % 3 !== 0 || closing.length % 3 !== 0;
  return !(isEither && isOdd && (opening.length + closing.length) % 3 === 0);
}

function formatOf(sign: string, isDouble: boolean): Format {
  if (sign === '~') return 'strikethrough';
  if (sign === '=') return 'highlight';
  return isDouble ? 'bold' : 'italic';
}

/** What stands in parentheses behind the words of a link. */
function readAddress(line: string, start: number): { link: RunLink; end: number } | undefined {
  if (line[start] !== '(') return undefined;
  let place = start + 1;
  const skipSpaces = () => {
    while (/\s/.test(line[place] ?? '')) place += 1;
  };
  skipSpaces();
  const url = readDestination(line, place);
  if (!url) return undefined;
  place = url.end;
  titlePattern.lastIndex = place;
  const [whole = '', ...titles] = titlePattern.exec(line) ?? [];
  place += whole.length;
  skipSpaces();
  if (line[place] !== ')') return undefined;
  const title = titles.find((found) => found !== undefined);
  return {
    link: { url: readEscapes(url.text), ...(title !== undefined && { title: readEscapes(title) }) },
    end: place + 1,
  };
}

const bracketedDestination = /<((?:\\.|[^<>\\])*)>/y;
/** More parentheses within each other than any address has. */
const deepest = 32;

function readDestination(line: string, start: number): { text: string; end: number } | undefined {
  if (line[start] === '<') {
    bracketedDestination.lastIndex = start;
    const [whole, text = ''] = bracketedDestination.exec(line) ?? [];
    return whole === undefined ? undefined : { text, end: start + whole.length };
  }
  let depth = 0;
  let end = start;
  for (; end < line.length && !/\s/.test(line[end] ?? ''); end += 1) {
    if (line[end] === '\\' && /[!-/:-@[-`{-~]/.test(line[end + 1] ?? '')) end += 1;
    else if (line[end] === '(') depth += 1;
    else if (line[end] === ')') depth -= 1;
    if (depth < 0) break;
    if (depth > deepest) return undefined;
  }
  return depth > 0 ? undefined : { text: line.slice(start, end), end };
}

function readEscapes(text: string): string {
  return text.replace(
    /\\([!-/:-@[-`{-~])|&[#\w]+;/g,
    (whole, escaped?: string) => escaped ?? decodeReferences(whole),
  );
}
