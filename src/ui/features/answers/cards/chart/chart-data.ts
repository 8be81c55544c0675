import type { FlairComponent } from '#chat-model/flair.ts';

export type Chart = Extract<FlairComponent, { '.tag': 'chart' }>;

export interface ChartSeries {
  name: string;
  /** Undefined where nothing is known: a zero would be a figure. */
  values: readonly (number | undefined)[];
}

/** A chart as it can be drawn. */
export type ChartData =
  | {
      type: 'series';
      labels: readonly string[];
      series: readonly ChartSeries[];
      format: FormatValue;
    }
  | { type: 'pie'; slices: readonly { name: string; value: number }[]; format: FormatValue };

export type FormatValue = (value: number) => string;

/**
 * Undefined when the data isn't what the chart says it is, or when there is none.
 *
 * @param isExact for copies: others may reckon on.
 */
export function readChart(chart: Chart, locale: string, isExact = false): ChartData | undefined {
  const { data } = chart;
  const type = tagOf(chart.chart_type);
  const digits = new Intl.NumberFormat(locale, isExact ? exactly : rounded);
  if (type === 'series' && data?.['.tag'] === 'series_data') {
    const { series = [], x_axis: axis = [], y_format, y_unit = '' } = data;
    const labels = axis.map(String);
    const known = series.map(({ name = '', values = [] }) => ({
      name,
      values: labels.map((_, index) => toNumber(values[index])),
    }));
    if (labels.length === 0 || known.length === 0) return undefined;
    return { type, labels, series: known, format: createFormat(y_format, y_unit, digits) };
  }
  if (type === 'pie' && data?.['.tag'] === 'pie_data') {
    const slices = (data.slices ?? []).flatMap(({ name = '', value }) => {
      const number = toNumber(value);
      return number === undefined ? [] : [{ name, value: number }];
    });
    if (!slices.some(({ value }) => value !== 0)) return undefined;
    const { value_format, value_unit = '' } = data;
    const format = createFormat(value_format, value_unit, digits);
    if (slices.every(({ value }) => value >= 0)) return { type, slices, format };
    // Losses are no part of a whole.
    const series = [{ name: '', values: slices.map(({ value }) => value) }];
    return { type: 'series', labels: slices.map(({ name }) => name), series, format };
  }
  return undefined;
}

/** The figures of a chart: the names of its columns, and rows that begin with what they are about. */
export function toTable(data: ChartData): { names: readonly string[]; rows: readonly string[][] } {
  const { format } = data;
  if (data.type === 'pie') {
    return { names: [''], rows: data.slices.map(({ name, value }) => [name, format(value)]) };
  }
  const { labels, series } = data;
  return {
    names: series.map(({ name }) => name),
    rows: labels.map((label, index) => [
      label,
      ...series.map(({ values }) => formatKnown(values[index], format)),
    ]),
  };
}

/** Empty for what isn't known. */
export function formatKnown(value: number | undefined, format: FormatValue): string {
  return value === undefined ? '' : format(value);
}

/** What isn't a finite number has no place in a drawing. */
function toNumber(value: unknown): number | undefined {
  const number = Number(value ?? Number.NaN);
  return Number.isFinite(number) ? number : undefined;
}

const rounded: Intl.NumberFormatOptions = {
  maximumFractionDigits: 2,
  // Rates such as 0.0042 would be nothing.
  maximumSignificantDigits: 3,
  roundingPriority: 'morePrecision',
};
/** More would be the noise of sums such as 0.1 + 0.2. */
const exactly: Intl.NumberFormatOptions = { maximumSignificantDigits: 15 };

function createFormat(format: unknown, unit: string, digits: Intl.NumberFormat): FormatValue {
  const end = tagOf(format) === 'percent' ? '%' : unit && ` ${unit}`;
  return (value) => `${digits.format(value)}${end}`;
}

function tagOf(value: unknown): string | undefined {
  if (typeof value === 'object' && value && '.tag' in value) return String(value['.tag']);
  return undefined;
}

/** Round values at even distances, from zero or below to the highest value or above. */
export function chooseTicks(values: readonly number[], count = 5): number[] {
  const lowest = Math.min(0, ...values);
  const highest = Math.max(0, ...values);
  const raw = (highest - lowest || 1) / count;
  const power = 10 ** Math.floor(Math.log10(raw));
  const step = ([1, 2, 2.5, 5, 10].find((it) => it * power >= raw) ?? 10) * power;
  const first = Math.floor(lowest / step);
  const last = Math.ceil(highest / step);
  // Otherwise sums such as 0.1 + 0.2 would show.
  const round = (value: number) => Number(value.toPrecision(12));
  return Array.from({ length: last - first + 1 }, (_, index) => round((first + index) * step));
}
