/*
 * Draws series of values over shared labels as columns, bars, lines or areas, with ticks, a tip
 * and a legend. The measured width comes first, and from it follow the room for labels, the height
 * and the step between labels; share, yOf and middleOf then turn values and places into
 * coordinates for all that is drawn. Bars use the same figures with the two axes swapped. Each
 * label has a group that fills its whole step and sets the active index, from which the tip reads
 * its numbers.
 */
import { Fragment, type RefObject, useLayoutEffect, useRef, useState } from 'react';
import { designTokens } from '#ui/design/tokens/design-tokens.ts';
import * as styles from './chart.css.ts';
import { type ChartData, type ChartSeries, chooseTicks, formatKnown } from './chart-data.ts';
import { wrapName } from './wrap-name.ts';

export type SeriesChartType = 'column' | 'bar' | 'line' | 'smoothLine' | 'area';

export interface SeriesChartProps {
  data: Extract<ChartData, { type: 'series' }>;
  type: SeriesChartType;
}

const { Color } = designTokens;

/**
 * Series and slices take these by their place, so a new order would recolour every chart.
 */
export const chartColors = [
  Color['Accent Blue'],
  Color['Accent Orange'],
  Color['Accent Green'],
  Color['Accent Purple'],
  Color['Accent Cyan'],
  Color['Accent Magenta'],
  Color['Accent Yellow'],
  Color['Accent Red'],
] as const;

/**
 * Begins again after the last colour: with eight of them, index 8 gets the first. The pie uses it
 * as well.
 */
export function colorAt(index: number): string {
  return chartColors[index % chartColors.length] ?? chartColors[0];
}

// Pixels.
const usualWidth = 704;
/**
 * In a narrower element the viewBox keeps this width and the drawing is scaled down.
 */
const smallestWidth = 280;
/**
 * For all types but bars, whose height grows with their rows.
 */
const height = 224;
const area = { left: 48, right: 16, top: 16, bottom: 28 };
/** What a label below the drawing needs. */
const labelWidth = 52;
/**
 * An estimate: texts are never measured, so the font size of the label style and this number have
 * to change together.
 */
const letterWidth = 6;
const lineHeight = 13;
/**
 * Longer series are drawn without a dot at each value, save for values that stand alone.
 */
const mostPoints = 12;

