/** A condition on the stored JSON of a search result. */
export type JsonCondition =
  | { type: 'comparison'; path: string; operator: ComparisonOperator; value: number | string }
  | { type: 'presence'; path: string }
  | { type: 'all' | 'any'; conditions: readonly JsonCondition[] };

/** What isn't there equals nothing. "Contains" and "Equals" don't tell capitals from small letters. */
export type ComparisonOperator =
  'Equals' | 'NotEquals' | 'Contains' | 'GreaterThanOrEquals' | 'LessThanOrEquals';

/** Both are date-times. */
export interface DateFilter {
  start_datetime?: string | undefined;
  end_datetime?: string | undefined;
}

/** When the provider last changed the item, in milliseconds; some providers don't say. */
const path = '$.providerUpdateAtMs';

/** An item without a time matches no range, but an open filter. */
export function buildUpdateTimeConditions(filter: DateFilter): JsonCondition {
  const bounds: [ComparisonOperator, string | undefined][] = [
    ['GreaterThanOrEquals', filter.start_datetime],
    ['LessThanOrEquals', filter.end_datetime],
  ];
  const comparisons = bounds.flatMap(([operator, time]): JsonCondition[] =>
    time ? [{ type: 'comparison', path, operator, value: Date.parse(time) }] : [],
  );
  const conditions: JsonCondition[] = comparisons.length
    ? [{ type: 'presence', path }, ...comparisons]
    : [];
  return { type: 'all', conditions };
}
