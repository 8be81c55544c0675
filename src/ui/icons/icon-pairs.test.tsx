/*
 * Draws registered marks in a browser and checks three things: that gradient ids stay apart when
 * marks share a page, that a caller's attributes win over a mark's own, and that lazily loaded
 * marks end up as the real drawing or a plain file. The first test walks the whole registry, so a
 * new mark there is covered without being listed, unless it has definitions to count.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { iconPairRegistry } from './icon-pair-registry.ts';
import { lazyIconPairs, lazyPair } from './lazy-icon-pairs.tsx';
import { AsanaBright } from './marks/asana.tsx';
import { FileBright, FileDark } from './marks/file.ts';

/**
 * Definitions per drawing, not per page. Marks left out are expected to have none, so adding a
 * gradient to one means adding it here.
 */
const definitionCounts: Partial<Record<keyof typeof iconPairRegistry, number>> = {
  Asana: 1,
  ClickUp: 2,
  Confluence: 2,
  Front: 2,
  Jira: 3,
  MsEdge: 6,
  MsOneDrive: 4,
  MsOneNote: 2,
  MsOutlook: 4,
  MsTeams: 5,
  Superhuman: 1,
  Whiteboard: 4,
};

it('gives every gradient on a page an id of its own, and every shape finds its gradient', async () => {
  const marks = Object.entries(iconPairRegistry);
  // Two bright copies and a dark one repeat the same drawing, which is where ids would clash.
  const { container } = await renderInTheme(
    marks.map(([name, { bright: Bright, dark: Dark }]) => (
      <div key={name} data-name={name}>
        <Bright />
        <Bright />
        <Dark />
      </div>
    )),
  );
  const idsIn = (element: Element) => [...element.querySelectorAll('defs > *')].map(({ id }) => id);

  expect(new Set(idsIn(container)).size).toBe(idsIn(container).length);
  for (const image of container.querySelectorAll('svg')) {
    const references = image.innerHTML.match(/(?<=url\(#).+?(?=\))/g) ?? [];
    // Compared within one image, so a shape that borrows a gradient from another copy fails, and
    // so does a definition that no shape refers to. An image without either compares two empty
    // sets.
    expect(new Set(references)).toEqual(new Set(idsIn(image)));
  }
  const counts = marks.map(([name]) => {
    const mark = container.querySelector(`[data-name=${name}]`);
    // Three copies are drawn: MsEdge has 18 ids on the page, and 18 / 3 = 6.
    return [name, mark ? idsIn(mark).length / 3 : undefined];
  });
  expect(Object.fromEntries(counts.filter(([, count]) => count !== 0))).toEqual(definitionCounts);
});

it('lets the caller replace what a mark says about itself', async () => {
  await renderInTheme(<AsanaBright role="img" aria-label="Asana" viewBox="0 0 12 12" width={40} />);
  const image = page.getByRole('img', { name: 'Asana' });
  await expect.element(image).toHaveAttribute('viewBox', '0 0 12 12');
  await expect.element(image).toHaveAttribute('focusable', 'false');
});

it('draws a mark once it is loaded, and a plain file where that fails', async () => {
  const { bright: Disc } = lazyIconPairs.Disc;
  const { dark: Broken } = lazyPair(() => Promise.reject(new Error('no such file')));
  const { container } = await renderInTheme(
    <>
      <Disc data-testid="mark" />
      <Broken data-testid="mark" />
      <iconPairRegistry.Disc.bright />
      <FileDark />
      <FileBright />
    </>,
  );
  // Position picks the image: 0 and 1 are the lazy ones, 2 to 4 what they are compared with. Only
  // the inside counts, as the caller's attributes sit on the svg itself.
  const drawing = (index: number) => container.querySelectorAll('svg')[index]?.innerHTML;
  await expect.poll(() => [drawing(0), drawing(1)]).toEqual([drawing(2), drawing(3)]);
  expect(drawing(1)).not.toBe(drawing(4));
});
