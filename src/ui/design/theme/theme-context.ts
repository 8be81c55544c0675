import { type CSSProperties, createContext } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { type ThemeMode, type ThemeName, themeClassList } from './theme-definitions.ts';
import {
  mergeThemeOverrides,
  type Subtheme,
  type ThemeOverrides,
  themeOverrideVars,
} from './theme-overrides.ts';

export interface ThemeContextValue {
  /** Null where no provider has chosen one: the document decides. */
  theme: ThemeName | null;
  mode: ThemeMode | null;
  additionalClass?: string | undefined;
  overrides?: ThemeOverrides | null | undefined;
  subtheme?: Subtheme | null | undefined;
  shouldPropagateThemeModifications?: boolean | undefined;
}

export const ThemeContext = createContext<ThemeContextValue>({ theme: null, mode: null });

interface StyledProps {
  className?: string | undefined;
  style?: CSSProperties | undefined;
}

type AddTheme = <Props extends StyledProps>(
  props?: Props,
) => Props & { className: string; style?: CSSProperties | undefined };

/** What a component needs to draw a root of its own in the theme. */
export interface ThemeProps {
  theme: ThemeName;
  mode: ThemeMode;
  /** Adds the theme's classes and override variables to the properties of an element. */
  getThemeProps: AddTheme;
  /** The same in the opposite mode, for surfaces that stand out from the page. */
  getInverseProps: AddTheme;
  hasThemeOverrides: boolean;
  /** Whether surfaces outside the subtree (floating layers) carry the override variables too. */
  shouldPropagateThemeModifications: boolean;
}

export function createThemeProps({
  theme,
  mode,
  additionalClass,
  overrides,
  subtheme,
  shouldPropagateThemeModifications = Boolean(subtheme),
}: ThemeContextValue & { theme: ThemeName; mode: ThemeMode }): ThemeProps {
  const merged = mergeThemeOverrides(overrides, subtheme);
  const variables = themeOverrideVars({ overrides: merged, mode });
  const inverseVariables = themeOverrideVars({ overrides: merged, mode, isInverse: true });
  return {
    theme,
    mode,
    getThemeProps: addTheme(themeClassList({ theme, mode, additionalClass }), variables),
    getInverseProps: addTheme(
      themeClassList({ theme, mode, isInverse: true, additionalClass }),
      inverseVariables,
    ),
    hasThemeOverrides: Boolean(variables && inverseVariables),
    shouldPropagateThemeModifications,
  };
}

function addTheme(classList: string, variables: Record<string, string> | undefined): AddTheme {
  return (props) => {
    const className = joinClasses(props?.className, classList);
    const style = props?.style || variables ? { ...props?.style, ...variables } : undefined;
    // Without properties the result is the class list and the style alone.
    const base = props ?? ({} as NonNullable<typeof props>);
    return style ? { ...base, className, style } : { ...base, className };
  };
}
