/*
 * Orders a user's list of stacks by turning each choice into a list of sort keys, most important
 * first, and handing it to one shared routine. That routine reads the keys of each stack once,
 * then compares row by row, going to the next key only on a tie. Options outside the handled cases
 * end in the default order, which also serves the last viewed option. View times come from the
 * caller, and a sort that wants them still runs without them.
 */
import type { Stack } from '#api/records/stack.ts';
import { compareValues } from '#runtime/compare-values.ts';

/** Numbers, since users' choices are stored. Any other number is the default order. */
export const StackSortOption = {
  lastModified: 0,
  name: 1,
  lastViewed: 3,
  publishedFirst: 4,
} as const;

/**
 * Ascending is 0, so a direction has to be compared by value: a test for truth would mix it up
 * with an absent one.
 */
export const SortDirection = { ascending: 0, descending: 1 } as const;

export interface StackSortPreference {
  option?: number;
  /** Each option has a direction of its own when absent. */
  direction?: number;
}

/** When the user last saw each stack, by `namespace_id`. Any unit. */
export type LastViewedData = Readonly<Record<string, number>>;

/** A new list. */
export function sortStacks(
  stacks: readonly Stack[],
  { option, direction }: StackSortPreference,
  lastViewed?: LastViewedData,
): Stack[] {
  switch (option) {
    // An absent direction isn't descending here, whereas the name option treats whatever isn't
    // ascending as descending.
    case StackSortOption.lastModified:
      return sortByKeys(stacks, [
        [lastChangeInSeconds, direction === SortDirection.descending],
        [lowerCaseName, false],
      ]);
    case StackSortOption.name:
      return sortByKeys(stacks, [
        [lowerCaseName, direction !== SortDirection.ascending],
        [lastChange, true],
      ]);
    case StackSortOption.publishedFirst:
      warnWithout(lastViewed);
      return sortByKeys(stacks, [
        [isPublished, true],
        // Nobody has seen a stack that the team got just now.
        [(stack) => viewTime(stack, lastViewed) ?? (isPublished(stack) ? Infinity : 0), true],
        [lastChange, true],
      ]);
    case StackSortOption.lastViewed:
      warnWithout(lastViewed);
      return sortStacksByDefault(stacks, { direction }, lastViewed);
    default:
      // Neither direction nor view times are passed on, so the first key is 0 for each stack and
      // pinned ones lead.
      return sortStacksByDefault(stacks);
  }
}

/** Stacks seen last, then pinned ones in the user's order, then the latest changes. A new list. */
export function sortStacksByDefault(
  stacks: readonly Stack[],
  { direction }: Pick<StackSortPreference, 'direction'> = {},
  lastViewed?: LastViewedData,
): Stack[] {
  // Ascending turns every key round, pins included: a key marked true becomes true !== true, which
  // is false.
  const isReversed = direction === SortDirection.ascending;
  const keys: SortKey[] = [
    [(stack) => viewTime(stack, lastViewed) ?? 0, true],
    [isPinned, true],
    [(stack) => (isPinned(stack) ? stack.user_data?.pinned_sort_key : undefined), false],
    [(stack) => (isPinned(stack) ? stack.user_data?.pinned_ms : undefined), false],
    [lastChange, true],
  ];
  return sortByKeys(
    stacks,
    keys.map(([read, isDescending]) => [read, isDescending !== isReversed]),
  );
}

type SortKey = readonly [
  read: (stack: Stack) => string | number | undefined,
  isDescending: boolean,
];

function sortByKeys(stacks: readonly Stack[], keys: readonly SortKey[]): Stack[] {
  // Values are read before sorting, not at each comparison. The rows are a new array, so sorting
  // them in place leaves the caller's list alone.
  const rows = stacks.map((stack) => ({ stack, values: keys.map(([read]) => read(stack)) }));
  const compare = (a: (typeof rows)[number], b: (typeof rows)[number]) => {
    for (const [index, [, isDescending]] of keys.entries()) {
      const order = compareWithAbsent(a.values[index], b.values[index]);
      if (order) return isDescending ? -order : order;
    }
    // The sort is stable, so stacks equal in all keys keep the order they came in.
    return 0;
  };
  return rows.sort(compare).map(({ stack }) => stack);
}

/** What is absent counts as the greatest. */
function compareWithAbsent(a?: string | number, b?: string | number): number {
  // With only a absent this is 1 - 0 = 1, so a goes last, or first once a descending key negates
  // it. Two absent values give 0 and the next key decides.
  if (a === undefined || b === undefined) return Number(a === undefined) - Number(b === undefined);
  return compareValues(a, b);
}

function warnWithout(lastViewed: LastViewedData | undefined): void {
  if (!lastViewed) console.error('Missing last viewed data for Last Viewed sort option');
}

function viewTime({ namespace_id = '' }: Stack, lastViewed?: LastViewedData): number | undefined {
  // An own property is required, so an id that equals an inherited name such as "constructor"
  // finds no view time.
  return lastViewed && Object.hasOwn(lastViewed, namespace_id)
    ? lastViewed[namespace_id]
    : undefined;
}

/**
 * A number, because sort keys can't be booleans: 1 for pinned, 0 for the rest.
 */
const isPinned = ({ user_data }: Stack) => Number(user_data?.is_pinned ?? false);
const isPublished = ({ publish_data }: Stack) => Number(publish_data?.is_published ?? false);
const lastChange = ({ max_hlc_micros }: Stack) => max_hlc_micros ?? 0;
const lowerCaseName = ({ stack_data }: Stack) => stack_data?.name?.toLowerCase() ?? '';

function lastChangeInSeconds({ last_modified_time_utc_sec, max_hlc_micros = 0 }: Stack): number {
  // Without the time in seconds, 5,000,000 microseconds become 5, so both sources compare in one
  // unit.
  return last_modified_time_utc_sec ?? max_hlc_micros / 1_000_000;
}
