/** Pixels from one bar to the next, and of a bar. */
const [step, barWidth] = [4, 2];
/** Of the height, for the loudest. */
const highest = 0.85;
/** Pixels: silence is a line. */
const lowest = 2;

/** The outline of the bars, for an SVG path of this size in pixels. */
export function waveformPath(heights: readonly number[], width: number, height: number): string {
  return barHeights(heights, Math.floor((width - barWidth) / step))
    .map((share, place) => {
      const size = Math.max(lowest, Math.round(share * height));
      return `M${place * step} ${height}v${-size}h${barWidth}v${size}z`;
    })
    .join('');
}

/** The mean of the samples for each bar, as a share of the room. */
export function barHeights(heights: readonly number[], count: number): number[] {
  if (heights.length === 0 || count <= 0) return [];
  const means = Array.from({ length: count }, (_, bar) => {
    const from = Math.floor((bar * heights.length) / count);
    const to = Math.max(from + 1, Math.floor(((bar + 1) * heights.length) / count));
    const samples = heights.slice(from, to);
    return samples.reduce((sum, height) => sum + height, 0) / samples.length;
  });
  const most = Math.max(...means);
  return means.map((mean) => (most > 0 ? (mean / most) * highest : 0));
}
