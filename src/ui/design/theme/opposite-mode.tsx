import type { ReactNode } from 'react';
import { oppositeMode } from './theme-definitions.ts';
import { ThemeProvider } from './theme-provider.tsx';
import { useTheme } from './use-theme.ts';

/** Draws what is inside bright on a dark page, and dark on a bright one. */
export function OppositeMode({ children }: { children: ReactNode }) {
  const { mode } = useTheme();
  return (
    <ThemeProvider mode={oppositeMode(mode)}>
      {({ getThemeProps }) => <div {...getThemeProps()}>{children}</div>}
    </ThemeProvider>
  );
}
