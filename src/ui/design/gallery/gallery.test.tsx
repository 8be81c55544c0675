import axe from 'axe-core';
import { expect, it } from 'vitest';
import { render } from 'vitest-browser-react';
import { MotionContext } from '../motion/motion-context.ts';
import '../theme/base-styles.ts';
import { Gallery, looks } from './gallery.tsx';
import './without-transitions.css';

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
  const found = violations.flatMap(({ id, nodes }) =>
    nodes.map((node) => `${id}: ${node.target.join(' ')} ${node.html} ${node.failureSummary}`),
  );
  expect(found).toEqual([]);
});
