/*
 * Draws one chart of an answer as a figure: a head with its title and value label, the drawing,
 * and a hidden table of the same figures. The chart and the locale go through readChart, and the
 * type of the result decides what follows: series data gets the type control and a SeriesChart, a
 * pie gets a PieChart. The chosen type is state of the card and only changes how series are drawn,
 * not the data. A chart that can't be read renders nothing.
 */
import { ChartArea, ChartBar, ChartColumn, ChartLine, ChartSpline } from 'lucide-react';
import { useMemo, useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation, useUiLocale } from '#i18n/use-translation.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { SegmentedControl } from '#ui/design/segmented-control/segmented-control.tsx';
import * as cards from '../cards.css.ts';
import * as styles from './chart.css.ts';
import { type Chart, type ChartData, readChart, toTable } from './chart-data.ts';
import { PieChart } from './pie-chart.tsx';
import { SeriesChart, type SeriesChartType } from './series-chart.tsx';

/**
 * The options stand in the control in this order. Their glyphs are made once as the module loads,
 * not again with each render.
 */
const types: readonly { type: SeriesChartType; icon: Glyph; labelKey: PlainMessageKey }[] = [
  { type: 'column', icon: createGlyph(ChartColumn), labelKey: 'chart_type_column' },
  { type: 'bar', icon: createGlyph(ChartBar), labelKey: 'chart_type_bar' },
  { type: 'line', icon: createGlyph(ChartLine), labelKey: 'chart_type_line' },
  { type: 'smoothLine', icon: createGlyph(ChartSpline), labelKey: 'chart_type_smooth_line' },
  { type: 'area', icon: createGlyph(ChartArea), labelKey: 'chart_type_area' },
];

/** Numbers as a picture, in the form that the user likes best, and as a table for who can't see it. */
export function ChartCard({ chart }: { chart: Chart }) {
  const { t } = useTranslation();
  const locale = useUiLocale();
  // Also held for a pie, which has no use for it, because hooks must run in the same order on
  // every render. A pie with a loss comes back as series data and so begins as columns.
  const [type, setType] = useState<SeriesChartType>('column');
  // Without the third argument numbers are rounded for reading: 1234.567 becomes 1,234.57 in
  // English, in the drawing and the table alike.
  const data = useMemo(() => readChart(chart, locale), [chart, locale]);
  // This has to stay below the hooks, or their number would change when the chart becomes
  // readable.
  if (!data) return null;
  const { title = '', y_label: valueLabel = '', x_label: axisLabel = '' } = chart;
  return (
    <figure className={styles.figure} aria-label={title}>
      <figcaption className={cards.head}>
        <div className={cards.texts}>
          <div className={cards.title}>{title}</div>
          {valueLabel && <div className={cards.text}>{valueLabel}</div>}
        </div>
        {data.type === 'series' && (
          <SegmentedControl
            aria-label={t('chart_type_label')}
            selectedValue={type}
            onSelection={(value) => {
              // Looking the value up narrows it to a known type, and a value outside the list
              // changes nothing.
              const chosen = types.find((it) => it.type === value);
              if (chosen) setType(chosen.type);
            }}
          >
            {types.map(({ type: value, icon, labelKey }) => (
              <SegmentedControl.Option
                key={value}
                value={value}
                variant="icon"
                aria-label={t(labelKey)}
              >
                <UIIcon src={icon} size="small" />
              </SegmentedControl.Option>
            ))}
          </SegmentedControl>
        )}
      </figcaption>
      {data.type === 'series' ? <SeriesChart data={data} type={type} /> : <PieChart data={data} />}
      <DataTable data={data} axisLabel={axisLabel} />
    </figure>
  );
}

/**
 * The drawings are hidden from assistive technology, so this table is what a screen reader gets of
 * the numbers. Both get their texts from the format in data, so they agree.
 */
function DataTable({ data, axisLabel }: { data: ChartData; axisLabel: string }) {
  const { names, rows } = toTable(data);
  return (
    // Tables grow with what they hold, whatever size they are given.
    <div className={visuallyHidden}>
      <table>
        <thead>
          <tr>
            <th scope="col">{axisLabel}</th>
            {names.map((name) => (
              <th key={name} scope="col">
                {name}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map(([label, ...values], row) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: labels may repeat, and rows never move
            <tr key={row}>
              <th scope="row">{label}</th>
              {values.map((value, column) => (
                // biome-ignore lint/suspicious/noArrayIndexKey: as above
                <td key={column}>{value}</td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  );
}
