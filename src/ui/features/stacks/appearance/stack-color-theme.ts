import { requireValue } from '#runtime/present-values.ts';
import { customColorIndex, isValidHexColor } from '#stack-model/stack.ts';
import { stackColors } from '#ui/design/stack-sign/stack-colors.ts';
import type { ThemeColorOverrides } from '#ui/design/theme/theme-overrides.ts';
import { parseHexColor } from './color-value.ts';

/** How the parts of a page look that belong to one stack. */
export interface StackColorTheme {
  /** Colours for the stack's icon, and for surfaces that are all colour. */
  primary: ThemeColorOverrides;
  /** Colours for large surfaces. */
  subtle: ThemeColorOverrides;
}

const darkText = '#1a1918';
const lightText = '#ffffff';
const subtleDarkText = 'rgba(0, 0, 0, 0.58)';
const subtleLightText = 'rgba(255, 255, 255, 0.67)';

/** By the stack's `color_index`. One that means no colour, or that we don't know, is grey. */
export function stackColorTheme(
  colorIndex: number | undefined,
  customColor?: string,
): StackColorTheme {
  if (colorIndex === customColorIndex) return customColorTheme(customColor);
  const { bright, dark } = stackColors(colorIndex ?? 0);
  const text = { bright: bright.text, dark: dark.text };
  return {
    primary: {
      colors: { 'Primary Surface': { bright: bright.tile, dark: dark.tile }, 'Text Base': text },
    },
    subtle: {
      colors: { 'Primary Surface': { bright: bright.band, dark: dark.band }, 'Text Base': text },
    },
  };
}

/** Takes "#" and three or six hexadecimal digits. */
export function customColorTheme(color: string | undefined): StackColorTheme {
  if (!color || !isValidHexColor(color)) return stackColorTheme(0);
  const isLight = relativeLuminance(color) > 0.5;
  const surface = withLightness(color, 90);
  return {
    primary: {
      colors: {
        'Primary Surface': both(color),
        'Text Base': both(isLight ? darkText : lightText),
        'Text Subtle': both(isLight ? subtleDarkText : subtleLightText),
      },
    },
    subtle: { colors: { 'Primary Surface': both(surface) } },
  };
}

/** One colour for each mode. Their texts are black or white, whichever can be read, unless given. */
export function dualColorTheme(
  brightColor: string,
  darkColor: string,
  brightText = textOn(brightColor),
  darkModeText = textOn(darkColor),
): StackColorTheme {
  return {
    primary: {
      colors: {
        'Primary Surface': { bright: brightColor, dark: darkColor },
        'Text Base': { bright: brightText, dark: darkModeText },
      },
    },
    subtle: {
      colors: {
        'Primary Surface': {
          bright: withLightness(brightColor, 90),
          dark: withLightness(darkColor, 25),
        },
      },
    },
  };
}

/** Between 0 for black and 1 for white, as contrasts are reckoned. */
export function relativeLuminance(color: string): number {
  const [red, green, blue] = channelsOf(color).map((channel) =>
    channel <= 0.03928 ? channel / 12.92 : ((channel + 0.055) / 1.055) ** 2.4,
  ) as [number, number, number];
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function textOn(color: string): string {
  return relativeLuminance(color) > 0.5 ? darkText : lightText;
}

/** Each between 0 and 1. */
function channelsOf(color: string): [red: number, green: number, blue: number] {
  const digits = color.slice(1);
  const full = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
  const channel = (start: number) => Number.parseInt(full.slice(start, start + 2), 16) / 255;
  return [channel(0), channel(2), channel(4)];
}

/** The same hue and saturation with another lightness, in percent. */
function withLightness(color: string, lightness: number): string {
  const { hue, saturation, brightness } = requireValue(parseHexColor(color), 'color');
  const middle = (brightness / 100) * (1 - saturation / 200);
  const reach = Math.min(middle, 1 - middle);
  const share = reach === 0 ? 0 : (brightness / 100 - middle) / reach;
  return `hsl(${Math.round(hue)}, ${Math.round(share * 100)}%, ${lightness}%)`;
}

function both(value: string) {
  return { bright: value, dark: value };
}
