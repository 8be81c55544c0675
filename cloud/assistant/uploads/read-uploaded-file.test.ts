/*
 * Builds small files in memory, byte by byte or as zipped XML, and checks what readUploadedFile
 * and readPictureSize make of them. Helpers at the top wrap text in the XML or binary frame of a
 * format, and constants built from them serve as input for the cases below. Nothing is read from
 * disk, so each expected text can be traced back to the bytes that were put in. Failing input is
 * checked for the error it raises.
 */
import { strToU8, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import { readPictureSize } from './picture-size.ts';
import { readUploadedFile } from './read-uploaded-file.ts';

/**
 * The text goes into the XML as it is, so callers must escape it themselves, as in "High &amp;
 * low".
 */
const slide = (...paragraphs: string[]) =>
  paragraphs.map((text) => `<a:p><a:r><a:t>${text}</a:t></a:r></a:p>`).join('');

const row = (...cells: string[]) =>
  `<a:tr>${cells.map((text) => `<a:tc>${slide(text)}</a:tc>`).join('')}</a:tr>`;
/**
 * The empty corner and the empty last cell must keep their tabs, or columns would shift: the rows
 * become "\tLow\tHigh" and "May\t6.5\t".
 */
const levels = `<a:tbl>${row('', 'Low', 'High')}${row('May', '6.5', '')}</a:tbl>`;

/**
 * The slide list names rId3 before rId2, and rId3 leads to slide2.xml, so "Tides" must be the
 * first page despite its file name. Slide 1 has its title last in the XML, yet "Levels" is
 * expected on top. The struck "Once" and the slide number "2" in the notes must not turn up.
 */
const presentation = zipSync(
  Object.fromEntries(
    Object.entries({
      'ppt/presentation.xml':
        '<p:sldIdLst><p:sldId id="256" r:id="rId3"/><p:sldId id="257" r:id="rId2"/></p:sldIdLst>',
      'ppt/_rels/presentation.xml.rels':
        '<Relationship Id="rId2" Target="slides/slide1.xml"/><Relationship Id="rId3" Target="slides/slide2.xml"/>',
      'ppt/slides/slide1.xml': `${slide('High &amp; low')}${levels}<p:sp><p:ph type="title"/>${slide('Levels')}</p:sp>`,
      'ppt/slides/slide2.xml': `${slide('Tides')}<dgm:relIds r:dm="d1" r:lo="d2"/><a:p><a:r><a:rPr strike="sngStrike"/><a:t>Once</a:t></a:r></a:p><c:chart r:id="c1"/>`,
      'ppt/slides/_rels/slide2.xml.rels':
        '<Relationship Id="d1" Target="../diagrams/data1.xml"/><Relationship Id="c1" Target="../charts/chart1.xml"/>',
      'ppt/slides/_rels/slide1.xml.rels':
        '<Relationship Id="n1" Target="../notesSlides/notesSlide1.xml"/>',
      'ppt/notesSlides/notesSlide1.xml': `<p:sp><p:ph type="sldNum"/>${slide('2')}</p:sp><p:sp><p:ph idx="1" type="body"/>${slide('Since 1999')}</p:sp>`,
      'ppt/charts/chart1.xml': '<c:ser><c:val><c:pt idx="0"><c:v>6.5</c:v></c:pt></c:val></c:ser>',
      'ppt/diagrams/data1.xml': slide('Twice a day'),
    }).map(([name, text]) => [name, strToU8(text)]),
  ),
);

/** The head of a record, then its text. */
function record(type: number, text: Buffer): Buffer {
  // Bytes 0 and 1 stay zero; the type is at 2 and the length of the text, without this head, at 4.
  const head = Buffer.alloc(8);
  head.writeUInt16LE(type, 2);
  head.writeUInt32LE(text.length, 4);
  return Buffer.concat([head, text]);
}

/**
 * The signature of 8 bytes and 504 zeros fill 512 bytes, after which the records start. One holds
 * two bytes per character, the other one byte, and both must come out as one text.
 */
const oldPresentation = Buffer.concat([
  Buffer.from('d0cf11e0a1b11ae1', 'hex'),
  Buffer.alloc(504),
  record(0x0fa0, Buffer.from('Ebbe → Flut\rZweimal', 'utf16le')),
  record(0x0fa8, Buffer.from('Caf\xe9', 'latin1')),
]);

const richText = String.raw`{\rtf1\ansi{\fonttbl{\f0 Arial;}}{\*\generator Pen;}\f0\b Tides\b0\par
Caf\'e9 \u8594 ? harbour\tab 6.5 \{m\}\par}`;

it.each<[name: string, file: Uint8Array | string, pages: string[]]>([
  [
    'tides.pptx',
    presentation,
    ['Tides\n\nTwice a day\n1\t6.5', 'Levels\nHigh & low\n\tLow\tHigh\nMay\t6.5\t\nSince 1999'],
  ],
  ['tides.ppt', oldPresentation, ['Ebbe → Flut\nZweimal\nCafé']],
  ['tides.txt', Buffer.from('Caf\xe9', 'latin1'), ['Café']],
  ['gate.txt', Buffer.from('3 × 4 m', 'latin1'), ['3 × 4 m']],
  ['pipe.txt', Buffer.from('Maße: 3½" Rohr', 'latin1'), ['Maße: 3½" Rohr']],
  ['tides.csv', Buffer.from('\ufeffCafé', 'utf16le'), ['Café']],
  ['tides.rtf', richText, ['Tides\nCafé → harbour\t6.5 {m}']],
])('reads %s', async (name, file, pages) => {
  const { text_content, document_content } = await readUploadedFile(name, Buffer.from(file));
  // Only formats with pages fill document_content. For the others this is undefined, and
  // text_content is compared as a single page.
  const texts = document_content?.pages?.flatMap(({ items }) =>
    items?.map(({ content }) => content?.['.tag'] === 'text' && content.text),
  );
  expect(texts ?? [text_content]).toEqual(pages);
});

const words = (text: string) => `<w:p><w:r><w:t>${text}</w:t></w:r></w:p>`;
const cell = (text: string) => `<w:tc>${words(text)}</w:tc>`;
const table = `<w:tbl><w:tr>${cell('Farrow')}${cell('6.5')}</w:tr><w:tr>${cell('Skerry')}${cell('-2')}</w:tr></w:tbl>`;
const body = strToU8(
  `<w:document xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"><w:body>${words('Tides')}${table}</w:body></w:document>`,
);
/**
 * Level 0 stores the XML without compressing it.
 */
const letter = Buffer.from(zipSync({ 'word/document.xml': body }, { level: 0 }));

it('reads a Word file, but none that would fill the memory, and none that is damaged', async () => {
  const { text_content: text } = await readUploadedFile('a.docx', letter);
  expect(text?.trim()).toBe('Tides\n\nFarrow\t6.5\nSkerry\t-2');
  // A copy, because the whole letter is cut in half further down and must not carry the false
  // length.
  const huge = Buffer.from(letter);
  // How long the document is when it is unpacked, as the list of the archive says.
  huge.writeUInt32LE(2 ** 30, huge.indexOf('PK\x01\x02') + 24);
  await expect(readUploadedFile('a.docx', huge)).rejects.toThrow('file_too_large');
  // A ZIP archive keeps its list of files at the end, so the first half has none.
  const half = letter.subarray(0, letter.length / 2);
  await expect(readUploadedFile('a.docx', half)).rejects.toThrow('unreadable_file');
});

/** A box of MP4: its length, its type, and what is in it. */
function box(type: string, ...content: Uint8Array[]): Buffer {
  const body = Buffer.concat(content);
  const head = Buffer.alloc(8);
  // The length counts the 8 bytes of the head too.
  head.writeUInt32BE(8 + body.length);
  head.write(type, 4);
  return Buffer.concat([head, body]);
}

const film = (...tracks: string[]) => {
  // 1000 units a second and 125,000 units make 125 seconds, which is 2:05.
  const head = Buffer.alloc(20);
  head.writeUInt32BE(1000, 12);
  head.writeUInt32BE(125_000, 16);
  // The type of a track follows 8 bytes that are left zero here.
  const handler = (type: string) => Buffer.from(`\0\0\0\0\0\0\0\0${type}`);
  return Buffer.concat([
    box('ftyp', Buffer.from('isom')),
    box(
      'moov',
      box('mvhd', head),
      ...tracks.map((type) => box('trak', box('mdia', box('hdlr', handler(type))))),
    ),
  ]);
};

it('tells of a film what can be known, and nothing of a silent one', async () => {
  const read = async (...tracks: string[]) =>
    (await readUploadedFile('tour.mp4', film(...tracks))).text_content;
  expect(await read('vide', 'soun')).toMatch(/lasts 2:05 minutes .+ no transcript/);
  expect(await read('vide')).toBe('');
});

// Every row says 320 by 200, which is 0x140 by 0xc8. PNG and JPEG put the high byte first, GIF and
// BMP the low one. JPEG gives the height before the width, and has a segment in front that must be
// skipped. The BMP height is -200, as in pictures stored from the top down, and must lose its
// sign.
it.each([
  ['PNG', '89504e470d0a1a0a0000000d49484452000001400000 00c8'],
  ['GIF', '474946383961 4001 c800'],
  ['JPEG', 'ffd8 ffe00004 0000 ffc0 0011 08 00c8 0140'],
  ['BMP', `424d${'00'.repeat(16)}40010000 38ffffff`],
])('knows the size of a %s picture', (kind, bytes) => {
  // The spaces only help reading; Buffer.from would stop at the first one.
  const file = Buffer.from(bytes.replaceAll(' ', ''), 'hex');
  expect(readPictureSize(file)).toMatchObject({ kind, width: 320, height: 200 });
});

it('tells the size of a photo as it is held, not as the phone has stored it', () => {
  // An Exif block with one entry, the orientation 0x0112, whose value 6 means a quarter turn. The
  // frame after it is stored 320 wide and 200 high, so the sides must be swapped.
  const camera = '4d4d002a 00000008 0001 0112 0003 00000001 00060000 00000000';
  const photo = `ffd8 ffe1 0022 457869660000 ${camera} ffc0 000b 08 00c8 0140 01 011100`;
  const file = Buffer.from(photo.replaceAll(' ', ''), 'hex');
  expect(readPictureSize(file)).toMatchObject({ width: 200, height: 320 });
});

// None of these bytes say what encoding they are in, so it has to be found from the bytes alone.
it.each([
  ['windows-1252', 'fc', 'ü'],
  ['UTF-16 without a mark', Buffer.from('Grüße', 'utf16le').toString('hex'), 'Grüße'],
  ['KOI8-R', 'f5d7c1d6c1c5cdd9c520c7cfd3d0cfc4c120c920c4c1cdd9', 'Уважаемые господа и дамы'],
  ['Shift JIS', '82a890a2986282c982c882c182c482a882e882dc82b7', 'お世話になっております'],
])('reads texts in %s', async (_, bytes, text) => {
  const { text_content } = await readUploadedFile('Letter.txt', Buffer.from(bytes, 'hex'));
  expect(text_content).toBe(text);
});