/** Values over labels. Pointing at a label shows its numbers. */
export function SeriesChart({ data, type }: SeriesChartProps) {
  const { labels, series, format } = data;
  // The index of the label pointed at, and undefined when the pointer is elsewhere.
  const [active, setActive] = useState<number>();
  const plotRef = useRef<HTMLDivElement>(null);
  const width = useWidth(plotRef);
  const isBar = type === 'bar';
  // Unknown values are left out here, as one undefined would turn the lowest and highest into NaN.
  const ticks = chooseTicks(series.flatMap(({ values }) => values.filter(isKnown)));
  const [lowest = 0, highest = 1] = [ticks[0], ticks.at(-1)];
  // Bars lie on their side: labels need more room there.
  const longest = Math.max(...labels.map((label) => label.length));
  // Ten letters need 24 + 10 × 6 = 84 pixels. The limit of 0.4 leaves most of the width to the
  // bars however long a label is.
  const left = isBar ? Math.min(0.4 * width, 24 + longest * letterWidth) : area.left;
  const columnLength = width - left - area.right;
  // Only every nth label is written when they would run into each other. With a width of 704 there
  // are 640 pixels for the columns, and 20 labels need 1040, so every second one is shown.
  const isCrowded = isBar ? 1 : Math.ceil((labelWidth * labels.length) / columnLength);
  // A label may also use the room of those left out beside it: in the same example 32 × 2 - 4 = 60
  // pixels, which is ten letters.
  const labelRoom = isBar ? left - 16 : (columnLength / labels.length) * isCrowded - 4;
  const names = labels.map((label) => wrapName(label, Math.floor(labelRoom / letterWidth)));
  const mostLines = Math.max(...names.map((lines) => lines.length));
  const rowHeight = Math.max(24, 8 + 10 * series.length, 8 + lineHeight * mostLines);
  // Names of several lines make the drawing higher by as much as they need, so the columns above
  // them keep their 180 pixels.
  const bottom = isBar ? area.bottom : area.bottom + lineHeight * (mostLines - 1);
  const drawnHeight = isBar
    ? area.top + bottom + labels.length * rowHeight
    : height + bottom - area.bottom;
  // The axis of the values runs across for bars and upwards for the others, and labelLength takes
  // the other one.
  const valueLength = isBar ? columnLength : drawnHeight - area.top - bottom;
  const labelLength = isBar ? drawnHeight - area.top - bottom : columnLength;
  const step = labelLength / labels.length;
  // Pixels from the lowest tick. With ticks from -20 to 30, zero lies at 0.4 of the length.
  const share = (value: number) => ((value - lowest) / (highest - lowest)) * valueLength;
  // Subtracted from the bottom, since y grows downwards.
  const yOf = (value: number) => drawnHeight - bottom - share(value);
  const middleOf = (index: number) => left + step * (index + 0.5);

  return (
    <div ref={plotRef} className={styles.plot}>
      <svg
        viewBox={`0 0 ${width} ${drawnHeight}`}
        className={styles.drawing}
        aria-hidden="true"
        onPointerLeave={() => setActive(undefined)}
      >
        {ticks.map((tick) => {
          // The line at zero stands out, because with losses it isn't at the edge.
          const stroke = tick === 0 ? Color['Border Base'] : Color['Border Subtle'];
          const x = left + share(tick);
          return isBar ? (
            <g key={tick}>
              <line x1={x} x2={x} y1={area.top} y2={drawnHeight - bottom} stroke={stroke} />
              <text x={x} y={drawnHeight - 10} textAnchor="middle" className={styles.label}>
                {format(tick)}
              </text>
            </g>
          ) : (
            <g key={tick}>
              <line
                x1={left}
                x2={width - area.right}
                y1={yOf(tick)}
                y2={yOf(tick)}
                stroke={stroke}
              />
              <text x={left - 8} y={yOf(tick) + 4} textAnchor="end" className={styles.label}>
                {format(tick)}
              </text>
            </g>
          );
        })}
        {names.map((lines, index) => {
          // The corner of the whole step and not of the mark, so that small and missing values can
          // be pointed at too.
          const [x, y] = isBar ? [left, area.top + step * index] : [left + step * index, area.top];
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: labels may repeat, and never move
            <g key={index} onPointerEnter={() => setActive(index)}>
              <rect
                x={x}
                y={y}
                width={isBar ? valueLength : step}
                height={isBar ? step : valueLength}
                rx="6"
                className={styles.group}
                data-is-active={active === index}
              />
              {isBar ? (
                <Name
                  lines={lines}
                  x={left - 8}
                  y={y + step / 2 + 4 - (lineHeight * (lines.length - 1)) / 2}
                  textAnchor="end"
                />
              ) : (
                index % isCrowded === 0 && (
                  <Name
                    lines={lines}
                    x={middleOf(index)}
                    y={drawnHeight - bottom + 18}
                    textAnchor="middle"
                  />
                )
              )}
            </g>
          );
        })}
        {series.map(({ name, values }, place) => (
          <g key={name || place} className={styles.marks}>
            {type === 'column' || isBar
              ? values.map((value, index) => {
                  // Returning nothing leaves the place empty, but the next values keep theirs, as
                  // they are placed by index.
                  if (value === undefined) return null;
                  // Of many values each is thin, but there.
                  const thickness = Math.max(1, Math.min(24, (step - 8) / series.length - 2));
                  // Centres the series of a label around its middle, with two pixels between them.
                  // Two series 24 thick start at -25 and 1, so they cover -25 to -1 and 1 to 25.
                  const offset =
                    (place - (series.length - 1) / 2) * (thickness + 2) - thickness / 2;
                  const across = (isBar ? area.top : left) + step * (index + 0.5) + offset;
                  // From zero to the value, whichever is lower first, so that a loss doesn't give
                  // a negative width or height. With ticks from -20 to 30, a value of -10 reaches
                  // from 0.2 to 0.4 of the length.
                  const [from, to] = [share(Math.min(0, value)), share(Math.max(0, value))];
                  const box = isBar
                    ? { x: left + from, y: across, width: to - from, height: thickness }
                    : {
                        x: across,
                        y: drawnHeight - bottom - to,
                        width: thickness,
                        height: to - from,
                      };
                  return (
                    <rect
                      // biome-ignore lint/suspicious/noArrayIndexKey: values never move
                      key={index}
                      {...box}
                      rx="3"
                      {...lookOf(place, series.length)}
                    />
                  );
                })
              : findStretches(values).map(([start, stretch]) => (
                  <Fragment key={start}>
                    {drawLine({
                      points: stretch.map((value, index) => [middleOf(start + index), yOf(value)]),
                      type,
                      color: colorAt(place),
                      base: yOf(0),
                      isDotted: values.length <= mostPoints || stretch.length === 1,
                    })}
                  </Fragment>
                ))}
          </g>
        ))}
      </svg>
      {active !== undefined && (
        <div className={styles.tip} role="status" style={tipPlace(active, labels.length, isBar)}>
          <strong>{labels[active]}</strong>
          {series.map(({ name, values }) => (
            <span key={name}>
              {[name, formatKnown(values[active], format) || '–'].filter(Boolean).join(' ')}
            </span>
          ))}
        </div>
      )}
      {series.length > 1 && (
        <div className={styles.legend}>
          {series.map(({ name }, place) => (
            <span key={name || place} className={styles.legendItem}>
              <svg width="10" height="10" aria-hidden="true">
                <rect
                  x="0.5"
                  y="0.5"
                  width="9"
                  height="9"
                  rx="2.5"
                  {...lookOf(place, type === 'column' || isBar ? series.length : 0)}
                />
              </svg>
              {name}
            </span>
          ))}
        </div>
      )}
    </div>
  );
}

