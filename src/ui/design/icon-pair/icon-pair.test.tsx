import type { SVGProps } from 'react';
import { expect, it } from 'vitest';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { ThemeProvider } from '../theme/theme-provider.tsx';
import { PairIcon } from './icon-pair.tsx';
import { lazyIconPair } from './lazy-icon-pair.tsx';

const mark = (name: string) => (props: SVGProps<SVGSVGElement>) => (
  <svg {...props} aria-hidden="true" data-mark={name} />
);
const general = { dark: mark('general dark'), bright: mark('general bright') };

it('loads the drawing for the mode, and shows the general one if that fails', async () => {
  const pair = lazyIconPair(
    'Disc',
    {
      dark: () => Promise.reject(new Error('offline')),
      bright: () => Promise.resolve({ DiscBright: mark('disc') }),
    },
    general,
  );
  const { container } = await renderInTheme(
    <>
      <PairIcon pair={pair} />
      <ThemeProvider mode="dark">
        <PairIcon pair={pair} />
      </ThemeProvider>
    </>,
  );
  await expect
    .poll(() => [...container.querySelectorAll('svg')].map((svg) => svg.getAttribute('data-mark')))
    .toEqual(['disc', 'general dark']);
});
