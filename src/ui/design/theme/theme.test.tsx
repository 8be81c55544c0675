/*
 * Renders providers around a small probe element in a browser and reads back the classes and
 * inline variables that `useTheme` gives it. The merging of overrides and the state overlay are
 * checked as plain function calls. The document element is shared by the tests, and some of them
 * change it, so its classes have to be gone before the next one starts.
 */
import { afterEach, describe, expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { AppThemeProvider } from './app-theme-provider.tsx';
import { AppearanceContext } from './appearance.ts';
import './base-styles.ts';
import { stateOverlay } from './state-overlay.ts';
import { mergeThemeOverrides, themeOverrideVars } from './theme-overrides.ts';
import { ThemeProvider, type ThemeProviderProps } from './theme-provider.tsx';
import { useTheme } from './use-theme.ts';

const root = document.documentElement;

// Without this the dark class that one test adds would reach later probes that have no provider.
afterEach(() => root.classList.remove('tvm-Mode--dark', 'tvm-Theme-vis2023'));

function Probe({ isInverse = false }) {
  const { getThemeProps, getInverseProps } = useTheme();
  return <div data-testid="probe" {...(isInverse ? getInverseProps() : getThemeProps())} />;
}

/**
 * Looks the element up anew at each call: when a rerender puts one more provider around the probe,
 * React mounts a new element and the old one is detached.
 */
function probe(): HTMLElement {
  return page.getByTestId('probe').element() as HTMLElement;
}

describe('ThemeProvider', () => {
  // Has a value for the bright mode alone, so the dark mode has nothing to apply.
  const red = { colors: { 'Text Base': { bright: '#ff0000' } } };

  // Each row holds the test's name, the outer props, the inner props and the whole class list.
  // Where neither provider names a mode, the bright default shows.
  it.each<[string, ThemeProviderProps, ThemeProviderProps, string]>([
    [
      'keeps the theme chosen above',
      { theme: 'vis2020' },
      { theme: 'vis2023' },
      'tvm-Theme tvm-Theme--bright tvm-Mode--bright In-Theme-Provider',
    ],
    [
      'replaces it when told to',
      { theme: 'vis2020' },
      { theme: 'vis2023', _dangerouslyEnableMultipleThemes: true },
      'tvm-Theme-vis2023 tvm-Theme-vis2023--bright tvm-Mode--bright In-Theme-Provider',
    ],
    [
      'switches the mode alone',
      { theme: 'vis2023', _dangerouslyIncludeAdditionalClassName: 'extra' },
      { mode: 'dark' },
      'tvm-Theme-vis2023 tvm-Theme-vis2023--dark tvm-Mode--dark In-Theme-Provider extra',
    ],
  ])('%s', async (_, outer, inner, classList) => {
    await render(
      <ThemeProvider {...outer}>
        <ThemeProvider {...inner}>
          <Probe />
        </ThemeProvider>
      </ThemeProvider>,
    );
    // Compares the whole text, so the order counts too: theme classes, marker, then the additional
    // class.
    expect(probe().className).toBe(classList);
  });

  it('draws the inverse in the other mode', async () => {
    await render(
      <ThemeProvider theme="vis2023" mode="bright">
        <Probe isInverse />
      </ThemeProvider>,
    );
    expect(probe().className).toBe(
      'tvm-Theme-vis2023 tvm-Theme-vis2023--dark tvm-Mode--dark In-Theme-Provider tvm-Theme--cancel-inverse',
    );
  });

  it('applies overrides in their mode and drops them on "reset"', async () => {
    const screen = await render(
      <ThemeProvider theme="vis2023" overrides={red}>
        <Probe />
      </ThemeProvider>,
    );
    const property = '--tvm-color__text__base';
    expect(probe().style.getPropertyValue(property)).toBe('#ff0000');
    // "reset" makes the inner provider's overrides undefined, whereas leaving them out would take
    // over those of the parent.
    await screen.rerender(
      <ThemeProvider theme="vis2023" overrides={red}>
        <ThemeProvider overrides="reset">
          <Probe />
        </ThemeProvider>
      </ThemeProvider>,
    );
    expect(probe().style.getPropertyValue(property)).toBe('');
    // A colour without a value for the mode is skipped, which leaves an empty object; undefined
    // comes back only when there are no overrides or no mode.
    expect(themeOverrideVars({ overrides: red, mode: 'dark' })).toEqual({});
  });
});

it('merges overrides over a subtheme, name by name', () => {
  // `a` serves as the subtheme and `b` as the overrides, so the base text comes from `b` and the
  // subtle text stays from `a`. A name is replaced with its modes together, not mode by mode.
  const a = { colors: { 'Text Base': { bright: 'a' }, 'Text Subtle': { bright: 'a' } } };
  const b = { colors: { 'Text Base': { bright: 'b' } } };
  expect(mergeThemeOverrides(b, { tokens: a })).toEqual({
    colors: { 'Text Base': { bright: 'b' }, 'Text Subtle': { bright: 'a' } },
  });
  // A reset on one side hands back the other side's very object, hence the comparison by identity.
  expect(mergeThemeOverrides('reset', { tokens: a })).toBe(a);
  expect(mergeThemeOverrides(b, 'reset')).toBe(b);
  expect(mergeThemeOverrides(undefined, 'reset')).toBe('reset');
});

it('follows the document where nothing provides a theme', async () => {
  await render(<Probe />);
  expect(probe()).toHaveClass('tvm-Theme--bright');
  // Only the mode class is added. Without a theme class the document still counts as the default
  // theme, so the probe turns to that theme's dark class.
  root.classList.add('tvm-Mode--dark');
  // The mutation observer reports after the current code has run, and React renders after that, so
  // this expectation has to retry.
  await expect.element(page.getByTestId('probe')).toHaveClass('tvm-Theme--dark');
});

describe('AppThemeProvider', () => {
  it('dresses the document in the chosen mode and undresses it at the end', async () => {
    const screen = await render(
      <AppearanceContext value={{ isDarkMode: true, hasReducedMotion: false }}>
        <AppThemeProvider>
          <Probe />
        </AppThemeProvider>
      </AppearanceContext>,
    );
    expect(root).toHaveClass('tvm-Theme-vis2023--dark');
    expect(root.style.getPropertyValue('--tvm-color__background__subtle')).toBe('#242321');
    expect(root.style.getPropertyValue('--tvm-utilities__boxshadow__raised')).not.toBe('');
    expect(getComputedStyle(root).colorScheme).toBe('dark');
    await screen.unmount();
    // The provider has to take back what it put on the root, classes and inline variables alike,
    // or they would outlive the application.
    expect(root.className).not.toContain('tvm-');
    expect(root.style.length).toBe(0);
  });

  it('leaves mode and colours to a site that embeds the page', async () => {
    // The two disagree on purpose: the user's choice is dark and the host's is bright, so a bright
    // probe shows that the host decides.
    const embeddingHost = { isDarkMode: false };
    await render(
      <AppearanceContext value={{ isDarkMode: true, hasReducedMotion: false, embeddingHost }}>
        <AppThemeProvider>
          <Probe />
        </AppThemeProvider>
      </AppearanceContext>,
    );
    expect(probe()).toHaveClass('tvm-Theme-vis2023--bright');
    expect(probe().style.length).toBe(0);
  });
});

it('keeps the default pressed tint when only the base is replaced', () => {
  // `Object.values` keeps the order in which the variables were set, so this checks their order as
  // well.
  const values = Object.values(stateOverlay({ bgColors: { base: 'transparent' } }).style);
  expect(values).toEqual([
    'transparent',
    'var(--tvm-color__opacity__surface--state-1)',
    'var(--tvm-motion__duration__xxfast)',
  ]);
});
