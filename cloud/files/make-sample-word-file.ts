/*
 * Makes a Word file as a zip of XML parts written by hand. Small helpers turn text into
 * paragraphs, headings, list entries and table rows, which are joined into the body. Styles and
 * numbering are parts of their own, tied to the body by ids alone: a heading or list entry looks
 * right only if its id is defined there.
 */
import { strToU8, zipSync } from 'fflate';

const head = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
const office = 'http://schemas.openxmlformats.org';
const names = `xmlns:w="${office}/wordprocessingml/2006/main"`;
const types = 'application/vnd.openxmlformats-officedocument.wordprocessingml';

/** Paragraphs by the ids of their styles; lists are numbered by 1 (dots) and 2 (figures). */
const run = (text: string) => `<w:r><w:t xml:space="preserve">${text}</w:t></w:r>`;
/**
 * Properties must come before the text in a paragraph. With none, the empty string is put in and
 * no empty element is left behind. The text is taken as XML, which is why the minutes write their
 * ampersand escaped.
 */
const paragraph = (text: string, properties = '') =>
  `<w:p>${properties && `<w:pPr>${properties}</w:pPr>`}${run(text)}</w:p>`;
const heading = (level: number, text: string) =>
  paragraph(text, `<w:pStyle w:val="Heading${level}"/>`);
/**
 * Levels count from 0, so "with its bolts" at level 1 stands one step below "Order the ring".
 */
const entry = (list: 1 | 2, text: string, level = 0) =>
  paragraph(text, `<w:numPr><w:ilvl w:val="${level}"/><w:numId w:val="${list}"/></w:numPr>`);
/**
 * The cells are plain paragraphs. The properties come first in the row, as with the header row,
 * which is marked to be repeated on each page.
 */
const row = (cells: readonly string[], properties = '') =>
  `<w:tr>${properties}${cells.map((cell) => `<w:tc>${paragraph(cell)}</w:tc>`).join('')}</w:tr>`;

/** Minutes with headings, lists, a table and two pages, as small as such a file can be. */
export function makeWordFile(): Uint8Array {
  // The twelve long paragraphs at the end push the text on to a second page. Their figures are
  // part of the text and not a list, and the Japanese sentence needs a font beyond Latin letters.
  const body = [
    heading(1, 'Harbour council, 12 January 2027'),
    paragraph('Present: Maya Lindqvist, Oliver Hartley, and the harbour master.'),
    heading(2, 'Decisions'),
    entry(2, 'The second buoy goes out in March.'),
    entry(2, 'It is painted yellow &amp; green.'),
    heading(2, 'Before that'),
    entry(1, 'Order the ring'),
    entry(1, 'with its bolts', 1),
    entry(1, 'Ask the divers'),
    heading(2, 'What it costs'),
    `<w:tbl>${row(['Part', 'Price'], '<w:trPr><w:tblHeader/></w:trPr>')}${row(['Ring', '1,200 €'])}${row(['Light', '340 €'])}</w:tbl>`,
    heading(2, 'What was said'),
    ...Array.from({ length: 12 }, (_, index) =>
      paragraph(
        `${index + 1}. The harbour master tells how the water rose in the night, how long it took until the first message came, and what would have been different with a second buoy further out. 港の外の二つ目のブイがあれば、一時間早く知ることができた。`,
      ),
    ),
  ].join('');
  // Two levels, as the entries above use no deeper ones. In the figures "%1." stands for the count
  // at level 0 and "%2." for that at level 1, hence the level plus one.
  const levels = (format: string, text: (level: number) => string) =>
    [0, 1]
      .map(
        (level) =>
          `<w:lvl w:ilvl="${level}"><w:numFmt w:val="${format}"/><w:lvlText w:val="${text(level)}"/></w:lvl>`,
      )
      .join('');
  // The style ids must match those that the headings ask for, Heading1 and Heading2. Word knows
  // its own headings by the names "heading 1" and "heading 2".
  const styles = [1, 2].map(
    (level) =>
      `<w:style w:type="paragraph" w:styleId="Heading${level}"><w:name w:val="heading ${level}"/></w:style>`,
  );
  const relation = (id: number, type: string, target: string) =>
    `<Relationship Id="rId${id}" Type="${office}/officeDocument/2006/relationships/${type}" Target="${target}"/>`;
  const relations = (content: string) =>
    `${head}<Relationships xmlns="${office}/package/2006/relationships">${content}</Relationships>`;
  const part = (name: string, type: string) =>
    `<Override PartName="/word/${name}.xml" ContentType="${types}.${type}+xml"/>`;
  // Each part has to be named in the content types and reached by a relationship. Ids of
  // relationships count within their own file, so rId1 can mean the document in one and the styles
  // in the other.
  const files = {
    '[Content_Types].xml': `${head}<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>${part('document', 'document.main')}${part('styles', 'styles')}${part('numbering', 'numbering')}</Types>`,
    '_rels/.rels': relations(relation(1, 'officeDocument', 'word/document.xml')),
    'word/_rels/document.xml.rels': relations(
      `${relation(1, 'styles', 'styles.xml')}${relation(2, 'numbering', 'numbering.xml')}`,
    ),
    'word/document.xml': `${head}<w:document ${names}><w:body>${body}</w:body></w:document>`,
    'word/styles.xml': `${head}<w:styles ${names}>${styles.join('')}</w:styles>`,
    'word/numbering.xml': `${head}<w:numbering ${names}><w:abstractNum w:abstractNumId="1">${levels('bullet', () => '•')}</w:abstractNum><w:abstractNum w:abstractNumId="2">${levels('decimal', (level) => `%${level + 1}.`)}</w:abstractNum><w:num w:numId="1"><w:abstractNumId w:val="1"/></w:num><w:num w:numId="2"><w:abstractNumId w:val="2"/></w:num></w:numbering>`,
  };
  const packed = Object.entries(files).map(([name, text]) => [name, strToU8(text)] as const);
  // The fixed date keeps the bytes the same from run to run.
  return zipSync(Object.fromEntries(packed), { level: 9, mtime: new Date(2027, 0, 4) });
}
