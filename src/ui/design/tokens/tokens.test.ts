/*
 * Pins down what the token helpers give: the names of custom properties, the filling and mapping
 * of values by width, the classes and inline variables that styling props turn into, and the
 * rounding to device pixels. The functions are called directly and nothing is rendered. The one
 * thing the tests change around them is a stubbed `window`, which is put back after each case.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { designTokens, spacingVars } from './design-tokens.ts';
import { inlineVars, mapStyleProps, type StylingByWidth } from './map-style-props.ts';
import {
  fillResponsiveValue,
  mapResponsiveValue,
  normalizeResponsiveValue,
} from './responsive-value.ts';
import { roundToDevicePixel } from './round-to-device-pixel.ts';
import { typeSizeToken } from './type-size-token.ts';

describe('token names', () => {
  it.each([
    [designTokens.Color['Opacity Surface - State 1'], 'color__opacity__surface--state-1'],
    [designTokens.Color['Primary CTA On Base'], 'color__primary-cta__on-base'],
    [designTokens.Color['Border Subtle - On Base'], 'color__border__subtle--on-base'],
    [designTokens.Spacing['Micro XSmall'], 'spacing__micro__xsmall'],
    [designTokens.Spacing['24'], 'spacing__dimension__24'],
    [designTokens.Type.Lineheight['Label XSmall'], 'type__lineheight__label__xsmall'],
    [
      designTokens.Motion.Presets['FadeSlide In'].Duration,
      'motion__presets__fadeslide-in__duration',
    ],
    [
      designTokens.Utilities.Boxshadow['Inset Focus Ring'],
      'utilities__boxshadow__inset-focus-ring',
    ],
  ])('%s', (reference, property) => expect(reference).toBe(`var(--tvm-${property})`));

  // There is no text above "Large", so `xlarge` shares it. Without a size it is `medium`, and a
  // font other than `Action` gives a "Text" size.
  it('gives the largest controls the "Large" text', () => {
    expect(typeSizeToken({ font: 'Action', size: 'xlarge' })).toBe('Action Large');
    expect(typeSizeToken({ font: 'Title' })).toBe('Text Medium');
  });
});

describe('responsive values', () => {
  it('fills each width from the one below it', () => {
    expect(fillResponsiveValue({ medium: 'center' }, 'flex-start')).toEqual({
      xsmall: 'flex-start',
      small: 'flex-start',
      medium: 'center',
      large: 'center',
      xlarge: 'center',
    });
  });

  it('keeps a plain value plain until it is normalised', () => {
    const mapped = mapResponsiveValue('left', (value) => `${value}!`);
    expect(mapped).toBe('left!');
    expect(normalizeResponsiveValue(mapped)).toEqual({ xsmall: 'left!' });
    // The callback gets the width as its second argument. A width whose value is undefined is left
    // out, not mapped, so `large` has no entry.
    expect(mapResponsiveValue({ small: 'a', large: undefined }, (_, width) => width)).toEqual({
      small: 'small',
    });
  });
});

describe('mapStyleProps', () => {
  // Each width has a class name and a variable. In the result the variable is a bare key:
  // `var(--xs)` becomes `--xs`.
  const table: StylingByWidth = {
    xsmall: ['xs', 'var(--xs)'],
    small: ['s', 'var(--s)'],
    medium: ['m', 'var(--m)'],
    large: ['l', 'var(--l)'],
    xlarge: ['xl', 'var(--xl)'],
  };

  // A string that names a token becomes its variable, another string such as `8px` stays as it is,
  // and a number gives neither class nor style. A width that the table lacks, such as `huge`, is
  // passed over.
  it.each([
    ['8', 'xs', { '--xs': spacingVars['8'] }],
    ['0', 'xs', { '--xs': spacingVars['0'] }],
    ['8px', 'xs', { '--xs': '8px' }],
    [8, '', {}],
    [0, '', {}],
    [undefined, '', {}],
    [{ small: '8', huge: '16' }, 's', { '--s': spacingVars['8'] }],
    [
      { xsmall: 'Micro Small', medium: 'Macro Small' },
      'xs m',
      { '--xs': spacingVars['Micro Small'], '--m': spacingVars['Macro Small'] },
    ],
  ])('%j', (styleProps, className, style) => {
    const result = mapStyleProps({ styleProps, varMap: spacingVars, sizeToStylingMapping: table });
    expect(result).toEqual([className, style]);
  });

  it('writes inline variables as text', () => {
    const style = inlineVars({ 'var(--a)': 1, '--b': 'x', '--c': null });
    expect(String(style)).toBe('--a:1;--b:x');
  });
});

describe('roundToDevicePixel', () => {
  afterEach(() => void vi.unstubAllGlobals());

  // At a ratio of 2, 10.3 is 20.6 device pixels, rounded to 21, which gives 10.5. Without a ratio,
  // or without a window, the ratio counts as 1 and 10.3 gives 10.
  it.each([
    [{ devicePixelRatio: 2 }, 10.5],
    [{ devicePixelRatio: 1 }, 10],
    [{}, 10],
    [undefined, 10],
  ])('in the window %j', (window, expected) => {
    vi.stubGlobal('window', window);
    expect(roundToDevicePixel(10.3)).toBe(expected);
  });
});
