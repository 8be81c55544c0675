import { buffer, filter, map, merge, type Observable, of, Subject, throttleTime } from 'rxjs';
import type { SettingKey, Settings } from './contract.ts';

/** Changes within this time reach their followers together. */
const BATCH_MS = 64;

/** The settings in memory, and everybody who follows them. */
export class CurrentSettings {
  private readonly defaults: Settings;
  private readonly changes$ = new Subject<readonly string[]>();
  private current: Settings;

  constructor(defaults: Settings) {
    this.defaults = defaults;
    this.current = { ...defaults };
  }

  /** With what other versions stored. Each change makes a new record. */
  get values(): Readonly<Settings> {
    return this.current;
  }

  /** Takes what was stored. Of what can't be a value of its setting, the default stands. */
  load(stored: Readonly<Record<string, unknown>>): void {
    const entries = Object.entries(stored).filter(([key, value]) =>
      isSameKind(value, Reflect.get(this.defaults, key)),
    );
    this.replace({ ...this.defaults, ...Object.fromEntries(entries) });
  }

  set<K extends SettingKey>(key: K, value: Settings[K]): void {
    this.current = { ...this.current, [key]: value };
    this.changes$.next([key]);
  }

  reset(): void {
    this.replace({ ...this.defaults });
  }

  /** All listed values now, and all of them again after a change of any. */
  listen<K extends SettingKey>(keys: readonly K[]): Observable<Pick<Settings, K>> {
    return this.changesOf(keys).pipe(
      filter(() => keys.every((key) => Object.hasOwn(this.current, key))),
      map(() => this.pick(keys)),
    );
  }

  /** Every listed value now, then those that changed, at the end of each time in which any did. */
  listenInBatches<K extends SettingKey>(
    keys: readonly K[],
  ): Observable<Partial<Pick<Settings, K>>> {
    const changes$ = this.changesOf(keys);
    const pauses$ = changes$.pipe(
      throttleTime(BATCH_MS, undefined, { leading: false, trailing: true }),
    );
    return changes$.pipe(
      // The last one closes the first batch as soon as it holds the present values.
      buffer(merge(pauses$, of(undefined))),
      map((changes) => this.pick(changes.flat())),
      filter((batch) => Object.keys(batch).length > 0),
    );
  }

  /** The listed keys that have a value now, then those that get another. */
  private changesOf<K extends SettingKey>(keys: readonly K[]): Observable<readonly K[]> {
    return merge(this.changes$, of(keys)).pipe(
      map((changed) => keys.filter((key) => changed.includes(key))),
      filter((changed) => changed.length > 0),
    );
  }

  private replace(values: Settings): void {
    this.current = values;
    this.changes$.next(Object.keys(values));
  }

  private pick<K extends SettingKey>(keys: readonly K[]): Pick<Settings, K> {
    const present = keys.filter((key) => Object.hasOwn(this.current, key));
    // The compiler loses track of which value belongs to which key.
    return Object.fromEntries(present.map((key) => [key, this.current[key]])) as Pick<Settings, K>;
  }
}

/** Another version or somebody's own hand may have written the value. No page could be drawn with a wrong one. */
function isSameKind(value: unknown, example: unknown): boolean {
  if (value === null) return false;
  return example === undefined || kindOf(value) === kindOf(example);
}

function kindOf(value: unknown): string {
  if (Array.isArray(value)) return 'list';
  // Switches can be written either way.
  return typeof value === 'boolean' ? 'number' : typeof value;
}
