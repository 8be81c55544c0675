import { unzipSync } from 'fflate';
import { decodeReferences } from '#runtime/text/decode-references.ts';
import { attributeOf, readOfficeMarkup } from '#runtime/text/office/office-markup.ts';
import { CloudError } from '../../cloud-error.ts';
import { moveSigns, strike } from '../../files/documents/looks-in-text.ts';
import { readChart } from '../../files/documents/read-chart.ts';

/** Bytes after unpacking: a small archive may hold an endless one. */
const unpackedLimit = 100_000_000;

export interface Slide {
  /** Its title first. Tabs stand between the cells of a table. What doesn't count any more is struck. */
  text: string;
  /** What its author wants to say beside it; "" for most. */
  notes: string;
  /** Its author leaves it out when the others are shown. */
  isHidden: boolean;
  /** Where its pictures lie in the file. */
  pictures: string[];
}

export function readPresentation(file: Uint8Array): Slide[] {
  let size = 0;
  const parts = unzipSync(file, {
    filter({ name, originalSize }) {
      const isWanted =
        /^ppt\/(presentation\.xml|_rels\/.+|slides\/[^/]+\.xml|slides\/_rels\/.+|(?:diagrams\/data|charts\/chart|notesSlides\/notesSlide)[^/]*\.xml)$/.test(
          name,
        );
      if (isWanted) size += originalSize;
      if (size > unpackedLimit) throw new CloudError('file_too_large', 413);
      return isWanted;
    },
  });
  const read = (name: string) => readOfficeMarkup(parts[name]);
  const targetsOf = (name: string) =>
    new Map(
      [...read(name).matchAll(/<Relationship\b[^>]*>/g)].map(([tag]) => [
        attributeOf(tag, 'Id'),
        attributeOf(tag, 'Target').replace(/^\/?ppt\//, ''),
      ]),
    );
  const targets = targetsOf('ppt/_rels/presentation.xml.rels');
  // Slides stand in the order of the list, not of their names.
  return [...read('ppt/presentation.xml').matchAll(/<p:sldId\b[^>]*>/g)].map(([tag]) => {
    const target = targets.get(attributeOf(tag, 'r:id')) ?? '';
    const markup = read(`ppt/${target}`);
    const others = targetsOf(`ppt/${target.replace(/[^/]*$/, '_rels/$&.rels')}`);
    const partOf = (id: string | undefined) => {
      const file = others.get(id ?? '');
      return file ? [`ppt/${file.replace(/^\.\.\//, '')}`] : [];
    };
    // The words of diagrams lie in files of their own.
    const diagrams = [...markup.matchAll(/<dgm:relIds\s[^>]*?r:dm="([^"]*)"/g)]
      .flatMap(([, id]) => partOf(id).map(read))
      .join('');
    const charts = [...markup.matchAll(/<c:chart\s[^>]*?r:id="([^"]*)"/g)]
      .flatMap(([, id]) => partOf(id).map(read))
      .flatMap(readChart);
    const text = [textOfSlide(markup + diagrams), ...charts.map(decodeReferences)]
      .filter(Boolean)
      .join('\n');
    const pictures = [...markup.matchAll(/<p:pic[\s>][\s\S]*?<\/p:pic>/g)].flatMap(([picture]) =>
      partOf(/<a:blip\s[^>]*?r:embed="([^"]*)"/.exec(picture)?.[1]),
    );
    const isHidden = /<p:sld(?=\s)[^>]*?\sshow="(?:0|false)"/.test(markup);
    const notes = [...others.values()].find((name) => name.includes('notesSlides/'));
    return {
      text,
      notes: readNotes(read(`ppt/${notes?.replace(/^\.\.\//, '')}`)),
      isHidden,
      pictures,
    };
  });
}

/** What lies in front of others stands behind them in the file, titles too. */
const title =
  /<p:sp(?:\s[^>]*)?>(?:(?!<\/p:sp>)[\s\S])*?<p:ph\s[^>]*?type="(?:ctrTitle|title)"[\s\S]*?<\/p:sp>/;

/** Beside them, the page has a number, a date and a small picture of the slide. */
const readNotes = (markup: string) =>
  textOfSlide(
    (markup.match(/<p:sp(?:\s[^>]*)?>[\s\S]*?<\/p:sp>/g) ?? [])
      .filter((shape) => /<p:ph\s[^>]*?type="body"/.test(shape))
      .join(''),
  );

function textOfSlide(markup: string): string {
  const [first = ''] = title.exec(markup) ?? [];
  const pieces = (first + markup.replace(first, '')).matchAll(
    /<a:t(?:\s[^>]*)?>([^<]*)<\/a:t>|<a:(?:r|rPr|fld)(?=[\s/>])([^>]*)>|<(\/a:p|a:br|a:tc|\/a:tc|\/a:tr)\b/g,
  );
  let text = '';
  let isInCell = false;
  let looks = '';
  for (const [, words, ofRun, tag] of pieces) {
    if (words !== undefined) text += writeAs(looks, decodeReferences(words));
    else if (ofRun !== undefined) looks = ofRun;
    else if (tag === '/a:tr') text = text.replace(/\t$/, '\n');
    else if (tag === '/a:tc') text = `${text.replace(/ +$/, '')}\t`;
    else if (tag !== 'a:tc') text += isInCell ? ' ' : '\n';
    if (tag?.endsWith('a:tc')) isInCell = tag === 'a:tc';
  }
  // The first and the last cell of a table may be empty.
  return text.replace(/\n{2,}/g, '\n').replace(/^[\n ]+|[\n ]+$/g, '');
}

function writeAs(looks: string, words: string): string {
  const [, below, height] = /\sbaseline="(-?)([1-9])/.exec(looks) ?? [];
  const placed = height ? moveSigns(words, below ? 'sub' : 'sup') : words;
  return /\sstrike="(?:sng|dbl)Strike"/.test(looks) ? strike(placed) : placed;
}

/** Records of the old form that hold text: their types, and how they write it. */
const textRecords = new Map([
  [0x0fa0, new TextDecoder('utf-16le')],
  [0x0fa8, new TextDecoder('windows-1252')],
]);

/**
 * The texts of a presentation from before 2007. They are looked for by the heads of their records,
 * without the file system around them: programs save them in one piece.
 */
export function readOldPresentation(file: Uint8Array): string {
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength);
  if (file.length < 512 || view.getUint32(0) !== 0xd0cf11e0)
    throw new CloudError('unreadable_file');
  const texts = new Set<string>();
  for (let at = 512; at + 8 <= file.length; at++) {
    // Eight bytes: version and instance, which are 0 here, type, and length.
    const decoder = view.getUint16(at) === 0 && textRecords.get(view.getUint16(at + 2, true));
    const length = view.getUint32(at + 4, true);
    if (!decoder || length === 0 || at + 8 + length > file.length) continue;
    const text = decoder.decode(file.subarray(at + 8, at + 8 + length)).replace(/[\r\v]/g, '\n');
    // By chance, other bytes look like a head.
    // biome-ignore lint/suspicious/noControlCharactersInRegex: texts have none
    if (/[\0-\x08\x0e-\x1f\ufffd]/.test(text)) continue;
    // The outline has most of them a second time.
    if (text.trim()) texts.add(text.trim());
    at += 7 + length;
  }
  return [...texts].join('\n');
}
