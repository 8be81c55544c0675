/*
 * Checks how Word files become blocks and plain text, on files that are zipped in memory from a
 * few strings of markup. Small helpers write the paragraphs, lists and relationships; makeFile
 * puts them into a package, and readWordFile or readWordText reads the bytes. Tests that care
 * about kinds, signs or pictures look at the blocks, while the others compare the whole text with
 * its tabs and line ends. Nothing is shared between tests but these helpers, so each builds its
 * own file.
 */
import { strToU8, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import { readWordFile, readWordText } from './read-word-file.ts';

/**
 * What is given as the list goes into the properties of the paragraph, the looks into those of its
 * run. The text isn't escaped, so an ampersand must come as an entity.
 */
const paragraph = (text: string, list = '', looks = '') =>
  `<w:p><w:pPr>${list}</w:pPr><w:r><w:rPr>${looks}</w:rPr><w:t>${text}</w:t></w:r></w:p>`;
/**
 * Levels count from 0 here: level 1 is the second one, whose entries look like "1.a)".
 */
const inList = (id: number, level: number) =>
  `<w:numPr><w:ilvl w:val="${level}"/><w:numId w:val="${id}"/></w:numPr>`;

/**
 * The body becomes word/document.xml. Further parts are spread in last, so one with the name of a
 * usual part replaces it, and any other name is added.
 */
function makeFile(body: string, others: Record<string, string> = {}): Uint8Array {
  const names =
    'xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships" xmlns:v="urn:schemas-microsoft-com:vml" xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main" xmlns:w14="http://schemas.microsoft.com/office/word/2010/wordml" xmlns:m="http://schemas.openxmlformats.org/officeDocument/2006/math"';
  // In the text of a level, %1 and %2 stand for the present counts of the first and second level.
  // The style ties a level to paragraphs that have no list of their own.
  const level = (place: number, format: string, text: string, style = '') =>
    `<w:lvl w:ilvl="${place}"><w:start w:val="1"/><w:numFmt w:val="${format}"/>${style}<w:lvlText w:val="${text}"/></w:lvl>`;
  // Both lists share the abstract numbering 0 and differ only in what is given as the rest.
  const list = (id: number, rest = '') =>
    `<w:num w:numId="${id}"><w:abstractNumId w:val="0"/>${rest}</w:num>`;
  // Makes the second list begin its outermost level at 7 instead of 1.
  const restart = '<w:lvlOverride w:ilvl="0"><w:startOverride w:val="7"/></w:lvlOverride>';
  const parts = {
    '[Content_Types].xml':
      '<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types"><Default Extension="xml" ContentType="application/xml"/></Types>',
    'word/document.xml': `<w:document ${names}><w:body>${body}</w:body></w:document>`,
    'word/numbering.xml': `<w:numbering ${names}><w:abstractNum w:abstractNumId="0">${level(0, 'decimal', '%1.', '<w:pStyle w:val="Heading1"/>')}${level(1, 'lowerLetter', '%1.%2)')}</w:abstractNum>${list(1)}${list(2, restart)}</w:numbering>`,
    'word/styles.xml': `<w:styles ${names}><w:style w:type="paragraph" w:styleId="Heading1"><w:name w:val="heading 1"/><w:pPr><w:numPr><w:numId w:val="1"/></w:numPr></w:pPr></w:style></w:styles>`,
    ...others,
  };
  return zipSync(
    Object.fromEntries(Object.entries(parts).map(([name, text]) => [name, strToU8(text)])),
  );
}

// The headings get their numbers through their style, which leads to list 1, the same that the
// entries name. So "Scope" is 1 and "Roof" below it 1.a). The plain paragraph doesn't interrupt
// the count, and "Walls" goes on with 1.b). "Price" raises the first level to 2, which starts the
// letters again at 2.a).
it('counts paragraphs as their program does', async () => {
  const file = makeFile(
    [
      paragraph('Scope', '<w:pStyle w:val="Heading1"/>'),
      paragraph('Roof', inList(1, 1)),
      paragraph('Between them'),
      paragraph('Walls', inList(1, 1)),
      paragraph('Price', '<w:pStyle w:val="Heading1"/>'),
      paragraph('Net', inList(1, 1)),
      paragraph('Annex', inList(2, 0)),
    ].join(''),
  );
  const blocks = await readWordFile(file);
  // Entries are cut down to sign and text, so their level isn't compared here. A heading has its
  // number within the text instead.
  expect(blocks.map((block) => ('sign' in block ? [block.sign, block.text] : block))).toEqual([
    { kind: 'heading', level: 1, text: '1. Scope' },
    ['1.a)', 'Roof'],
    { kind: 'paragraph', text: 'Between them' },
    ['1.b)', 'Walls'],
    { kind: 'heading', level: 1, text: '2. Price' },
    ['2.a)', 'Net'],
    ['7.', 'Annex'],
  ]);
});

it('tells struck words from others, and shows none that are hidden', async () => {
  const file = makeFile(
    paragraph('50 €', '', '<w:strike/>') +
      paragraph('60 €') +
      paragraph('Our margin is 30 %', '', '<w:vanish/>'),
  );
  const blocks = await readWordFile(file);
  // The stroke follows each sign that isn't blank, so the space in "50 €" has none. The hidden
  // paragraph leaves no block at all, not even an empty one.
  expect(blocks.map((block) => 'text' in block && block.text)).toEqual([
    '5\u03360\u0336 €\u0336',
    '60 €',
  ]);
  // Struck signs are taken out one by one, and the blank between them stays. That is why the
  // pattern allows white space before the words.
  expect(await readWordText(file)).toMatch(/^\s*60 €\s*$/);
});

// Each paragraph has words in an element that is easily passed over: a simple field, a change of
// direction, or a base with its reading above, of which only the base stays. A strike with the
// value 0 is none, but a double one counts. The cell that the second row skips must come back
// empty, or "7" would move below "Steel".
it('reads words that programs write or place by themselves', async () => {
  const run = (text: string) => `<w:r><w:t>${text}</w:t></w:r>`;
  const cell = (text: string) => `<w:tc><w:p>${run(text)}</w:p></w:tc>`;
  const file = makeFile(
    [
      `<w:p>${run('Due ')}<w:fldSimple w:instr=" DATE ">${run('3 May')}</w:fldSimple><w:r><w:cr/></w:r><w:dir w:val="rtl">${run('سعر')}</w:dir></w:p>`,
      `<w:p><w:r><w:ruby><w:rt>${run('とう')}</w:rt><w:rubyBase>${run('東')}</w:rubyBase></w:ruby></w:r>${run('京')}</w:p>`,
      paragraph('50 €', '', '<w:strike w:val="0"/><w:dstrike/>'),
      `<w:tbl><w:tr>${cell('Steel')}${cell('4')}</w:tr><w:tr><w:trPr><w:gridBefore w:val="1"/></w:trPr>${cell('7')}</w:tr></w:tbl>`,
    ].join(''),
  );
  const blocks = await readWordFile(file);
  expect(
    blocks.map((block) => {
      if ('cells' in block) return block.cells.map(({ text }) => text);
      return 'text' in block && block.text;
    }),
  ).toEqual(['Due 3 May\nسعر', '東京', '5\u03360\u0336 €\u0336', ['Steel', '4'], ['', '7']]);
});

/**
 * The kind serves as the id too, and ends the type. A body therefore refers to a part by its kind,
 * as in r:id="header", and one call can't tell two parts of the same kind apart.
 */
const relations = (...all: [kind: string, path: string][]) =>
  `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">${all
    .map(
      ([kind, path]) =>
        `<Relationship Target="${path}" Type="http://schemas.openxmlformats.org/officeDocument/2006/relationships/${kind}" Id="${kind}"/>`,
    )
    .join('')}</Relationships>`;

it('reads what fields say, not what they are made of', async () => {
  const run = (text: string) => `<w:r><w:t>${text}</w:t></w:r>`;
  const mark = (kind: string, form = '') =>
    `<w:r><w:fldChar w:fldCharType="${kind}">${form}</w:fldChar></w:r>`;
  // A whole field that stands between the beginning of another and its separator belongs to the
  // instructions of that one. Its result "f" must not get into the text, though it looks like a
  // result.
  const person = mark('begin') + mark('separate') + run('f') + mark('end');
  // The result is an index that counts from 0, so 1 chooses "F90". The field has no result as
  // text, so the words can only come from here.
  const choice =
    '<w:ffData><w:ddList><w:result w:val="1"/><w:listEntry w:val="F30"/><w:listEntry w:val="F90"/></w:ddList></w:ffData>';
  // No relationship has the id "gone". The link must keep its words without a target, and the
  // picture must neither end the reading nor leave a blank paragraph.
  const file = makeFile(
    `<w:p>${run('Dear ')}${mark('begin')}${person}${mark('separate')}${run('Madam')}${mark('end')}</w:p>` +
      `<w:p>${run('Door ')}${mark('begin', choice)}${mark('end')}</w:p>` +
      `<w:p><w:hyperlink r:id="gone">${run('Plan')}</w:hyperlink></w:p>` +
      '<w:p><w:r><w:pict><v:shape><v:imagedata r:id="gone"/></v:shape></w:pict></w:r></w:p>',
  );
  expect(await readWordText(file)).toBe('Dear Madam\n\nDoor F90\n\nPlan\n\n');
});

// The usual word/document.xml is still there, with an empty body. Only the relationships of the
// package lead to document2.xml, whose own relationships lead to the header. One target starts at
// the root of the package, the other is relative to the folder of the document, and both forms
// must be understood.
it('finds the parts of a file by what it says of them', async () => {
  const body = `${paragraph('Dear Ann')}${paragraph('Our margin', '', '<w:vanish/>')}<w:sectPr><w:headerReference w:type="default" r:id="header"/></w:sectPr>`;
  const names =
    'xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships" xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"';
  const file = makeFile('', {
    '_rels/.rels': relations(['officeDocument', '/word/document2.xml']),
    'word/document2.xml': `<w:document ${names}><w:body>${body}</w:body></w:document>`,
    'word/_rels/document2.xml.rels': relations(['header', 'header1.xml']),
    'word/header1.xml': `<w:hdr ${names}>${paragraph('Pier 4')}</w:hdr>`,
  });
  expect(await readWordText(file)).toMatch(/^Pier 4\s+Dear Ann\s*$/);
});

it('has what reviewers say', async () => {
  const names = 'xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"';
  const file = makeFile(
    '<w:p><w:r><w:t>Fee</w:t></w:r><w:r><w:commentReference w:id="0"/></w:r></w:p>',
    {
      'word/comments.xml': `<w:comments ${names}><w:comment w:id="0" w:initials="MO">${paragraph('Too low')}</w:comment></w:comments>`,
    },
  );
  // The sign stands twice, after the word that the comment is about and before the comment itself.
  // It is made of the initials and a number that is 1 here, though the id is 0.
  expect(await readWordText(file)).toBe('Fee[MO1]\n\n[MO1] Too low\n\n');
});

it('has what a program on the web has put into a file as a page', async () => {
  // In this encoding =C3=BC are the two bytes of one "ü" and =3D is an equals sign, so the bytes
  // must be put together before they are read as UTF-8.
  const page = `MIME-Version: 1.0
Content-Type: multipart/related; boundary="b"

--b
Content-Type: text/html; charset="utf-8"
Content-Transfer-Encoding: quoted-printable

<!DOCTYPE html><html><head><style>p{color:red}</style></head><body><H1>T=C3=BCren</H1>
<div class=3D"a">5&nbsp;&euro; &#60; 6&nbsp;&euro;</div><table><tr><td>Steel</td><td>4</td></tr></table></body></html>
--b--
`;
  const file = makeFile('<w:altChunk r:id="aFChunk"/>', {
    'word/_rels/document.xml.rels': relations(['aFChunk', '/word/afchunk.mht']),
    'word/afchunk.mht': page,
  });
  // Blanks that don't break stay what they are, and the rule from the style element must not turn
  // up as words.
  expect(await readWordText(file)).toBe('Türen\n\n5\u00a0€ < 6\u00a0€\n\nSteel\t4\n\n');
});

it('has the words of a diagram', async () => {
  // Only the relationship for r:dm exists, which leads to the words. The one for the looks is left
  // out on purpose of the text and must do no harm.
  const file = makeFile(
    '<w:p><w:r><w:drawing><dgm:relIds r:dm="data" r:lo="looks"/></w:drawing></w:r></w:p>',
    {
      'word/_rels/document.xml.rels': relations(['data', 'diagrams/data1.xml']),
      'word/diagrams/data1.xml':
        '<a:p><a:r><a:t>Owner</a:t></a:r></a:p><a:p/><a:p><a:r><a:t>Archi</a:t></a:r><a:r><a:t>tect</a:t></a:r></a:p>',
    },
  );
  // Runs of one paragraph join without a blank, and the empty paragraph between the two leaves no
  // line.
  expect(await readWordText(file)).toBe('Owner\nArchitect\n\n');
});

it('has the figures of a chart, as it shows them', async () => {
  // Only figures get a format code, by which 0.25 is written as 25%. Names are taken as they are.
  const points = (kind: string, ...values: (string | number)[]) =>
    `<c:${kind}Cache>${kind === 'num' ? '<c:formatCode>0%</c:formatCode>' : ''}${values
      .map((value, index) => `<c:pt idx="${index}"><c:v>${value}</c:v></c:pt>`)
      .join('')}</c:${kind}Cache>`;
  const series = (name: string, ...values: number[]) =>
    `<c:ser><c:tx>${points('str', name)}</c:tx><c:cat>${points('str', 'Steel', 'Wood &amp; glass')}</c:cat><c:val>${points('num', ...values)}</c:val></c:ser>`;
  const file = makeFile('<w:p><w:r><w:drawing><c:chart r:id="chart"/></w:drawing></w:r></w:p>', {
    'word/_rels/document.xml.rels': relations(['chart', 'charts/chart1.xml']),
    'word/charts/chart1.xml': `<c:title><a:t>Share</a:t></c:title><c:plotArea>${series('2026', 0.25, 0.75)}${series('2027', 0.5)}</c:plotArea>`,
  });
  // The second row of figures has one value, but the longer one sets the number of lines. The last
  // line would thus end with a tab for the lacking value, which goes when the paragraph is
  // trimmed. The tab before "2026" stays, since the title stands before it.
  expect(await readWordText(file)).toBe(
    'Share\n\t2026\t2027\nSteel\t25%\t50%\nWood & glass\t75%\n\n',
  );
});

it('keeps ticks, powers and formulas', async () => {
  const box = (isTicked: 0 | 1, sign: string) =>
    `<w:sdt><w:sdtPr><w14:checkbox><w14:checked w14:val="${isTicked}"/></w14:checkbox></w:sdtPr><w:sdtContent><w:r><w:t>${sign}</w:t></w:r></w:sdtContent></w:sdt>`;
  const run = (text: string) => `<m:r><m:t>${text}</m:t></m:r>`;
  const formula = `<m:oMathPara><m:oMath><m:f><m:num>${run('a+b')}</m:num><m:den>${run('2')}</m:den></m:f>${run('=')}<m:sSup><m:e>${run('c')}</m:e><m:sup>${run('2')}</m:sup></m:sSup></m:oMath></m:oMathPara>`;
  const file = makeFile(
    [
      `<w:p>${box(1, '☒')}${box(0, '☐')}</w:p>`,
      `<w:p><w:r><w:t>10</w:t></w:r><w:r><w:rPr><w:vertAlign w:val="superscript"/></w:rPr><w:t>-6</w:t></w:r></w:p>`,
      `<w:p>${formula}</w:p>`,
    ].join(''),
  );
  const blocks = await readWordFile(file);
  // The raised "-6" has a sign for each of its characters, so it can be moved up. In the formula
  // the power is written with ^ instead, and the numerator "a+b" needs brackets to stay one, while
  // "2" needs none.
  expect(blocks.map((block) => 'text' in block && block.text)).toEqual([
    '☒☐',
    '10⁻⁶',
    '(a+b)/2=c^2',
  ]);
});

it('keeps the values of a table below the names of their columns', async () => {
  // Content that begins with a tag is taken as markup, such as a table within the cell. Anything
  // else, even nothing, is wrapped in a paragraph.
  const cell = (text: string, looks = '') =>
    `<w:tc><w:tcPr>${looks}</w:tcPr>${text.startsWith('<') ? text : paragraph(text)}</w:tc>`;
  const table = (...rows: string[][]) =>
    `<w:tbl>${rows.map((cells) => `<w:tr>${cells.join('')}</w:tr>`).join('')}</w:tbl>`;
  const file = makeFile(
    table(
      [cell('Kind'), cell('Debit'), cell('Credit')],
      [cell('Rent', '<w:vMerge w:val="restart"/>'), cell('1,200'), cell('')],
      [cell('', '<w:vMerge/>'), cell(''), cell('300')],
      [
        cell('Balance', '<w:gridSpan w:val="2"/>'),
        cell(`${table([cell('900'), cell('€')])}${paragraph('net')}`),
      ],
      [cell('Checked', '<w:gridSpan w:val="3"/>')],
    ),
  );
  // "Rent" reaches over two rows, so the second begins with an empty cell and 300 stays below
  // "Credit". "Balance" covers two columns and gets one tab more. The inner table becomes words
  // parted by blanks, since its tabs would count as columns. "Checked" is the last cell of its row
  // and gets no tabs.
  expect(await readWordText(file)).toBe(
    'Kind\tDebit\tCredit\nRent\t1,200\t\n\t\t300\nBalance\t\t900 € net\nChecked\n\n',
  );
});

it('has the letterhead and the foot of a letter, without page numbers', async () => {
  const names = 'xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"';
  const page = '<w:fldSimple w:instr=" PAGE "><w:r><w:t>1</w:t></w:r></w:fldSimple>';
  // There is a header for the first page but no such footer, so the default footer has to be found
  // for it.
  const references =
    '<w:headerReference w:type="first" r:id="m0"/><w:headerReference w:type="default" r:id="m1"/><w:footerReference w:type="default" r:id="m2"/>';
  const file = makeFile(
    `${paragraph('Dear Ms Farrow')}<w:sectPr>${references}<w:titlePg/></w:sectPr>`,
    {
      'word/_rels/document.xml.rels': `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">${[0, 1, 2].map((id) => `<Relationship Id="m${id}" Type="x" Target="m${id}.xml"/>`).join('')}</Relationships>`,
      'word/m0.xml': `<w:hdr ${names}>${paragraph('Skerry &amp; Sons, file 21/815')}</w:hdr>`,
      'word/m1.xml': `<w:hdr ${names}>${paragraph('Second page')}</w:hdr>`,
      'word/m2.xml': `<w:ftr ${names}>${paragraph('Account DE02 1203')}<w:p><w:r><w:t>Page </w:t></w:r>${page}</w:p></w:ftr>`,
    },
  );
  // Of the two headers only that of the first page is expected, since titlePg is set. The
  // paragraph that has nothing but "Page" and its number is gone as a whole. Splitting at line
  // ends keeps the test free of how many blank lines there are.
  expect((await readWordText(file)).trim().split(/\n+/)).toEqual([
    'Skerry & Sons, file 21/815',
    'Dear Ms Farrow',
    'Account DE02 1203',
  ]);
});

it('has the ends of pages, and pictures below the words that they stand among', async () => {
  const picture =
    '<w:r><w:drawing><wp:inline xmlns:wp="http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing" xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main" xmlns:pic="http://schemas.openxmlformats.org/drawingml/2006/picture"><wp:docPr id="1"/><a:graphic><a:graphicData><pic:pic><pic:blipFill><a:blip r:embed="p1"/></pic:blipFill></pic:pic></a:graphicData></a:graphic></wp:inline></w:drawing></w:r>';
  // Only the first run is replaced, so the picture comes before the word in the same paragraph. In
  // the blocks it must still follow that paragraph, or the row if it is in a cell.
  const withPicture = paragraph('Receipt').replace('<w:r>', `${picture}<w:r>`);
  const file = makeFile(
    `${withPicture}<w:p><w:r><w:br w:type="page"/></w:r></w:p><w:tbl><w:tr><w:tc>${withPicture}</w:tc></w:tr></w:tbl>${paragraph('End')}`,
    {
      'word/_rels/document.xml.rels':
        '<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships"><Relationship Id="p1" Type="x" Target="media/a.png"/></Relationships>',
      'word/media/a.png': 'scan',
    },
  );
  const blocks = await readWordFile(file, { withPictures: true });
  // The bytes are plain text, so the order of kinds and the content of the pictures can be
  // compared in one list.
  const told = blocks.map((block) =>
    block.kind === 'picture' ? Buffer.from(block.bytes).toString() : block.kind,
  );
  expect(told).toEqual(['paragraph', 'scan', 'break', 'row', 'scan', 'paragraph']);
  // Without the option no pictures are read, and the end of the page adds nothing to the text. The
  // row ends with a blank line because no other row follows.
  expect(await readWordText(file)).toBe('Receipt\n\nReceipt\n\nEnd\n\n');
});
