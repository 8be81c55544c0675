export interface WaveformDrawing {
  canvas: HTMLCanvasElement;
  color: string;
  /** Pixels. */
  width: number;
  height: number;
  /** As loud as the recording is, from its start to its end. */
  heights: readonly number[];
}

/** Pixels from one bar to the next, and of a bar. */
const [step, barWidth] = [4, 2];
/** Of the height, for the loudest. */
const highest = 0.85;
/** Silence is a line. */
const lowest = 2;

export function drawWaveform({ canvas, color, width, height, heights }: WaveformDrawing): void {
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d');
  if (!context || width <= 0 || height <= 0) return;
  context.fillStyle = color;
  barHeights(heights, Math.floor((width - barWidth) / step)).forEach((share, place) => {
    const size = Math.max(lowest, share * height);
    context.fillRect(place * step, height - size, barWidth, size);
  });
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
