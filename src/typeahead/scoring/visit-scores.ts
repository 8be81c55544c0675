import type { Hits, UnscoredResult } from '../model.ts';

const hourMs = 3_600_000;
const dayMs = 24 * hourMs;

/** Age in days of what still counts, and how many visits within it are as good as more. */
type Window = readonly [key: string, days: number, enough: number];

const clickWindows: readonly Window[] = [
  ['last1h', 1 / 24, 1],
  ['last4h', 4 / 24, 3],
  ['last8h', 8 / 24, 5],
  ['last1d', 1, 7],
  ['last3d', 3, 9],
  ['last7d', 7, 11],
];
const viewWindows: readonly Window[] = [...clickWindows, ['last30d', 30, 11]];

interface Decay {
  maxScore: number;
  minScore: number;
  exp: number;
}
const recently: Decay = { maxScore: 0.995, minScore: 0.0001, exp: -0.15 };
/** Pages are visited again after weeks, unlike rows of the typeahead. */
const slowly: Decay = { ...recently, exp: -0.005 };

/** How much something still counts after so many days. */
function decayScore(days: number, { maxScore, minScore, exp }: Decay): number {
  return maxScore * Math.exp(exp * Math.abs(days)) + minScore;
}

export function lastClickedScore(hits: Hits | undefined, now: number): number {
  const mostRecentMs = hits?.mostRecentMs;
  if (!mostRecentMs) return 0;
  const elapsedMs = now - mostRecentMs;
  return elapsedMs < hourMs ? 1 : decayScore(elapsedMs / dayMs, recently);
}

const clickFrequency = frequencyScore(clickWindows, recently);

export function frequentlyClickedScore(hits: Hits | undefined): number {
  return clickFrequency(hits?.history);
}

export function lastBrowserViewedScore(row: UnscoredResult, now: number): number {
  if (row.type !== 'recommendation' || !row.result.lastBrowserViewMs) return 0;
  return decayScore((now - row.result.lastBrowserViewMs) / dayMs, recently);
}

const viewFrequency = frequencyScore(viewWindows, slowly);

export function frequentlyBrowserViewedScore(row: UnscoredResult): number {
  return row.type === 'recommendation' ? viewFrequency(row.result.browserViewsHistory) : 0;
}

/** From 0 to 1, which is reached when every window has enough visits. */
function frequencyScore(windows: readonly Window[], decay: Decay) {
  const weights = windows.map(([, days]) => decayScore(days, decay));
  const total = weights.reduce((sum, weight) => sum + weight, 0);
  return (counts: object | null | undefined): number => {
    if (!counts) return 0;
    const sum = windows.reduce((sum, [key, , enough], index) => {
      const count = Number(Reflect.get(counts, key) ?? 0);
      return sum + (Math.min(count, enough) / enough) * (weights[index] ?? 0);
    }, 0);
    return Math.min(sum / total, 1);
  };
}
