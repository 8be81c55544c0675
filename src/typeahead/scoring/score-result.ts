import {
  SCORING_COMPONENT_KEYS,
  type ScoringComponentKey,
  type ScoringNotes,
  type TypeaheadResult,
  type UnscoredResult,
} from '../model.ts';
import { rulesOf } from '../row-rules.ts';
import { getScoringWeights, type ScoringWeights } from './scoring-weights.ts';
import { titleMatcher } from './title-match.ts';
import {
  frequentlyBrowserViewedScore,
  frequentlyClickedScore,
  lastBrowserViewedScore,
  lastClickedScore,
} from './visit-scores.ts';

/** Gives rows their scores for a query. Make it once for all rows of a source. */
export function scoreTypeaheadResult(query: string): (row: UnscoredResult) => TypeaheadResult {
  const matchTitle = titleMatcher(query);
  const weights = getScoringWeights(query.length);
  const now = Date.now();
  return (row) => {
    const { fixedScore: pinnedScore } = rulesOf(row);
    if (pinnedScore !== undefined) {
      const scoringNotes = { pinned: true, scoringComponents: emptyScoringComponents() };
      return { ...row, score: pinnedScore, scoringNotes, sectionScore: 0 };
    }
    const { score, scoringComponents } = weigh(weights, {
      titleMatchScore: query ? matchTitle(row) : null,
      lastClickedScore: lastClickedScore(row.hits, now),
      frequentlyClickedScore: frequentlyClickedScore(row.hits),
      lastBrowserViewedScore: lastBrowserViewedScore(row, now),
      frequentlyBrowserViewedScore: frequentlyBrowserViewedScore(row),
      fileTypeScore: fileTypeScore(row),
      serverScore: serverScore(row),
    });
    return { ...row, score, scoringNotes: { pinned: false, scoringComponents }, sectionScore: 0 };
  };
}

/**
 * Scores rows for another query than the one that they were found for. Only their titles are compared
 * anew: the weights are those of the process that found them, which may be others than here.
 */
export function rescoreTypeaheadResult(query: string): (row: TypeaheadResult) => TypeaheadResult {
  const matchTitle = titleMatcher(query);
  return (row) => {
    const { pinned, scoringComponents: known } = row.scoringNotes;
    if (pinned) return row;
    const { score, scoringComponents } = weigh(
      mapComponents((key) => known[key].configuredWeight),
      {
        ...mapComponents((key) => known[key].unweightedScore),
        titleMatchScore: query ? matchTitle(row) : null,
      },
    );
    return { ...row, score, scoringNotes: { pinned, scoringComponents } };
  };
}

/** The components of rows whose score is fixed. */
export function emptyScoringComponents(): ScoringNotes['scoringComponents'] {
  return mapComponents(() => ({
    unweightedScore: null,
    weightedScore: null,
    configuredWeight: 0,
    appliedWeight: null,
  }));
}

/**
 * The mean of the components by their weights. Those that say nothing about the row are null: their
 * weights don't count either.
 */
function weigh(weights: ScoringWeights, values: Record<ScoringComponentKey, number | null>) {
  let total = 0;
  for (const key of SCORING_COMPONENT_KEYS) if (values[key] !== null) total += weights[key];
  let score = 0;
  const scoringComponents = mapComponents((key) => {
    const value = values[key];
    const weightedScore = value === null || total <= 0 ? null : (value * weights[key]) / total;
    score += weightedScore ?? 0;
    return {
      unweightedScore: value,
      weightedScore,
      configuredWeight: weights[key],
      appliedWeight: value === null ? null : weights[key],
    };
  });
  return { score, scoringComponents };
}

function mapComponents<Value>(
  make: (key: ScoringComponentKey) => Value,
): Record<ScoringComponentKey, Value> {
  return {
    titleMatchScore: make('titleMatchScore'),
    lastClickedScore: make('lastClickedScore'),
    frequentlyClickedScore: make('frequentlyClickedScore'),
    lastBrowserViewedScore: make('lastBrowserViewedScore'),
    frequentlyBrowserViewedScore: make('frequentlyBrowserViewedScore'),
    fileTypeScore: make('fileTypeScore'),
    serverScore: make('serverScore'),
  };
}

/** Mails are many: where this counts, they step behind documents. */
function fileTypeScore(row: UnscoredResult): number | null {
  return row.type === 'recommendation' && row.result.fileTypeInfo?.id === 'email' ? 0 : null;
}

function serverScore(row: UnscoredResult): number | null {
  if (!rulesOf(row).hasServerScore || !('score' in row.result)) return null;
  return row.result.score ?? null;
}
