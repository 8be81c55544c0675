/*
 * Checks the colours worked out for stacks: readable texts, pale surfaces, the grey that stands in
 * for unusable input, and the conversion that the picker relies on. The expected values are
 * written out, so a changed threshold or rounding shows up here.
 */
import { expect, test } from 'vitest';
import { formatHexColor, parseHexColor } from './color-value.ts';
import {
  customColorTheme,
  dualColorTheme,
  relativeLuminance,
  stackColorTheme,
} from './stack-color-theme.ts';

const colorsOf = (color: string) => customColorTheme(color).primary.colors;

// The surface keeps hue and saturation and takes lightness 90. "#804040" has its channels near
// 0.50 and 0.25, so its saturation is 0.25 / 0.75, or 33 %.
test.each([
  ['#ffff00', '#1a1918', 'hsl(60, 100%, 90%)'],
  ['#ff0', '#1a1918', 'hsl(60, 100%, 90%)'],
  ['#0000ff', '#ffffff', 'hsl(240, 100%, 90%)'],
  ['#804040', '#ffffff', 'hsl(0, 33%, 90%)'],
  ['#808080', '#ffffff', 'hsl(0, 0%, 90%)'],
])('texts on %s can be read', (color, text, surface) => {
  expect(colorsOf(color)?.['Text Base']).toEqual({ bright: text, dark: text });
  const { colors } = customColorTheme(color).subtle;
  expect(colors?.['Primary Surface']?.bright).toBe(surface);
});

test('what is no colour has the first theme', () => {
  const first = stackColorTheme(0);
  for (const theme of [
    stackColorTheme(17),
    stackColorTheme(99),
    stackColorTheme(16, '#12345'),
    stackColorTheme(undefined),
  ]) {
    expect(theme).toEqual(first);
  }
  // Without this the loop would also pass if all indexes gave the same theme.
  expect(stackColorTheme(3)).not.toEqual(first);
});

test('two colours have a text each', () => {
  const { primary, subtle } = dualColorTheme('#ffffff', '#000000');
  expect(primary.colors?.['Text Base']).toEqual({ bright: '#1a1918', dark: '#ffffff' });
  // Black leaves no room for saturation; the share is set to 0 there instead of dividing 0 by 0.
  expect(subtle.colors?.['Primary Surface']?.dark).toBe('hsl(0, 0%, 25%)');
  expect(relativeLuminance('#ffff00')).toBeCloseTo(0.93, 2);
});

test('a colour survives its way through the picker', () => {
  // Includes black, a near white, and "#c71585", whose hue has to wrap round below red.
  for (const color of ['#003a97', '#ff0000', '#12ab34', '#fefefe', '#000000', '#c71585']) {
    const value = parseHexColor(color);
    expect(value && formatHexColor(value)).toBe(color);
  }
  expect(parseHexColor('#0f0')).toEqual({ hue: 120, saturation: 100, brightness: 100 });
});
