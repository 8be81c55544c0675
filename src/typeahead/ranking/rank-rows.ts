import type { TypeaheadResult } from '../model.ts';
import { dropExamples } from './drop-examples.ts';
import { keepPlaces } from './keep-places.ts';
import { type LimitContext, limitSections, limitTotal, limitTypes } from './limit-rows.ts';
import { compareInSections, compareRows, liftAnswers, scoreSections } from './order-rows.ts';
import {
  dropQueriesOfChats,
  keepBestOfEachThing,
  keepFirstOfEachId,
  limitEqualTitles,
} from './remove-duplicates.ts';
import { shareAddresses, sharePassages } from './share-passages.ts';

export interface RankingContext extends LimitContext {
  /** The rows that the user sees for this query. */
  shown: readonly TypeaheadResult[];
  /** Whether more can come from the cloud. */
  hasCloudAnswered: boolean;
}

type Rows = readonly TypeaheadResult[];
interface Stage {
  name: string;
  run(rows: Rows, context: RankingContext): TypeaheadResult[];
  /** A stage without it always runs. */
  isNeeded?(context: RankingContext): boolean;
}

/** What becomes of the rows of all sources, step by step. */
const stages: readonly Stage[] = [
  { name: 'dedupe-by-uuid', run: keepFirstOfEachId },
  {
    name: 'filter-demo-content',
    run: (rows, { config }) => dropExamples(rows, config.demoContent ?? []),
  },
  {
    name: 'dedupe-recent-chats-and-previous-queries',
    run: dropQueriesOfChats,
    isNeeded: ({ mode }) => mode === 'default' || mode === 'ask',
  },
  { name: 'dedupe-by-url-and-score', run: keepBestOfEachThing },
  { name: 'dedupe-by-duplicate-result-names', run: limitEqualTitles },
  {
    name: 'sort-flat-results',
    run: (rows, { query }) => rows.toSorted(compareRows(query)),
  },
  { name: 'limit-results-by-type-after-dedupe', run: limitTypes },
  {
    name: 'limit-results-in-sections',
    run: (rows, context) => limitSections(rows, context, context.hasCloudAnswered),
  },
  { name: 'limit-gross-results', run: (rows, { caps: [total] }) => limitTotal(rows, total) },
  { name: 'score-sections', run: (rows, { query }) => scoreSections(rows, query) },
  {
    name: 'sort-sectioned-results',
    run: (rows, { query }) => rows.toSorted(compareInSections(query)),
    isNeeded: ({ mode, query }) => mode === 'default' || !query,
  },
  { name: 'lift-answers', run: (rows) => liftAnswers(rows) },
  {
    name: 'keep-places',
    run: (rows, { shown, caps: [total], hasCloudAnswered }) =>
      keepPlaces(shown, rows, { total, hasCloudAnswered }),
  },
];

/**
 * The rows to show, of all that the sources have brought so far.
 * @param observe Sees what each step leaves.
 */
export function rankRows(
  found: Rows,
  context: RankingContext,
  observe?: (stage: string, input: Rows, output: Rows, startTime: number) => void,
): TypeaheadResult[] {
  const rows = shareAddresses(found, found);
  const shown = shareAddresses(context.shown, found);
  const ranked = runStages(
    rows,
    { ...context, shown: shown.length > 0 ? shown : rankLocal(rows, context) },
    observe,
  );
  return sharePassages(ranked, rows);
}

/**
 * Mostly the cloud answers later and joins the end. What it is known to find at once has to stand there
 * as well: whoever types the same again finds the same rows in the same places.
 */
function rankLocal(rows: Rows, context: RankingContext): TypeaheadResult[] {
  const isWaiting = rows.some(({ type }) => type === 'skeleton');
  const local = rows.filter(({ type }) => type !== 'search-result');
  if (!isWaiting || local.length === rows.length) return [];
  return runStages(local, { ...context, hasCloudAnswered: false });
}

function runStages(
  rows: Rows,
  context: RankingContext,
  observe?: Parameters<typeof rankRows>[2],
): TypeaheadResult[] {
  let current = [...rows];
  for (const { name, run, isNeeded } of stages) {
    if (isNeeded && !isNeeded(context)) continue;
    const startTime = observe ? performance.now() : 0;
    const output = run(current, context);
    observe?.(name, current, output, startTime);
    current = output;
  }
  return current;
}
