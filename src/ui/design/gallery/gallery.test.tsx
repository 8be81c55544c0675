/*
 * Draws the whole gallery in a browser, so a new examples file is tested without a change here.
 * One test watches the number of style rules, the other runs axe over the document once for each
 * look.
 */
import axe from 'axe-core';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { MotionContext } from '../motion/motion-context.ts';
import '../theme/base-styles.ts';
// Otherwise they come while the tests look.
import '../tokens/further-atoms.css.ts';
import { Gallery, looks } from './gallery.tsx';
import './without-transitions.css';

it('draws and opens components without making a style rule', async () => {
  const countRules = () =>
    [...document.styleSheets].reduce((sum, sheet) => sum + sheet.cssRules.length, 0);
  // Taken after the imports have brought their styles and before anything is drawn, so that a rule
  // added by drawing shows up as a difference.
  const before = countRules();
  await render(<Gallery look={{ theme: 'vis2023', mode: 'bright' }} />);
  const menu = page.getByRole('region', { name: 'menu' });
  await menu.getByRole('button', { name: 'Sort' }).click();
  // Waits for the open menu; counting earlier would miss rules made on opening.
  await expect.element(page.getByRole('menuitem', { name: 'Move to' })).toBeVisible();
  expect(countRules()).toBe(before);
});

it.each(looks)('every example is accessible in $theme $mode', async (look) => {
  await render(
    <MotionContext value={{ hasReducedMotion: true }}>
      <Gallery look={look} />
    </MotionContext>,
  );
  const { violations } = await axe.run(document, {
    resultTypes: ['violations'],
    // The test runner's page around the gallery is not ours.
    rules: { 'document-title': { enabled: false }, 'html-has-lang': { enabled: false } },
  });
  // One line for each element at fault, so a failed comparison with the empty list tells where to
  // look.
  const found = violations.flatMap(({ id, nodes }) =>
    nodes.map((node) => `${id}: ${node.target.join(' ')} ${node.html} ${node.failureSummary}`),
  );
  expect(found).toEqual([]);
});
