import { moveSigns, strike } from '../../files/documents/looks-in-text.ts';

/** Groups that hold no words of the text, by the control word that begins them. */
const silentGroups =
  /^\\(?:\*|(?:fonttbl|colortbl|stylesheet|info|pict|object|listtable|listoverridetable|xe|tc|shprslt)(?![a-z]))/;
/** What stands elsewhere on the page: letterheads, notes and boxes. */
const placedGroups = /^(?:\\\*)?\\(header|footer|footnote|shptxt|listtext|pntext)([flr]?)(?![a-z])/;
const otherPictures = /^\\(?:shprslt|nonshppict|\*\\listpicture)/;
const pageNumbers = /^\\\*\\fldinst[^}]*\b(?:PAGE|NUMPAGES|SECTIONPAGES)\b/;

const characters: Readonly<Record<string, string>> = {
  par: '\n',
  line: '\n',
  row: '\n',
  nestrow: '\n',
  sect: '\n',
  page: '\n',
  column: '\n',
  tab: '\t',
  cell: '\t',
  nestcell: '\t',
  emspace: ' ',
  enspace: ' ',
  emdash: '—',
  endash: '–',
  bullet: '•',
  lquote: '‘',
  rquote: '’',
  ldblquote: '“',
  rdblquote: '”',
};

const symbols: Readonly<Record<string, string>> = {
  '\\': '\\',
  '{': '{',
  '}': '}',
  '~': ' ',
  // "A-101" isn't A101.
  _: '\u2011',
};

/** How the letters of a font are written, by the number that files have for its country. */
const encodings: Readonly<Record<string, string>> = {
  0: 'windows-1252',
  77: 'macintosh',
  128: 'shift_jis',
  129: 'euc-kr',
  134: 'gbk',
  136: 'big5',
  161: 'windows-1253',
  162: 'windows-1254',
  163: 'windows-1258',
  177: 'windows-1255',
  178: 'windows-1256',
  186: 'windows-1257',
  204: 'windows-1251',
  222: 'windows-874',
  238: 'windows-1250',
};

/** By the number of a code page that Windows has for a country. */
const codePages: Readonly<Record<string, string>> = {
  874: 'windows-874',
  932: 'shift_jis',
  936: 'gbk',
  949: 'euc-kr',
  950: 'big5',
  10000: 'macintosh',
  65001: 'utf-8',
};

/** What holds until the end of a group. */
interface Group {
  isSilent: boolean;
  /** How many characters follow a Unicode one, for programs that don't know it. */
  fallback: number;
  encoding: string;
  /** Somebody has proposed to delete it, or nobody is to see it. */
  isDeleted: boolean;
  isHidden: boolean;
  isStruck: boolean;
  height: 'sup' | 'sub' | undefined;
  isInTable: boolean;
  isInList: boolean;
  /** It holds a field with the number of a page. Those of the file are others than ours. */
  isPageNumber: boolean;
  /** Where its words go. */
  part: Part;
  /** What the group says of a picture, whose bytes it writes as figures. */
  picture: { isKnown: boolean; figures: string[] } | undefined;
  /** Pictures for other programs, which stand there twice, and those of lists. */
  hasOtherPictures: boolean;
}

interface Part {
  text: string;
  hasPageNumber: boolean;
}

/** Stands in a text where a picture does. No font has these signs. */
const pictureSigns = { first: 0xe100, count: 1000 };

/** Takes the signs of pictures out of a line, and gives the places of these in the list. */
export function splitPictures(line: string): { words: string; places: number[] } {
  const places: number[] = [];
  const words = line.replace(/[\ue100-\ue4e7]/g, (sign) => {
    places.push(sign.charCodeAt(0) - pictureSigns.first);
    return '';
  });
  return { words, places };
}

/**
 * The words of a document in the Rich Text Format, its letterhead above them and its notes below. Tabs stand between
 * the cells of a table, and what doesn't count any more is struck.
 *
 * @param pictures takes the pictures. The text then has signs where they stand, for `splitPictures`.
 */
