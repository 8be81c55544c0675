import { expect, it } from 'vitest';
import { chooseTicks, readChart } from './chart-data.ts';

it.each([
  [
    [3, 12, 47],
    [0, 10, 20, 30, 40, 50],
  ],
  [
    [0.1, 0.32],
    [0, 0.1, 0.2, 0.3, 0.4],
  ],
  [
    [-20, 30],
    [-20, -10, 0, 10, 20, 30],
  ],
  [[0], [0]],
])('ticks for %j', (values, ticks) => {
  expect(chooseTicks(values)).toEqual(ticks);
});

const pie = { '.tag': 'pie_data', slices: [{ name: 'a', value: 1 }] } as const;
const series = {
  '.tag': 'series_data',
  x_axis: ['x', 'y'],
  y_format: { '.tag': 'percent' },
  series: [{ name: 'a', values: [1] }],
} as const;

it('draws only what the data says, and missing values as zero', () => {
  const chart = (type: string, data: object) =>
    readChart({ '.tag': 'chart', chart_type: { '.tag': type }, data } as never, 'en');
  expect(chart('series', pie)).toBeUndefined();
  expect(chart('pie', series)).toBeUndefined();
  expect(chart('pie', { ...pie, slices: [] })).toBeUndefined();
  const drawn = chart('series', series);
  expect(drawn).toMatchObject({ labels: ['x', 'y'], series: [{ name: 'a', values: [1, 0] }] });
  expect(drawn?.format(12.5)).toBe('12.5%');
  const endless = [Number.POSITIVE_INFINITY, 'NaN'];
  expect(chart('series', { ...series, series: [{ values: endless }] })).toMatchObject({
    series: [{ values: [0, 0] }],
  });
});
