/*
 * Checks that one pair of drawings gives two results in the same render, by reading a data
 * attribute that each stub drawing carries.
 */
import type { SVGProps } from 'react';
import { expect, it } from 'vitest';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { ThemeProvider } from '../theme/theme-provider.tsx';
import { PairIcon } from './icon-pair.tsx';

const mark = (name: string) => (props: SVGProps<SVGSVGElement>) => (
  <svg {...props} aria-hidden="true" data-mark={name} />
);

it('shows the drawing for the mode', async () => {
  const pair = { dark: mark('dark'), bright: mark('bright') };
  // The second icon stands under a nested provider, so the nearest provider has to decide and not
  // the outermost.
  const { container } = await renderInTheme(
    <>
      <PairIcon pair={pair} />
      <ThemeProvider mode="dark">
        <PairIcon pair={pair} />
      </ThemeProvider>
    </>,
  );
  const marks = [...container.querySelectorAll('svg')].map((svg) => svg.dataset.mark);
  expect(marks).toEqual(['bright', 'dark']);
});
