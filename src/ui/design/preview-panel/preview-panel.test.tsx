/*
 * Checks that a hover card leaves out the sub-title unless asked for it, while a plain panel shows
 * it.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { PreviewPanel } from './preview-panel.tsx';

it.each([
  [{}, true],
  [{ isTooltip: true }, false],
  [{ isTooltip: true, showSubtitle: true }, true],
])('with %j shows its sub-title: %s', async (props, isShown) => {
  // The row's props are spread last, over the defaults under test.
  await renderInTheme(<PreviewPanel title="Roadmap" subtitle="Harbour" {...props} />);
  expect(page.getByText('Harbour').query() !== null).toBe(isShown);
});
