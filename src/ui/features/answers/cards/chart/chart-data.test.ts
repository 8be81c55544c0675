/*
 * Checks how chart data is read, without rendering: the ticks that are chosen, the charts that are
 * refused, and the texts that figures become. The two fixtures are spread and altered where a test
 * needs another case.
 */
import { expect, it } from 'vitest';
import { chooseTicks, readChart, toTable } from './chart-data.ts';

// For 47 the range divided by five is 9.4, and the next round step is 10, so the ticks end at 50.
// A lone zero has no range and keeps a single tick.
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
/**
 * Two labels but one value: the second label must come out as unknown.
 */
const series = {
  '.tag': 'series_data',
  x_axis: ['x', 'y'],
  y_format: { '.tag': 'percent' },
  series: [{ name: 'a', values: [1] }],
} as const;

/**
 * The cast lets a test pair a chart type with data that doesn't belong to it.
 */
const chart = (type: string, data: object, isExact?: boolean) =>
  readChart({ '.tag': 'chart', chart_type: { '.tag': type }, data } as never, 'en', isExact);

it('draws only what the data says', () => {
  expect(chart('series', pie)).toBeUndefined();
  expect(chart('pie', series)).toBeUndefined();
  expect(chart('pie', { ...pie, slices: [] })).toBeUndefined();
  const drawn = chart('series', series);
  expect(drawn).toMatchObject({
    labels: ['x', 'y'],
    series: [{ name: 'a', values: [1, undefined] }],
  });
  expect(drawn?.format(12.5)).toBe('12.5%');
});

it('a missing figure is no zero, and a small one neither', () => {
  // Null and 'NaN' both count as unknown and give empty cells, while a real zero is written out.
  const values = [null, 0.0042, 'NaN', 0, 1234.567];
  const data = chart('series', { ...series, x_axis: values.map(String), series: [{ values }] });
  const shown = data && toTable(data).rows.map(([, value]) => value);
  expect(shown).toEqual(['', '0.0042%', '', '0%', '1,234.57%']);
  expect(chart('series', series, true)?.format(1234.567)).toBe('1,234.567%');
});

it('a pie has its empty parts, and a loss makes columns of it', () => {
  const slices = [
    { name: 'North', value: 5 },
    { name: 'South', value: 0 },
  ];
  expect(chart('pie', { ...pie, slices })).toMatchObject({ type: 'pie', slices });
  const withLoss = { ...pie, slices: [...slices, { name: 'West', value: -3 }] };
  expect(chart('pie', withLoss)).toMatchObject({
    type: 'series',
    labels: ['North', 'South', 'West'],
    series: [{ values: [5, 0, -3] }],
  });
});
