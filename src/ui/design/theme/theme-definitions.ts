export type ThemeName = 'vis2020' | 'vis2023';
export type ThemeMode = 'bright' | 'dark';

interface ModeDefinition {
  /** The elements on which the mode's colours are set. */
  selector: string;
  className: string;
  /** What an element carries to be drawn in this theme and mode. */
  classList: string;
  genericModeClass: string;
  genericModeSelector: string;
}

interface ThemeDefinition {
  /** The elements on which everything but the colours is set. */
  baseSelector: string;
  baseClass: string;
  modes: Record<ThemeMode, ModeDefinition>;
}

export const defaultTheme: ThemeName = 'vis2020';
export const defaultMode: ThemeMode = 'bright';

/** On every element that carries a theme, whichever it is. */
const providerMarker = 'In-Theme-Provider';

/**
 * On surfaces in the opposite mode. There the inverse colours of older style rules are the
 * surface's own, not inverted once more.
 */
export const cancelInverseClass = 'tvm-Theme--cancel-inverse';

/** A page without any theme class is drawn in the default theme and mode. */
export const themeDefinitions: Record<ThemeName, ThemeDefinition> = {
  vis2020: {
    baseSelector: ':where(:root), .tvm-Theme',
    baseClass: 'tvm-Theme',
    modes: {
      bright: modeDefinition('tvm-Theme', 'bright', ':where(:root), .tvm-Theme--bright'),
      dark: modeDefinition('tvm-Theme', 'dark'),
    },
  },
  vis2023: {
    baseSelector: '.tvm-Theme-vis2023',
    baseClass: 'tvm-Theme-vis2023',
    modes: {
      bright: modeDefinition('tvm-Theme-vis2023', 'bright'),
      dark: modeDefinition('tvm-Theme-vis2023', 'dark'),
    },
  },
};

export function oppositeMode(mode: ThemeMode): ThemeMode {
  return mode === 'dark' ? 'bright' : 'dark';
}

/** The classes that draw an element in a theme and mode, or in the opposite mode. */
export function themeClassList({
  theme,
  mode,
  isInverse = false,
  additionalClass,
}: {
  theme: ThemeName;
  mode: ThemeMode;
  isInverse?: boolean;
  additionalClass?: string | undefined;
}): string {
  const { classList } = themeDefinitions[theme].modes[isInverse ? oppositeMode(mode) : mode];
  return [classList, providerMarker, additionalClass, isInverse && cancelInverseClass]
    .filter(Boolean)
    .join(' ');
}

function modeDefinition(
  baseClass: string,
  mode: ThemeMode,
  selector = `.${baseClass}--${mode}`,
): ModeDefinition {
  const className = `${baseClass}--${mode}`;
  const genericModeClass = `tvm-Mode--${mode}`;
  return {
    selector,
    className,
    classList: `${baseClass} ${className} ${genericModeClass}`,
    genericModeClass,
    genericModeSelector: `.${genericModeClass}`,
  };
}
