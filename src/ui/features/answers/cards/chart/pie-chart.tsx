/*
 * Draws a ring of slices beside a list with their names, values and percentages. Each slice is
 * first given its start and end as shares of the total, which ringPiece then turns into a path.
 * Ring and list share one active index, so pointing at either dims the other slices in both.
 */
import { useState } from 'react';
import * as styles from './chart.css.ts';
import type { ChartData } from './chart-data.ts';
import { colorAt } from './series-chart.tsx';

const size = 176;
const radius = 80;
/** Of the hole in the middle. */
const innerRadius = 46;

/** Parts of a whole, with their names and values beside them. */
export function PieChart({ data }: { data: Extract<ChartData, { type: 'pie' }> }) {
  const { slices, format } = data;
  const [active, setActive] = useState<number>();
  // Above zero, as readChart only returns a pie when no value is negative and at least one isn't
  // zero.
  const total = slices.reduce((sum, { value }) => sum + value, 0);
  let end = 0;
  const parts = slices.map((slice) => {
    // Each slice begins where the last one ended: values 1 and 3 give 0 to 0.25 and 0.25 to 1.
    const start = end;
    end += slice.value / total;
    return { ...slice, start, end, share: slice.value / total };
  });
  return (
    <div className={styles.pie}>
      <svg
        width={size}
        height={size}
        viewBox={`${-size / 2} ${-size / 2} ${size} ${size}`}
        aria-hidden="true"
      >
        {parts.map(({ name, start, end: stop }, index) => (
          <path
            key={`${name}-${start}`}
            d={ringPiece(start, stop)}
            fill={colorAt(index)}
            className={styles.slice}
            data-is-dimmed={active !== undefined && active !== index}
            onPointerEnter={() => setActive(index)}
            onPointerLeave={() => setActive(undefined)}
          />
        ))}
      </svg>
      <ul className={styles.slices}>
        {parts.map(({ name, value, start, share }, index) => (
          <li
            key={`${name}-${start}`}
            className={styles.sliceRow}
            data-is-dimmed={active !== undefined && active !== index}
            onPointerEnter={() => setActive(index)}
            onPointerLeave={() => setActive(undefined)}
          >
            <span className={styles.swatch} style={{ background: colorAt(index) }} />
            <span className={styles.sliceName}>{name}</span>
            <span>{format(value)}</span>
            <span className={styles.share}>{Math.round(share * 100)}%</span>
          </li>
        ))}
      </ul>
    </div>
  );
}

/** Between two shares of the whole, clockwise from the top. */
function ringPiece(start: number, end: number): string {
  // A whole ring would begin where it ends, and be nothing.
  const stop = end - start >= 1 ? end - 1e-5 : end;
  const at = (share: number, distance: number) => {
    // Zero is at the top. The cosine is negated because y grows downwards in SVG, so a share of
    // 0.25 lies to the right, at x = distance and y = 0.
    const angle = 2 * Math.PI * share;
    return `${distance * Math.sin(angle)} ${-distance * Math.cos(angle)}`;
  };
  // Two arcs of the same radius and direction could join the points. A piece of 0.75 needs the
  // long one, or it would be drawn as a short arc around another centre.
  const isLarge = stop - start > 0.5 ? 1 : 0;
  // Clockwise along the outer edge, straight in, back along the inner edge in the other direction,
  // and closed.
  return (
    `M${at(start, radius)}A${radius} ${radius} 0 ${isLarge} 1 ${at(stop, radius)}` +
    `L${at(stop, innerRadius)}A${innerRadius} ${innerRadius} 0 ${isLarge} 0 ${at(start, innerRadius)}z`
  );
}