/** The drawing has the width of the answer, so that its texts keep their size in narrow windows. */
function useWidth(ref: RefObject<HTMLElement | null>): number {
  // The usual width serves for the first render, when there is no element to measure yet.
  const [width, setWidth] = useState(usualWidth);
  useLayoutEffect(() => {
    const element = ref.current;
    if (!element) return;
    const measure = () => setWidth(Math.max(smallestWidth, element.clientWidth));
    // Measured in a layout effect, before the browser paints, so the usual width doesn't flash up
    // first. The observer takes over for later changes.
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    return () => observer.disconnect();
  }, [ref]);
  return width;
}

/** Of two, the first is a frame: they can be told apart without colour. */
function lookOf(place: number, count: number) {
  // The legend passes a count of 0 for lines and areas, so this frame is only used for columns and
  // bars.
  if (count === 2 && place === 0) {
    return { fill: Color['Opacity Surface'], stroke: Color['Border Bold'] };
  }
  // The second of two takes the first colour, as the frame beside it uses none.
  return { fill: colorAt(count === 2 ? 0 : place) };
}

interface Line {
  points: readonly (readonly [x: number, y: number])[];
  type: SeriesChartType;
  color: string;
  /** The height at which the value zero is drawn, which the area below a line ends at. */
  base: number;
  /** Each value has a point of its own. */
  isDotted: boolean;
}

const isKnown = (value: number | undefined) => value !== undefined;

/** The values that follow each other without a gap, with the place of the first. */
function findStretches(values: ChartSeries['values']): [start: number, values: number[]][] {
  const stretches: [number, number[]][] = [];
  for (const [place, value] of values.entries()) {
    // Skipped and not joined over: [1, undefined, 3, 4] gives [0, [1]] and [2, [3, 4]], so the
    // line breaks at the gap.
    if (value === undefined) continue;
    if (place > 0 && values[place - 1] !== undefined) stretches.at(-1)?.[1].push(value);
    else stretches.push([place, [value]]);
  }
  return stretches;
}

/**
 * Expects at least one point, which findStretches ensures, as it opens a stretch only with a
 * value. A stretch of one gives a path without length, so its dot is what shows it.
 */
function drawLine({ points, type, color, base, isDotted }: Line) {
  const path = points
    .map(([x, y], index) => {
      const [lastX = x, lastY = y] = points[index - 1] ?? [];
      if (index === 0) return `M${x} ${y}`;
      if (type !== 'smoothLine') return `L${x} ${y}`;
      // Both control points lie halfway across, at the heights of the two ends. From (0, 10) to
      // (20, 50) this is C10 10 10 50 20 50: the curve is level at each value and never swings
      // beyond them.
      const middle = (lastX + x) / 2;
      return `C${middle} ${lastY} ${middle} ${y} ${x} ${y}`;
    })
    .join('');
  // The first and last x close the area along the line at zero, so losses are filled from below up
  // to it.
  const [firstX = 0] = points[0] ?? [];
  const [endX = 0] = points.at(-1) ?? [];
  return (
    <>
      {type === 'area' && (
        <path d={`${path}L${endX} ${base}L${firstX} ${base}z`} fill={color} opacity="0.2" />
      )}
      <path d={path} fill="none" stroke={color} strokeWidth="2" strokeLinejoin="round" />
      {isDotted && points.map(([x, y]) => <circle key={x} cx={x} cy={y} r="3" fill={color} />)}
    </>
  );
}

interface NameProps {
  lines: readonly string[];
  x: number;
  /** The place of the first line of the name. */
  y: number;
  textAnchor: 'middle' | 'end';
}

/**
 * SVG doesn't wrap text, so each line is a tspan that goes back to x. The first has a dy of 0, and
 * the others move down from the line before.
 */
function Name({ lines, x, y, textAnchor }: NameProps) {
  return (
    <text y={y} textAnchor={textAnchor} className={styles.label}>
      {lines.map((line, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: lines never move
        <tspan key={index} x={x} dy={index && lineHeight}>
          {line}
        </tspan>
      ))}
    </text>
  );
}

/** Beside what it tells of, on the side with more room. */
function tipPlace(index: number, count: number, isBar: boolean) {
  // Bars have their labels one below the other, so the tip stays in one corner.
  if (isBar) return { insetBlockStart: 8, insetInlineEnd: 16 };
  const isRight = index >= count / 2;
  // Counted from the nearer side. Of ten labels, index 2 puts the tip 27.6% from the start and
  // index 7 puts it 27.6% from the end, so it opens towards the middle.
  const percent = ((isRight ? count - index : index + 1) / count) * 92;
  return { insetBlockStart: 8, [isRight ? 'insetInlineEnd' : 'insetInlineStart']: `${percent}%` };
}
