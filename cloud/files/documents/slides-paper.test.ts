import { strToU8, zipSync } from 'fflate';
import { expect, it } from 'vitest';
import { openSlides } from './slides-paper.ts';

const slide = (lines: readonly string[], looks = '') =>
  `<p:sld xmlns:p="x"${looks}>${lines.map((text) => `<a:p><a:t>${text}</a:t></a:p>`).join('')}</p:sld>`;

function makeFile(slides: readonly string[]): Uint8Array {
  const parts: Record<string, string> = {
    'ppt/presentation.xml': slides.map((_, id) => `<p:sldId r:id="r${id}"/>`).join(''),
    'ppt/_rels/presentation.xml.rels': slides
      .map((_, id) => `<Relationship Id="r${id}" Target="slides/${id}.xml"/>`)
      .join(''),
  };
  for (const [id, markup] of slides.entries()) parts[`ppt/slides/${id}.xml`] = markup;
  return zipSync(
    Object.fromEntries(Object.entries(parts).map(([name, text]) => [name, strToU8(text)])),
  );
}

it('shows a class all words of a slide, but none that its author hides', async () => {
  const many = Array.from({ length: 30 }, (_, line) => `Line ${line}`);
  const paper = openSlides(
    makeFile([slide(['Task']), slide(['Solution'], ' show="0"'), slide(many)]),
  );
  expect(paper.dimensions).toHaveLength(2);
  const { boxes } = await paper.read(1);
  expect(boxes.map(({ t }) => t)).toEqual(many);
  expect(Math.min(...boxes.map(({ r: [, bottom = 0] }) => bottom))).toBeGreaterThan(0);
});
