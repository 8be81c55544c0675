import type { ReactNode } from 'react';
import { render } from 'vitest-browser-react';
import { AppThemeProvider } from '../theme/app-theme-provider.tsx';
import '../theme/base-styles.ts';

/** Renders with the application's styles and theme, in the bright mode of a plain browser. */
export async function renderInTheme(ui: ReactNode) {
  const screen = await render(ui, { wrapper: AppThemeProvider });
  // Texts change their widths when the font arrives.
  await document.fonts.ready;
  return screen;
}
