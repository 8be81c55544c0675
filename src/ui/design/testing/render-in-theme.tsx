import type { ReactNode } from 'react';
import { render } from 'vitest-browser-react';
import { AppThemeProvider } from '../theme/app-theme-provider.tsx';
import '../theme/base-styles.ts';

/** Renders with the application's styles and theme, in the bright mode of a plain browser. */
export function renderInTheme(ui: ReactNode) {
  return render(ui, { wrapper: AppThemeProvider });
}
