/*
 * Checks the file icons in a real browser, since both tests rest on what it computes: laid out
 * widths and resolved fills.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { ThemeProvider } from '#ui/design/theme/theme-provider.tsx';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { FileFontSmall, FileTextSmall, FileWordLarge } from './file-type-icons.ts';

// The second icon is large but still found as `FileTextSmall`, which shows that size and name are
// replaced separately. The third needs its own id, or two elements would answer to
// `FileTextSmall`.
it('has a size and a name, which the caller can replace', async () => {
  await renderInTheme(
    <>
      <FileWordLarge />
      <FileTextSmall size="large" />
      <FileTextSmall data-testid="mine" />
    </>,
  );
  const widthOf = (id: string) => page.getByTestId(id).element().getBoundingClientRect().width;
  expect(['FileWordLarge', 'FileTextSmall', 'mine'].map(widthOf)).toEqual([32, 32, 16]);
});

// `initial` leaves a custom property without a value, so `var()` takes its fallback: #7f776f is
// rgb(127, 119, 111) in bright mode, #978f86 is rgb(151, 143, 134) in dark mode.
it('follows the mode, unless the theme names the colour', async () => {
  const { container } = await renderInTheme(
    (['bright', 'dark'] as const).map((mode) => (
      <ThemeProvider key={mode} theme="vis2023" mode={mode}>
        <div style={inlineVars({ '--tvm-color__fileicon__icon': 'initial' })}>
          <FileFontSmall />
        </div>
        <div style={inlineVars({ '--tvm-color__fileicon__icon': 'red' })}>
          <FileFontSmall />
        </div>
      </ThemeProvider>
    )),
  );
  // `FileFontSmall` has one path, so there are four fills in the order of the page: bright without
  // and with the theme's colour, then dark likewise.
  const fills = [...container.querySelectorAll('path')].map((path) => getComputedStyle(path).fill);
  expect(fills).toEqual([
    'rgb(127, 119, 111)',
    'rgb(255, 0, 0)',
    'rgb(151, 143, 134)',
    'rgb(255, 0, 0)',
  ]);
});
