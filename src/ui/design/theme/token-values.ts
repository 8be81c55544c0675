/*
 * Builds the map from custom property to value for what a theme sets besides its colours. Spacing,
 * motion and utilities are the same in both themes and are made once, as lists of pairs, when the
 * module loads. Radii and type are made for each call of `tokenValues`, which joins the parts into
 * one object; were a property to occur twice, the later pair would win. Some values refer to other
 * tokens instead of repeating them.
 */
import { spacingDimensions } from '../tokens/design-tokens.ts';
import { interfaceFonts } from '../tokens/fonts.ts';
import {
  durationNames,
  easingNames,
  motionPresetNames,
  motionTokens,
} from '../tokens/motion-tokens.ts';
import { breakpoints } from '../tokens/responsive-value.ts';
import { tokenProperty, tokenReference } from '../tokens/token-property.ts';
import type { ThemeName } from './theme-definitions.ts';

/**
 * Pairs rather than objects, so that the parts can be spread into one list and handed to
 * `Object.fromEntries`.
 */
type Entries = readonly (readonly [property: string, value: string])[];

/**
 * The browser takes the first family it has, so the generic name must stay last.
 */
const monospaceFonts =
  'ui-monospace, "SF Mono", "Cascadia Mono", "JetBrains Mono", Menlo, Consolas, "DejaVu Sans Mono", monospace';

/** Pixels. */
const fontSizes = {
  Text: { XLarge: 20, Large: 16, Medium: 14, Small: 13, XSmall: 11 },
  Title: { Large: 24, Medium: 18, Small: 15 },
  Action: { XLarge: 16, Large: 14, Medium: 13, Small: 12 },
};

/** Pixels: running text; labels stand alone on a line and take less. */
const lineHeights = {
  Text: { XLarge: 28, Large: 24, Medium: 20, Small: 20, XSmall: 16 },
  Title: { Large: 32, Medium: 24, Small: 20 },
  Label: { XLarge: 24, Large: 20, Medium: 18, Small: 16, XSmall: 14 },
};

/** Pixels. */
const radii: Record<ThemeName, Record<string, number>> = {
  vis2020: { None: 0, XSmall: 0, Small: 0, Medium: 0, Large: 0, XLarge: 0, XXLarge: 0 },
  vis2023: { None: 0, XSmall: 4, Small: 6, Medium: 8, Large: 10, XLarge: 12, XXLarge: 16 },
};

/**
 * The micro sizes refer to dimensions and follow when one of those changes; the macro sizes are
 * pixels of their own and do not. `pixels` can be called this early because function declarations
 * are hoisted, which a constant holding a function would not be.
 */
const spacing: Entries = [
  ...spacingDimensions.map(
    (size) =>
      [tokenProperty('Spacing', 'Dimension', size), size === '0' ? '0' : `${size}px`] as const,
  ),
  [tokenProperty('Spacing', 'Micro', 'XSmall'), tokenReference('Spacing', 'Dimension', '4')],
  [tokenProperty('Spacing', 'Micro', 'Small'), tokenReference('Spacing', 'Dimension', '8')],
  [tokenProperty('Spacing', 'Micro', 'Medium'), tokenReference('Spacing', 'Dimension', '12')],
  [tokenProperty('Spacing', 'Micro', 'Large'), tokenReference('Spacing', 'Dimension', '16')],
  [tokenProperty('Spacing', 'Micro', 'XLarge'), tokenReference('Spacing', 'Dimension', '20')],
  ...pixels('Spacing', 'Macro', { XSmall: 16, Small: 24, Medium: 32, Large: 40, XLarge: 48 }),
];

const motion: Entries = [
  ...durationNames.map(
    (name) =>
      [tokenProperty('Motion', 'Duration', name), seconds(motionTokens.Duration[name])] as const,
  ),
  ...easingNames.map(
    (name) => [tokenProperty('Motion', 'Easing', name), curve(motionTokens.Easing[name])] as const,
  ),
  ...motionPresetNames.flatMap((name) => {
    // A preset yields two properties, hence `flatMap`. Both are written out as values, not as
    // references to the named durations and easings.
    const { Duration, Easing } = motionTokens.Presets[name];
    return [
      [tokenProperty('Motion', 'Presets', name, 'Duration'), seconds(Duration)],
      [tokenProperty('Motion', 'Presets', name, 'Easing'), curve(Easing)],
    ] as const;
  }),
];

/**
 * A reference inside a custom property is resolved on the element that declares the property. The
 * ring and the shadows thus take a mode's colours where the theme's base class and mode class
 * stand on one element, as `classList` puts them.
 */
