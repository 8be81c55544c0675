/*
 * Merges three layers for each entry of the registry: the entry itself, the value last served for
 * it, and the value set by hand. The setters, load() and clear() change the state in memory and
 * then rebuild the whole map in records$, so subscribers get a new Map every time. The setters and
 * clear() touch the store last, which means that a failed write rejects while memory already holds
 * the new state. Until load() has run, the map shows the registry's entries alone.
 */
import { BehaviorSubject } from 'rxjs';
import { isRecord } from '#mesh/is-record.ts';
import { featuresList } from '#runtime/flags/registry.ts';
import type { LargeKvStore } from '#runtime/storage/kv-namespace.ts';
import type { FeatureFlagRecord, FeatureValue } from './contract.ts';

type Served = Pick<FeatureFlagRecord, 'value' | 'targetedUserIds'>;

/** What has been set by hand on this machine. */
export interface Overrides {
  features: Record<string, FeatureValue>;
  clientKey?: string;
  userId?: string;
}

const noOverrides: Overrides = { features: {} };

/**
 * The flags as they were last served, and what was set by hand. Both outlive a restart, so that
 * flags have their values before the cloud answers, or without it.
 */
export class FlagState {
  readonly records$ = new BehaviorSubject<ReadonlyMap<string, FeatureFlagRecord>>(new Map());
  readonly overrides$ = new BehaviorSubject<Overrides>(noOverrides);
  readonly #store: LargeKvStore;
  #served: Record<string, Served> = {};

  constructor(store: LargeKvStore) {
    this.#store = store;
    // Without this, records$ would hold an empty map until load(), and a fetch before then would
    // find no features to ask for.
    this.#publish();
  }

  get isServed(): boolean {
    return Object.keys(this.#served).length > 0;
  }

  async load(): Promise<void> {
    const [served, overrides] = await this.#store.multiGet(['served', 'overrides']);
    this.#served = parseRecord(served) as Record<string, Served>;
    const { features, clientKey, userId } = parseRecord(overrides);
    this.overrides$.next({
      features: isRecord(features) ? (features as Overrides['features']) : {},
      ...(typeof clientKey === 'string' && { clientKey }),
      ...(typeof userId === 'string' && { userId }),
    });
    this.#publish();
  }

  async setServed(records: readonly FeatureFlagRecord[]): Promise<void> {
    // Replaces all served values: a feature that is missing from the records falls back to its
    // registry entry.
    this.#served = Object.fromEntries(
      records.map(({ featureName, value, targetedUserIds }) => [
        featureName,
        { value, targetedUserIds },
      ]),
    );
    this.#publish();
    await this.#store.set('served', JSON.stringify(this.#served));
  }

  async setOverrides(change: Partial<Overrides>): Promise<void> {
    // The merge is shallow: `features` is replaced as a whole. A key given as undefined hides the
    // old value here, and JSON.stringify leaves it out of the store.
    this.overrides$.next({ ...this.overrides$.value, ...change });
    this.#publish();
    await this.#store.set('overrides', JSON.stringify(this.overrides$.value));
  }

  async clear(): Promise<void> {
    this.#served = {};
    this.overrides$.next(noOverrides);
    this.#publish();
    await this.#store.clear();
  }

  #publish(): void {
    const { features } = this.overrides$.value;
    const records = featuresList.map((entry): [string, FeatureFlagRecord] => {
      const { featureName } = entry;
      const overrideValue = features[featureName];
      const served = this.#served[featureName];
      // Later spreads win, so a served value covers the registry's. An override gets a field of
      // its own: served 'ON' and overridden 'OFF' gives value 'ON' with overrideValue 'OFF', and
      // removing the override brings 'ON' back.
      return [
        featureName,
        { ...entry, ...served, ...(overrideValue !== undefined && { overrideValue }) },
      ];
    });
    this.records$.next(new Map(records));
  }
}

/**
 * Empty text, broken JSON and JSON that is no record all give {}, so damaged storage can't stop
 * load().
 */
function parseRecord(text = ''): Record<string, unknown> {
  try {
    const value: unknown = JSON.parse(text || '{}');
    return isRecord(value) ? value : {};
  } catch {
    return {};
  }
}
