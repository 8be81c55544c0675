import { type ReactNode, useContext, useMemo } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import {
  createThemeProps,
  ThemeContext,
  type ThemeContextValue,
  type ThemeProps,
} from './theme-context.ts';
import { defaultMode, defaultTheme, type ThemeMode, type ThemeName } from './theme-definitions.ts';
import type { Subtheme, ThemeOverrides } from './theme-overrides.ts';

export interface ThemeProviderProps {
  /** Counts only where no provider above has chosen a theme. */
  theme?: ThemeName;
  mode?: ThemeMode;
  overrides?: ThemeOverrides | null;
  subtheme?: Subtheme | null;
  /** Whether floating layers opened from here carry the colour overrides. */
  shouldPropagateThemeModifications?: boolean;
  /** Added to every list of theme classes below. */
  _dangerouslyIncludeAdditionalClassName?: string;
  /** Lets `theme` replace the theme chosen above. */
  _dangerouslyEnableMultipleThemes?: boolean;
  children?: ReactNode | ((themeProps: ThemeProps) => ReactNode);
}

/** Chooses theme, mode and colour overrides for the components inside. Draws no element. */
export function ThemeProvider({
  theme,
  mode,
  overrides,
  subtheme,
  shouldPropagateThemeModifications,
  _dangerouslyIncludeAdditionalClassName: ownClass,
  _dangerouslyEnableMultipleThemes: allowsMultipleThemes = false,
  children,
}: ThemeProviderProps) {
  const parent = useContext(ThemeContext);

  const value = useMemo<ThemeContextValue>(() => {
    const forcedTheme = allowsMultipleThemes ? theme : undefined;
    const effectiveSubtheme = subtheme === 'reset' ? undefined : (subtheme ?? parent.subtheme);
    return {
      theme: forcedTheme ?? parent.theme ?? theme ?? null,
      mode: mode ?? parent.mode ?? defaultMode,
      additionalClass: joinClasses(ownClass, parent.additionalClass) || undefined,
      overrides: overrides === 'reset' ? undefined : (overrides ?? parent.overrides),
      subtheme: effectiveSubtheme,
      shouldPropagateThemeModifications:
        shouldPropagateThemeModifications ??
        parent.shouldPropagateThemeModifications ??
        Boolean(subtheme),
    };
  }, [
    parent,
    theme,
    mode,
    overrides,
    subtheme,
    shouldPropagateThemeModifications,
    ownClass,
    allowsMultipleThemes,
  ]);

  return (
    <ThemeContext value={value}>
      {typeof children === 'function' ? children(themePropsOf(value)) : children}
    </ThemeContext>
  );
}

function themePropsOf(value: ThemeContextValue): ThemeProps {
  return createThemeProps({
    ...value,
    theme: value.theme ?? defaultTheme,
    mode: value.mode ?? defaultMode,
  });
}
