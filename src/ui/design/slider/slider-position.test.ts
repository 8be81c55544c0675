/*
 * Checks the geometry of the slider by its numbers, without rendering anything: the filled part of
 * the track, the place of the thumb and the rounded end.
 */
import { expect, it } from 'vitest';
import {
  type SliderRange,
  sliderTrackBackground,
  thumbPosition,
  trackRounding,
} from './slider-position.ts';

it.each<[string, number, number, SliderRange, [number, number]]>([
  ['from the start', 30, 0, { min: 0, max: 100 }, [0, 30]],
  ['down from an origin', -20, 0, { min: -50, max: 50 }, [30, 50]],
  ['up to 0 inside the range', -5, 0, { min: -10, max: 10 }, [25, 50]],
  ['not at all without a range', 5, 5, { min: 5, max: 5 }, [0, 0]],
])('fills the track %s', (_, value, origin, range, expected) => {
  const background = sliderTrackBackground(value, origin, range, false);
  // The gradient names four stops; the first is where the fill starts and the last where it ends.
  // For -20 between -50 and 50 that is 30 / 100, so 30 percent, up to the origin at 50.
  const percentages = [...background.matchAll(/([\d.]+)%/g)].map(([, number]) => Number(number));
  expect([percentages[0], percentages.at(-1)]).toEqual(expected);
});

it('keeps the thumb inside the track', () => {
  const range = { min: 0, max: 10 };
  // The thumb takes 12 of the 112 pixels, which leaves 100 to travel. The value 5 is half of that
  // plus half a thumb: 56.
  expect([0, 5, 10].map((value) => thumbPosition(value, range, 112))).toEqual([6, 56, 106]);
  expect(thumbPosition(5, { min: 5, max: 5 }, 112)).toBe(6);
});

it('rounds the end that the thumb has reached, on the side where it is', () => {
  const range = { min: 0, max: 10 };
  const [left, right] = ['20px 0px 0px 20px', '0px 20px 20px 0px'];
  expect([0, 5, 10].map((value) => trackRounding(value, range, false))).toEqual([
    left,
    undefined,
    right,
  ]);
  expect([0, 10].map((value) => trackRounding(value, range, true))).toEqual([right, left]);
});
