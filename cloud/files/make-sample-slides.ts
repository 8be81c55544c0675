/*
 * Makes a presentation as a zip of XML parts written by hand. The words of the slides are made
 * first, then the parts that list the slides, then one part for each slide, and all of it is
 * packed at the end. A slide is found through its number, which the content types, the
 * relationships, the slide list and the file names must share.
 */
import { strToU8, zipSync } from 'fflate';

const subjects = ['The ring', 'The light', 'The battery', 'The anchor', 'The service', 'The price'];

/** Twenty-five slides with nothing but words, as small as such a file can be. */
export function makeSlides(): Uint8Array {
  // The first slide is the title. The others go through the subjects in turn and count the rounds:
  // index 6 is "The ring" again, part ceil(7 / 6) = 2, and index 24 is "The ring, part 5".
  const slides = Array.from({ length: 25 }, (_, index) => {
    const subject = subjects[index % subjects.length] ?? '';
    return index === 0
      ? ['A buoy that stays out for two years', 'Brightwater, spring 2027']
      : [
          `${subject}, part ${Math.ceil((index + 1) / subjects.length)}`,
          `Slide ${index + 1} of 25`,
          'You see trouble coming, not passing',
        ];
  });
  const head = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>';
  const office = 'http://schemas.openxmlformats.org';
  const names = `xmlns:a="${office}/drawingml/2006/main" xmlns:r="${office}/officeDocument/2006/relationships" xmlns:p="${office}/presentationml/2006/main"`;
  const relation = (id: string, type: string, target: string) =>
    `<Relationship Id="${id}" Type="${office}/officeDocument/2006/relationships/${type}" Target="${target}"/>`;
  const relations = (content: string) =>
    `${head}<Relationships xmlns="${office}/package/2006/relationships">${content}</Relationships>`;
  const part = (name: string, type: string) =>
    `<Override PartName="/ppt/${name}.xml" ContentType="application/vnd.openxmlformats-officedocument.presentationml.${type}+xml"/>`;
  // Counted from 1, as in the file names. In the slide list 255 is added, since ids there must be
  // at least 256: slide 1 has 256, slide 25 has 280.
  const numbers = slides.map((_, index) => index + 1);

  const files: Record<string, string> = {
    '[Content_Types].xml': `${head}<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>${part('presentation', 'presentation.main')}${numbers.map((number) => part(`slides/slide${number}`, 'slide')).join('')}</Types>`,
    '_rels/.rels': relations(relation('rId1', 'officeDocument', 'ppt/presentation.xml')),
    'ppt/_rels/presentation.xml.rels': relations(
      numbers
        .map((number) => relation(`rId${number}`, 'slide', `slides/slide${number}.xml`))
        .join(''),
    ),
    'ppt/presentation.xml': `${head}<p:presentation ${names}><p:sldIdLst>${numbers.map((number) => `<p:sldId id="${255 + number}" r:id="rId${number}"/>`).join('')}</p:sldIdLst><p:sldSz cx="12192000" cy="6858000"/></p:presentation>`,
  };
  for (const [index, lines] of slides.entries()) {
    // Words go into the XML as they are, so a new line with an ampersand or an angle bracket would
    // have to be escaped first.
    const text = lines.map((line) => `<a:p><a:r><a:t>${line}</a:t></a:r></a:p>`).join('');
    files[`ppt/slides/slide${index + 1}.xml`] =
      `${head}<p:sld ${names}><p:cSld><p:spTree><p:sp><p:txBody>${text}</p:txBody></p:sp></p:spTree></p:cSld></p:sld>`;
  }
  const packed = Object.entries(files).map(([name, text]) => [name, strToU8(text)] as const);
  // Zip entries carry a date; a fixed one keeps the file the same from run to run.
  return zipSync(Object.fromEntries(packed), { level: 9, mtime: new Date(2027, 0, 4) });
}
