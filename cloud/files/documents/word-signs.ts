import { readChart } from './read-chart.ts';

/**
 * The figures of charts and the words of diagrams, in place of what only their program draws.
 *
 * @param read gives the part of the file that the document calls by this id.
 */
export const writeDrawings = (document: string, read: (id: string) => string) =>
  document.replace(
    /<w:drawing(?:\s[^>]*)?>(?:(?!<\/w:drawing>)[\s\S])*?<(?:c:chart\s[^>]*?r:id|dgm:relIds\s[^>]*?r:dm)="([^"]*)"[\s\S]*?<\/w:drawing>/g,
    (drawing, id: string) =>
      (drawing.includes('<dgm:relIds') ? readDiagram(read(id)) : readChart(read(id)))
        .map((line) => `<w:t xml:space="preserve">${line}</w:t>`)
        .join('<w:br/>'),
  );

const readDiagram = (markup: string) =>
  Array.from(markup.matchAll(/<a:p>([\s\S]*?)<\/a:p>/g), ([, paragraph = '']) =>
    Array.from(paragraph.matchAll(/<a:t>([^<]*)<\/a:t>/g), ([, words = '']) => words).join(''),
  ).filter(Boolean);

/** Formulas as they are typed in a line, "(a+b)/c", in place of what only their program draws. */
export function writeFormulas(document: string): string {
  return document
    .replace(/<\/?m:oMathPara(?:\s[^>]*)?>/g, '')
    .replace(
      /<m:oMath(?:\s[^>]*)?>([\s\S]*?)<\/m:oMath>/g,
      (_, formula: string) => `<w:r><w:t xml:space="preserve">${toLine(formula)}</w:t></w:r>`,
    );
}

/** Around what belongs together. No font has these signs. */
const [opening, closing] = ['\ue002', '\ue003'];

/** What stands before a part of a formula, and after it. */
const parts: Readonly<Record<string, readonly [before: string, after: string]>> = {
  num: [opening, `${closing}/`],
  den: [opening, closing],
  sup: [`^${opening}`, closing],
  sub: [`_${opening}`, closing],
  rad: [`√${opening}`, closing],
  d: ['(', ')'],
};

function toLine(formula: string): string {
  let line = '';
  const pattern = /<(\/?)m:(num|den|sup|sub|rad|d|t|chr)\b([^>]*)>([^<]*)/g;
  for (const [, end, name = '', attributes = '', text = ''] of formula.matchAll(pattern)) {
    if (name === 't') line += end ? '' : text;
    // Of sums and integrals.
    else if (name === 'chr') line += /m:val="([^"]*)"/.exec(attributes)?.[1] ?? '';
    else line += parts[name]?.[end ? 1 : 0] ?? '';
  }
  return line
    .replace(new RegExp(`[\\^_]${opening}${closing}`, 'g'), '')
    .replace(new RegExp(`${opening}([\\p{L}\\p{N}]|[\\d.,]+)${closing}`, 'gu'), '$1')
    .replaceAll(opening, '(')
    .replaceAll(closing, ')');
}
