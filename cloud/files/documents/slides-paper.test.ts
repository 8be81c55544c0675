/*
 * Packs small presentations into archives, opens them, and checks which slides and words are left
 * and whether a picture is drawn. The slides are numbered from 0, and that number joins the list,
 * the relationships and the file names.
 */
import { createCanvas } from '@napi-rs/canvas';
import { strToU8, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import { openSlides } from './slides-paper.ts';

const slide = (lines: readonly string[], looks = '') =>
  `<p:sld${looks} xmlns:p="x">${lines.map((text) => `<a:p><a:t>${text}</a:t></a:p>`).join('')}</p:sld>`;

function makeFile(slides: readonly string[], others: Record<string, Uint8Array> = {}): Uint8Array {
  const parts: Record<string, string> = {
    'ppt/presentation.xml': slides.map((_, id) => `<p:sldId r:id="r${id}"/>`).join(''),
    'ppt/_rels/presentation.xml.rels': slides
      .map((_, id) => `<Relationship Id="r${id}" Target="slides/${id}.xml"/>`)
      .join(''),
  };
  for (const [id, markup] of slides.entries()) parts[`ppt/slides/${id}.xml`] = markup;
  const texts = Object.entries(parts).map(([name, text]) => [name, strToU8(text)]);
  return zipSync({ ...Object.fromEntries(texts), ...others });
}

it('shows a class all words of a slide, but none that its author hides', async () => {
  // At full size the last of these lines would end at about 1350, far below the 508 that the
  // layout allows. Eleven steps of 0.9 make the letters small enough, so no line is lost or leaves
  // the page.
  const many = Array.from({ length: 30 }, (_, line) => `Line ${line}`);
  const paper = openSlides(
    makeFile([slide(['Task']), slide(['Solution'], ' show="0"'), slide(many)]),
  );
  expect(paper.dimensions).toHaveLength(2);
  const { boxes } = await paper.read(1);
  expect(boxes.map(({ t }) => t)).toEqual(many);
  expect(Math.min(...boxes.map(({ r: [, bottom = 0] }) => bottom))).toBeGreaterThan(0);
});

it('shows the pictures of a slide', async () => {
  const picture = createCanvas(4, 2);
  const context = picture.getContext('2d');
  context.fillStyle = '#ff0000';
  context.fillRect(0, 0, 4, 2);
  const markup = `${slide(['Roses'])}<p:pic><a:blip r:embed="p"/></p:pic>`;
  const paper = openSlides(
    makeFile([markup], {
      'ppt/slides/_rels/0.xml.rels': strToU8('<Relationship Id="p" Target="../media/a.png"/>'),
      'ppt/media/a.png': await picture.encode('png'),
    }),
  );
  // Below a lone title the 4 × 2 picture grows about 180 times and covers roughly 64 to 783 across
  // and 132 to 492 down, so this point lies inside it.
  const drawn = (await paper.draw(0, 1)).getContext('2d').getImageData(480, 300, 1, 1);
  expect([...drawn.data]).toEqual([255, 0, 0, 255]);
});