const ring = tokenReference('Color', 'Utility', 'Focus Ring');
const shadow = tokenReference('Color', 'Shadow', 'Elevated');

/** The two shadows by themselves: the application sets them on its root as well. */
export const shadowValues = {
  [tokenProperty('Utilities', 'Boxshadow', 'Raised')]: `0 4px 12px 0 ${shadow}`,
  [tokenProperty('Utilities', 'Boxshadow', 'Floating')]: `0 16px 32px 0 ${shadow}`,
};

/**
 * The ring shadows do not read the thickness token: whoever changes the 3px has to change it in
 * all three entries.
 */
const utilities: Entries = [
  ...Object.entries(shadowValues),
  [tokenProperty('Utilities', 'Boxshadow', 'Focus Ring'), `0 0 0 3px ${ring}`],
  [tokenProperty('Utilities', 'Boxshadow', 'Inset Focus Ring'), `inset 0 0 0 3px ${ring}`],
  [tokenProperty('Utilities', 'Focus Ring', 'Thickness'), '3px'],
];

/** Every token of a theme that is no colour: custom property to value. */
export function tokenValues(theme: ThemeName): Record<string, string> {
  // The breakpoints are plain numbers as text, without a unit, unlike the lengths above them.
  return Object.fromEntries([
    ...spacing,
    ...pixels('Radius', undefined, radii[theme]),
    [tokenProperty('Radius', 'Circular'), '999px'],
    ...typeValues(theme),
    ...motion,
    ...utilities,
    ...Object.entries(breakpoints).map(([name, width]) => [
      tokenProperty('Breakpoint', name),
      String(width),
    ]),
  ]);
}

/**
 * The families refer to the three font stacks, so replacing a stack in the same rule changes the
 * families built on it. Only the family for actions depends on the theme: the title stack in
 * vis2023, else the body stack. Both stacks hold the same fonts here.
 */
function typeValues(theme: ThemeName): Entries {
  const body = '--tvm-type__bodyfontstack';
  const title = '--tvm-type__titlefontstack';
  const monospace = '--tvm-type__monospacefontstack';
  return [
    [body, interfaceFonts],
    [title, interfaceFonts],
    [monospace, monospaceFonts],
    [tokenProperty('Type', 'Family', 'Text'), `var(${body})`],
    [tokenProperty('Type', 'Family', 'Title'), `var(${title})`],
    [tokenProperty('Type', 'Family', 'Action'), `var(${theme === 'vis2023' ? title : body})`],
    [tokenProperty('Type', 'Family', 'Monospace'), `var(${monospace})`],
    [tokenProperty('Type', 'Weight', 'Base'), '400'],
    [tokenProperty('Type', 'Weight', 'Strong'), '560'],
    [tokenProperty('Type', 'Weight', 'Monospace'), '400'],
    [tokenProperty('Type', 'Weight', 'Monospace Strong'), '600'],
    [tokenProperty('Type', 'Letterspacing', 'Action'), '0'],
    ...Object.entries(fontSizes).flatMap(([group, sizes]) => pixels('Type', 'Size', sizes, group)),
    ...Object.entries(lineHeights).flatMap(([group, sizes]) =>
      pixels('Type', 'Lineheight', sizes, group),
    ),
  ];
}

/**
 * Makes one pair for each size. With "Type", "Size" and the subgroup "Text", the entry `XLarge:
 * 20` gives the property for Type, Size, Text, XLarge and the value "20px". The subgroup comes
 * last in the parameters but stands before the size's name. Radii have no group, so undefined
 * levels are dropped before the name is made. Zero is written without a unit.
 */
function pixels(
  category: string,
  group: string | undefined,
  sizes: Record<string, number>,
  subgroup?: string,
): Entries {
  const levels = [category, group, subgroup].filter((level) => level !== undefined);
  return Object.entries(sizes).map(([name, size]) => [
    tokenProperty(...levels, name),
    size === 0 ? '0' : `${size}px`,
  ]);
}

/** 100 becomes ".1s", 0 becomes "0s". */
function seconds(milliseconds: number): string {
  // The pattern needs the point after the zero: 0.1 loses its zero, while 0 and 1.5 stay as they
  // are.
  return `${String(milliseconds / 1000).replace(/^0\./, '.')}s`;
}

/**
 * CSS takes exactly four numbers, the first and third between 0 and 1; nothing here checks that.
 */
function curve(numbers: readonly number[]): string {
  return `cubic-bezier(${numbers.join(', ')})`;
}