export function readRichText(file: Uint8Array, pictures?: Uint8Array[]): string {
  const source = Buffer.from(file).toString('latin1');
  const usual = readUsualEncoding(source);
  const fonts = readFonts(source, usual);
  const first = fonts.get(/\\deff(\d+)/.exec(source)?.[1] ?? '') ?? usual;
  const decoders = new Map<string, TextDecoder>();
  const body = createPart();
  const margins = new Map<string, Part>();
  const notes: Part[] = [];

  const groups: Group[] = [
    {
      isSilent: false,
      fallback: 1,
      encoding: first,
      isDeleted: false,
      isHidden: false,
      isStruck: false,
      height: undefined,
      isInTable: false,
      isInList: false,
      isPageNumber: false,
      part: body,
      picture: undefined,
      hasOtherPictures: false,
    },
  ];
  let group = groups[0] as Group;
  /** Characters to pass over: they stand in for one that was written already. */
  let skipped = 0;
  const write = (text: string) => {
    if (group.isSilent || group.isDeleted || group.isHidden) return;
    const placed = group.height ? moveSigns(text, group.height) : text;
    group.part.text += group.isStruck ? strike(placed) : placed;
  };
  const writeBytes = (letters: string) => {
    const rest = letters.slice(skipped);
    skipped = Math.max(0, skipped - letters.length);
    if (!rest || group.isSilent) return;
    const decoder = decoders.get(group.encoding) ?? new TextDecoder(group.encoding);
    decoders.set(group.encoding, decoder);
    // Letters of the Far East have two bytes, each written by itself.
    write(decoder.decode(Buffer.from(rest, 'latin1'), { stream: true }));
  };
  const beginLine = (part: Part) => {
    if (part.text && !part.text.endsWith('\n')) part.text += '\n';
  };

  const beginGroup = (start: string) => {
    const outer = group;
    group = {
      ...outer,
      isSilent: outer.isSilent || silentGroups.test(start),
      hasOtherPictures: outer.hasOtherPictures || otherPictures.test(start),
      picture: undefined,
    };
    groups.push(group);
    const [, place = '', pages = ''] = placedGroups.exec(start) ?? [];
    if (pageNumbers.test(start)) {
      outer.isPageNumber = true;
      outer.part.hasPageNumber = true;
    } else if (outer.isPageNumber && start.startsWith('\\fldrslt')) group.isSilent = true;
    else if (place === 'listtext' || place === 'pntext') group.isInList = true;
    else if (place === 'shptxt') {
      group.isSilent = false;
      beginLine(group.part);
    } else if (place === 'footnote' && !outer.isSilent) {
      Object.assign(group, { isSilent: false, isInTable: false, isInList: false });
      write(`[${notes.length + 1}]`);
      group.part = createPart();
      notes.push(group.part);
    } else if (place === 'header' || place === 'footer') {
      group.part = createPart();
      // Later sections mostly repeat that of the first.
      if (!group.isSilent && !margins.get(place + pages)?.text.trim()) {
        margins.set(place + pages, group.part);
      }
    }
  };
  const endGroup = () => {
    const [ended] = groups.length > 1 ? groups.splice(-1) : [];
    group = groups.at(-1) as Group;
    skipped = 0;
    if (ended?.picture?.isKnown && pictures && pictures.length < pictureSigns.count) {
      const sign = pictures.push(Buffer.from(ended.picture.figures.join(''), 'hex')) - 1;
      if (!ended.isDeleted) ended.part.text += String.fromCharCode(pictureSigns.first + sign);
    }
    // The end of a box.
    if (ended && !ended.isSilent && group.isSilent) beginLine(ended.part);
  };

  const obey = (word: string, number: string | undefined) => {
    const isOn = number !== '0';
    switch (word) {
      case 'u':
        skipped = 0;
        // Numbers from 32768 on are written as negative ones.
        write(readSign(Number(number) & 0xffff, group.isInList));
        skipped = group.fallback;
        break;
      case 'uc':
        group.fallback = Number(number);
        break;
      case 'f':
        group.encoding = fonts.get(number ?? '') ?? usual;
        break;
      case 'plain':
        Object.assign(group, { isDeleted: false, isHidden: false, isStruck: false });
        group.height = undefined;
        group.encoding = first;
        break;
      case 'deleted':
        group.isDeleted = isOn;
        break;
      case 'v':
        group.isHidden = isOn;
        break;
      case 'strike':
      case 'striked':
        group.isStruck = isOn;
        break;
      case 'super':
        group.height = isOn ? 'sup' : undefined;
        break;
      case 'sub':
        group.height = isOn ? 'sub' : undefined;
        break;
      case 'nosupersub':
        group.height = undefined;
        break;
      case 'pict':
        if (!group.hasOtherPictures) group.picture = { isKnown: false, figures: [] };
        break;
      case 'pngblip':
      case 'jpegblip':
        if (group.picture) group.picture.isKnown = true;
        break;
      case 'pard':
        group.isInTable = false;
        break;
      case 'intbl':
        group.isInTable = true;
        break;
      default: {
        const character = characters[word];
        if (!character) break;
        // What follows in the cell, or after the number in the list, stands in the same line.
        const isWithin =
          (/^(?:par|line)$/.test(word) && group.isInTable) || (word === 'tab' && group.isInList);
        write(isWithin ? ' ' : character);
      }
    }
  };

  const tokens = /([{}])|\\'([\da-f]{2})|\\([a-z]+)(-?\d+)? ?|\\(.)|[\r\n]+|([^\\{}\r\n]+)/gis;
  for (const match of source.matchAll(tokens)) {
    const [, brace, code, word, number, symbol, letters] = match;
    if (brace === '{') beginGroup(source.slice(match.index + 1, match.index + 200));
    else if (brace) endGroup();
    else if (code) writeBytes(String.fromCharCode(Number.parseInt(code, 16)));
    else if (word) obey(word, number);
    // Some programs end paragraphs so.
    else if (symbol === '\n' || symbol === '\r') obey('par', undefined);
    else if (symbol) write(symbols[symbol] ?? '');
    else if (letters && group.picture) group.picture.figures.push(letters.trim());
    else if (letters) writeBytes(letters);
  }

  const margin = (place: string) =>
    ['f', '', 'r']
      .map((pages) => margins.get(place + pages))
      // "Page 1 of 3" says nothing more.
      .filter(
        (part) => !part?.hasPageNumber || (part.text.match(/[\p{L}\p{N}]+/gu) ?? []).length > 2,
      )
      .find((part) => part?.text.trim())
      ?.text.trim();
  const lines = [
    margin('header'),
    body.text.trim(),
    ...notes.map(({ text }, place) => `${place + 1}. ${text.trim()}`),
    margin('footer'),
  ];
  return lines.filter(Boolean).join('\n').replace(/\t\n/g, '\n').trim();
}

const createPart = (): Part => ({ text: '', hasPageNumber: false });

/** Dots before entries of lists mostly come from fonts that have nothing but signs. */
const readSign = (code: number, isInList: boolean) =>
  isInList && code >= 0xf000 && code <= 0xf0ff ? '•' : String.fromCharCode(code);

/** Of what names no country of its own. */
function readUsualEncoding(source: string): string {
  const [, page = ''] = /\\ansicpg(\d+)/.exec(source) ?? [];
  if (/^125\d$/.test(page)) return `windows-${page}`;
  return codePages[page] ?? (/^\{\\rtf\d*\\mac\b/.test(source) ? 'macintosh' : 'windows-1252');
}

function readFonts(source: string, usual: string): Map<string, string> {
  const fonts = source.matchAll(/\\f(\d+)(?:\\(?!fcharset)[a-z]+-?\d* ?)*\\fcharset(\d+)/g);
  return new Map(
    Array.from(fonts, ([, font = '', country = '']) => [font, encodings[country] ?? usual]),
  );
}
