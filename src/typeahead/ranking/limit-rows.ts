import type { Mode, ResultType, TypeaheadConfig, TypeaheadResult } from '../model.ts';
import type { ResultCaps } from '../result-caps.ts';
import { compareScores } from './order-rows.ts';
import { isLiveRow, isQueryRow } from './row-identity.ts';

export interface LimitContext {
  /** What is typed, without blanks around it. */
  query: string;
  mode: Mode;
  config: TypeaheadConfig;
  caps: ResultCaps;
}

const defaultLiveRows = 3;
/** Where there is room, the cloud gets more. Yet more would push what stands below out of sight. */
const mostLiveRows = 6;

/** How many rows of one type there may be. */
export function capOfType(type: ResultType, { query, mode, config, caps }: LimitContext): number {
  const [total, perSection = total] = caps;
  const isLauncher = config.isDualModeLauncher;
  switch (type) {
    case 'search-result':
    case 'skeleton':
      return config.liveResultsLimit ?? defaultLiveRows;
    case 'calendar-event':
      return 3;
    case 'recent-chat':
      if (query) return 2;
      if (isLauncher) return 1;
      return mode === 'ask' ? 4 : 2;
    case 'answer-suggestion':
    case 'ask-user-query':
      return isLauncher && !query ? 2 : perSection;
    case 'recommendation':
      return isLauncher && !query ? 16 : perSection;
    case 'previous-query':
      if (mode === 'find' && !query) return 4;
      return isLauncher && !query ? 0 : 2;
    default:
      return perSection;
  }
}

/** Rows of one type after the other, as many as there may be of each. */
export function limitTypes(
  rows: readonly TypeaheadResult[],
  context: LimitContext,
): TypeaheadResult[] {
  const [total, perSection = total] = context.caps;
  return [...Map.groupBy(rows, ({ type }) => type)].flatMap(([type, group]) => {
    // How many of the cloud's results there are depends on the room that the others leave.
    const isLive = type === 'search-result' || type === 'skeleton';
    return group.slice(0, isLive ? perSection : capOfType(type, context));
  });
}

/**
 * One section after the other: what is typed, then what was found on this machine, then what the cloud
 * found. Some room is kept for the cloud until it has answered, and placeholders show it.
 */
export function limitSections(
  rows: readonly TypeaheadResult[],
  { config, caps }: LimitContext,
  hasCloudAnswered: boolean,
): TypeaheadResult[] {
  const [total, perSection = total] = caps;
  const sections = Map.groupBy(rows, ({ sectionId }) => sectionId);
  return [...sections.values()].flatMap((section) => {
    const skeletons = section.filter(({ type }) => type === 'skeleton');
    const found = section.filter(({ type }) => type === 'search-result');
    const local = section.filter((row) => !isQueryRow(row) && !isLiveRow(row));

    const isAwaited = skeletons.length > 0 && !hasCloudAnswered;
    const wantedSlots = config.liveResultsLimit ?? defaultLiveRows;
    const liveSlots = isAwaited ? wantedSlots : Math.min(wantedSlots, found.length);
    const cap = local.length > 0 ? perSection : total;
    const allowance = Math.max(0, cap - liveSlots);
    // By their scores: many rows of one type don't crowd out the best of another.
    const best = new Set(local.toSorted(compareScores).slice(0, allowance));
    const keptLocal = local.filter((row) => best.has(row));
    const room = liveSlots + allowance - keptLocal.length;
    const liveBudget = Math.min(room, Math.max(mostLiveRows, wantedSlots));

    const keptFound = found.slice(0, liveBudget);
    // As many as there can be results: then nothing has to make room for those.
    const waiting = isAwaited ? skeletons.slice(0, liveBudget - keptFound.length) : [];
    return [...section.filter(isQueryRow), ...keptLocal, ...keptFound, ...waiting];
  });
}

/** Takes away the rows that would stand last, but neither what is typed nor what the cloud found. */
export function limitTotal(rows: readonly TypeaheadResult[], total: number): TypeaheadResult[] {
  const excess = rows.length - total;
  if (excess <= 0) return [...rows];
  const removed = new Set(
    rows
      .filter((row) => !isLiveRow(row) && !isQueryRow(row))
      .toSorted(compareScores)
      .slice(-excess),
  );
  return rows.filter((row) => !removed.has(row));
}
