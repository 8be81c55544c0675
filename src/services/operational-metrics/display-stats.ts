import { map, merge, type Observable, of, Subject } from 'rxjs';
import type { MetricTags } from '#runtime/metrics/metric-record.ts';
import type { DisplayEntry, DisplayStatsByName } from './contract.ts';

// Beyond these the oldest go: the process may run for months.
const METRIC_LIMIT = 1000;
const VALUE_LIMIT = 200;
const TAG_VALUE_LIMIT = 50;

export interface DisplayChange {
  /** Name of the metric, with its namespace. */
  name: string;
  tags?: MetricTags | undefined;
  isRemote?: boolean | undefined;
  /** Something happened so many times more. */
  count?: number;
  /** Something was measured. */
  stat?: number;
}

/** A summary of each metric since the start, for developers. */
export class DisplayStats {
  private readonly entries = new Map<string, DisplayEntry>();
  private readonly changes$ = new Subject<void>();

  /** All figures now and after each change. */
  readonly byName$: Observable<DisplayStatsByName> = merge(this.changes$, of(undefined)).pipe(
    map(() => this.byName),
  );

  get byName(): DisplayStatsByName {
    return Object.fromEntries(this.entries);
  }

  add(changes: readonly DisplayChange[]): void {
    for (const change of changes) this.apply(change);
    this.changes$.next();
  }

  clear(): void {
    this.entries.clear();
    this.changes$.next();
  }

  private apply({ name, tags = {}, isRemote, count = 0, stat }: DisplayChange): void {
    const entry = this.entries.get(name) ?? { isRemote: false, tags: {}, stats: [], count: 0 };
    this.entries.set(name, entry);
    const [oldest] = this.entries.keys();
    if (this.entries.size > METRIC_LIMIT && oldest !== undefined) this.entries.delete(oldest);

    entry.isRemote ||= isRemote ?? false;
    entry.count += count;
    if (stat !== undefined) addLimited(entry.stats, stat, VALUE_LIMIT);
    for (const [tag, value] of Object.entries(tags)) {
      if (value === null || value === undefined) continue;
      entry.tags[tag] ??= [];
      const values = entry.tags[tag];
      if (!values.includes(String(value))) addLimited(values, String(value), TAG_VALUE_LIMIT);
    }
  }
}

function addLimited<Value>(values: Value[], value: Value, limit: number): void {
  values.push(value);
  if (values.length > limit) values.shift();
}
