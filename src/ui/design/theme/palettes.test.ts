/*
 * Checks that the marks and text of each palette stand out enough from the surfaces they are drawn
 * on. Every entry of the pair list is painted as a browser would layer it, tints over surface and
 * mark on top, and the resulting contrast is compared with the entry's minimum. The helpers below
 * do the colour arithmetic on channels from 0 to 255.
 */
import { describe, expect, it } from 'vitest';
import type { ColorName } from '../tokens/color-tokens.ts';
import { type Palette, palettes } from './palettes.ts';

/** Text or mark, the surface below it, tints in between, and the contrast that it needs. */
const pairs: readonly [ColorName, ColorName, readonly ColorName[], number][] = [
  ...(['Background Base', 'Background Subtle', 'Background Raised'] as const).flatMap(
    (background): [ColorName, ColorName, readonly ColorName[], number][] => [
      ['Text Base', background, ['Opacity Surface - State 2'], 4.5],
      ['Text Subtle', background, ['Opacity Surface - State 1'], 4.5],
      ['Primary Base', background, [], 4.5],
      ['Primary Base', background, ['Opacity Surface'], 4.5],
      ['Alert Base', background, ['Opacity Surface'], 4.5],
      ['Warning Base', background, ['Opacity Surface'], 4.5],
      ['Success Base', background, [], 4.5],
      ['Border Bold', background, [], 3],
      ['Utility Focus Ring', background, [], 3],
      ['Icon Accent', background, [], 3],
    ],
  ),
  ...(['Selection', 'Primary', 'Secondary', 'Warning', 'Success', 'Alert'] as const).flatMap(
    (group): [ColorName, ColorName, readonly ColorName[], number][] => [
      [`${group} On Base`, `${group} Base`, [], 4.5],
      [`${group} On Base`, `${group} Base - State 1`, [], 4.5],
      [`${group} On Base`, `${group} Base - State 2`, [], 4.5],
      [`${group} On Surface`, `${group} Surface`, [], 4.5],
      [`${group} On Surface`, `${group} Surface - State 2`, [], 4.5],
    ],
  ),
  ['Primary CTA On Base', 'Primary CTA Base', [], 4.5],
  ['Primary CTA On Base', 'Primary CTA Base - State 1', [], 4.5],
  ['Primary CTA On Base', 'Primary CTA Base - State 2', [], 4.5],
  ['Identity On Yellow', 'Identity Yellow', [], 4.5],
  ['Identity On Blue', 'Identity Blue', [], 4.5],
  ['Text Base', 'Highlight Yellow - Bolder', [], 4.5],
  ['Sync Icon', 'Sync Success', [], 3],
  ['Sync Icon', 'Sync Alert', [], 3],
];

describe.each([
  ['vis2020 bright', palettes.vis2020.bright],
  ['vis2020 dark', palettes.vis2020.dark],
  ['vis2023 bright', palettes.vis2023.bright],
  ['vis2023 dark', palettes.vis2023.dark],
])('%s', (_, palette) => {
  it('keeps text and marks readable', () => {
    // Collects all failing pairs before asserting, so one run reports each with its contrast. A
    // contrast equal to the minimum passes.
    const tooWeak = pairs
      .map(([mark, surface, tints, needed]) => ({
        pair: [mark, surface, ...tints].join(' on '),
        needed,
        contrast: contrastOn(palette, mark, [surface, ...tints]),
      }))
      .filter(({ needed, contrast }) => contrast < needed);
    expect(tooWeak).toEqual([]);
  });
});

type Rgb = readonly [number, number, number];

/**
 * Surfaces go from the bottom up: the first should be opaque, or the black that the stack starts
 * from shows through.
 */
function contrastOn(palette: Palette, mark: ColorName, surfaces: readonly ColorName[]): number {
  const background = surfaces.reduce<Rgb>((below, name) => mix(palette[name], below), [0, 0, 0]);
  // Sorted by luminance, since the ratio needs the lighter one on top whether the mark or the
  // background is lighter. White on black gives 1.05 / 0.05 = 21.
  const [light, dark] = [luminance(mix(palette[mark], background)), luminance(background)].sort(
    (a, b) => b - a,
  );
  return ((light ?? 0) + 0.05) / ((dark ?? 0) + 0.05);
}

/** The colour laid over another one. */
function mix(color: string, below: Rgb): Rgb {
  // Undefined for a hex colour, which is then read as three pairs of digits with alpha 1:
  // "#426ce5" becomes 66, 108, 229.
  const rgba = /^rgba\((.+)\)$/.exec(color)?.[1]?.split(',').map(Number);
  const [red = 0, green = 0, blue = 0, alpha = 1] =
    rgba ?? [1, 3, 5].map((start) => Number.parseInt(color.slice(start, start + 2), 16));
  // 'rgba(138, 119, 92, 0.2)' over white gives red 138 * 0.2 + 255 * 0.8 = 231.6, and likewise
  // 227.8 and 222.4.
  return [
    red * alpha + below[0] * (1 - alpha),
    green * alpha + below[1] * (1 - alpha),
    blue * alpha + below[2] * (1 - alpha),
  ];
}

function luminance(color: Rgb): number {
  const [red = 0, green = 0, blue = 0] = color.map((part) => {
    const value = part / 255;
    // Undoes the sRGB curve, because luminance is a weighted sum of linear light. The weights
    // below add up to 1, so white has luminance 1.
    return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}
