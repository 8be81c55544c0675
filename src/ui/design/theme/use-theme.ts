import { useContext, useMemo } from 'react';
import {
  createThemeProps,
  ThemeContext,
  type ThemeContextValue,
  type ThemeProps,
} from './theme-context.ts';
import { useDocumentTheme } from './use-document-theme.ts';

/** One result for all components below a provider: they are many, and it depends on nothing else. */
const propsByContext = new WeakMap<ThemeContextValue, ThemeProps>();

/** The theme of the nearest provider, or of the document where no provider names one whole. */
export function useTheme(): ThemeProps {
  const context = useContext(ThemeContext);
  const { theme, mode } = context;
  const documentTheme = useDocumentTheme(theme === null || mode === null);
  return useMemo(() => {
    if (theme === null || mode === null) {
      return createThemeProps({
        ...context,
        theme: theme ?? documentTheme.theme,
        mode: mode ?? documentTheme.mode,
      });
    }
    const known = propsByContext.get(context);
    if (known) return known;
    const props = createThemeProps({ ...context, theme, mode });
    propsByContext.set(context, props);
    return props;
  }, [context, theme, mode, documentTheme]);
}
