/**
 * Writes a long report as one HTML document, with text picked from a fixed list by arithmetic on
 * page numbers, so that the same title and length give the same report. `drawReport` writes the
 * title page and the contents itself and takes the others from `drawPage`, whose section ids are
 * what the links in the contents lead to.
 */
const sentences = [
  'The buoy sent its level every ten minutes, also while the dredger worked beside it.',
  'In the second week the wind turned to the north and the water stood half a metre higher than forecast.',
  'We compared each value with the gauge at the lock, which is read by hand at noon.',
  'Nobody had to go out with the boat before the first service in spring.',
  'A thin layer of algae grew below the ring, but the sensors stayed clean.',
  'Ships that pass at night see the light from a distance of three miles.',
  'The harbour master got the warning nineteen minutes before the water reached the quay.',
  'Two messages were lost when a container ship stood between the buoy and the mast.',
  'The battery lost four percent in the coldest month and nothing in the others.',
  'Fishermen asked for the temperature as well, so the next version will show it on the ring.',
  'The anchor chain was checked by a diver, who found no wear on any of its links.',
  'After the storm the buoy lay eleven metres further east and went on measuring.',
];

/** The only places of this word, to be searched for. */
const rareWord = 'barnacles';
/**
 * Page numbers, with the title as page 1. A report of fewer than 290 pages has the word once at
 * most.
 */
const rarePages = [3, 290];

/** A report of so many pages: a title with contents, columns, links, turned text, and three other scripts. */
export function drawReport(title: string, pages: number): string {
  // Title and contents are pages 1 and 2, so index 0 becomes page 3, and ten pages need eight of
  // these.
  const rest = Array.from({ length: pages - 2 }, (_, index) => drawPage(index + 3));
  const chapters = Array.from({ length: Math.min(28, pages - 2) }, (_, index) => {
    // Spreads at most 28 links evenly. Of 300 pages 298 are weeks, so index 1 leads to 3 +
    // floor(298 / 28) = 13, which is "Week 11".
    const page = 3 + Math.floor((index * (pages - 2)) / Math.min(28, pages - 2));
    return `<li><a href="#page-${page}">Week ${page - 2}</a></li>`;
  });
  // A section is slightly lower than an A4 sheet and hides what doesn't fit, so each stays on one
  // sheet and the written page numbers hold.
  return `<!doctype html><html lang="en"><meta charset="utf-8"><title>${title}</title>
<style>
@page { size: A4; margin: 0 }
body { margin: 0; font: 13px/1.5 "DejaVu Sans"; color: #1d2b33 }
section { box-sizing: border-box; position: relative; height: 296.9mm; padding: 22mm; overflow: hidden; break-after: page }
section:last-child { break-after: auto }
h1 { font-size: 34px; line-height: 1.2; color: #103c4d } h2 { font-size: 22px; color: #103c4d }
a { color: #0d5c9c } .columns { columns: 2; column-gap: 9mm } p { margin: 0 0 12px }
.turned { position: absolute; left: 8mm; bottom: 30mm; transform-origin: 0 100%; transform: rotate(-90deg) translateY(100%); white-space: nowrap; color: #66777f }
.number { position: absolute; bottom: 12mm; right: 22mm; color: #66777f }
.sea { position: absolute; inset: 120mm 0 0; background: linear-gradient(#8fc3d4, #103c4d) }
</style>
<section><h1>${title}</h1><p>What we learned in ${pages} pages</p><div class="sea"></div></section>
<section><h2>Contents</h2><ol>${chapters.join('')}</ol>
<p>The data are at <a href="https://notes.example/buoy-data">notes.example</a>. Questions go to
<a href="mailto:maya.lindqvist@brightwater.example">Maya</a>, ideas to ideas@brightwater.example or www.brightwater.example.</p>
<p lang="ar" dir="rtl">ترسل العوامة رسالة كل عشر دقائق حتى في العاصفة.</p>
<p lang="he" dir="rtl">המצוף שולח הודעה כל עשר דקות, גם בסערה.</p>
<p lang="ja" style="font-family: 'Noto Sans CJK JP'">ブイは嵐の中でも十分ごとにメッセージを送ります。</p></section>
${rest.join('\n')}</html>`;
}

function drawPage(page: number): string {
  const paragraphs = Array.from({ length: 9 }, (_, paragraph) => {
    const first = page * 7 + paragraph * 5;
    // The step is 1 to 5, so the three sentences of a paragraph differ. On page 3, paragraph 4
    // starts at 41 with a step of 4 and gets sentences 5, 9 and 1. The 12 is the length of the
    // list and has to change with it.
    const words = [0, 1, 2].map((next) => sentences[(first + next * (1 + (page % 5))) % 12]);
    const rare = paragraph === 4 && rarePages.includes(page);
    return `<p>${words.join(' ')}${rare ? ` There were ${rareWord} on the ring.` : ''}</p>`;
  });
  return `<section id="page-${page}"><h2>Week ${page - 2}</h2>
<div class="columns">${paragraphs.join('')}</div>
<div class="turned">Measured at pier ${(page % 3) + 1}</div><div class="number">${page}</div></section>`;
}
