/*
 * Checks the reader of rich text against one letter that packs many cases together: several
 * encodings, deleted and hidden words, a box, a table, a footnote and pictures.
 */
import { expect, it } from 'vitest';
import { readRichText, splitPictures } from './read-rich-text.ts';

it('reads what a letter says, wherever it stands, and nothing that was taken out of it', () => {
  const letter = String.raw`{\rtf1\ansi\ansicpg1250\deff0{\fonttbl{\f0\froman\fcharset238 Times;}{\f1\fcharset204 Arial;}{\f2\fcharset128 Mincho;}}
{\header\pard Studio, N\'e1b\'f8e\'9e\'ed 4\par}{\footer\pard Page {\field{\*\fldinst { PAGE }}{\fldrslt 1}}\par}
\f0 P\'f8\'edli\'9a {\f1\'cf\'f0\'e8\'e2\'e5\'f2} {\f2\'82\'a0\'83e}\
The fee is {\deleted 12,000}{\revised 14,500}{\v secret} {\strike 9}.\par
{\shp{\*\shpinst{\sp{\sn a}{\sv b}}{\shptxt\pard By 7:30\par}}{\shprslt{\*\do By 7:30}}}Hall\par
\trowd\pard\intbl North\par wall\cell 25 m{\super 2}\cell\row\pard
Drawing A\_101{\*\footnote\pard\chftn Without VAT}\par
{\*\shppict{\pict{\*\blipuid 00}\pngblip
0102
03}}{\nonshppict{\pict\pngblip 04}}}`;
  const pictures: Uint8Array[] = [];
  const lines = readRichText(Buffer.from(letter, 'latin1'), pictures).split('\n');
  // The signs of pictures are taken out first, which leaves the picture's own line as ''.
  expect(lines.map((line) => splitPictures(line).words)).toEqual([
    'Studio, Nábřeží 4',
    'Příliš Привет あテ',
    'The fee is 14,500 9\u0336.',
    'By 7:30',
    'Hall',
    'North wall\t25 m²',
    'Drawing A\u2011101[1]',
    '',
    '1. Without VAT',
  ]);
  expect(splitPictures(lines[7] ?? '').places).toEqual([0]);
  // The figures run over a line break and still make one picture of three bytes. The 04 is absent
  // because its group holds a second copy for other programs.
  expect(pictures).toEqual([Buffer.from([1, 2, 3])]);
});
