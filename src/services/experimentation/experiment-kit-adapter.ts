import { type FeatureDefinition, GrowthBook, setPolyfills } from '@growthbook/growthbook';
import { EventSource } from 'eventsource';
import { type Observable, Subject } from 'rxjs';
import { cloudHosts } from '#api/cloud-hosts.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { FeatureFlagRecord, FeatureValue } from './contract.ts';
import { extractTargetedUserIds } from './targeted-user-ids.ts';

export type ExperimentAttributes = Record<string, unknown>;

const logger = tagged('experiment-kit');

// Node has none of its own; with it, switched flags reach running applications.
setPolyfills({ EventSource });

/** Evaluates flags on this machine by definitions that the cloud serves. */
export class ExperimentKitAdapter {
  readonly source = 'experiment_kit';
  readonly #changes = new Subject<void>();
  readonly #initialClientKey: string;
  readonly #enableDevMode: boolean;
  #kit: GrowthBook;
  #refresh: Promise<void> | undefined;
  #lastUndefinedFeatureNamesKey: string | undefined;

  constructor(clientKey: string, attributes: ExperimentAttributes, enableDevMode: boolean) {
    this.#initialClientKey = clientKey;
    this.#enableDevMode = enableDevMode;
    this.#kit = this.#createKit(clientKey, attributes);
    // Failures show when somebody asks for values.
    this.refreshFeatures().catch(() => {});
  }

  /** The cloud's definitions have changed. */
  get changes$(): Observable<void> {
    return this.#changes;
  }

  async setClientKey(clientKey: string): Promise<void> {
    // The key itself stays out of the log: it opens all definitions.
    logger.infoRemoteNoPii('Changing the client key of the experiment kit');
    const kit = this.#createKit(clientKey, this.#kit.getAttributes());
    await loadDefinitions(kit);
    this.#kit.destroy();
    this.#kit = kit;
    this.#lastUndefinedFeatureNamesKey = undefined;
  }

  resetClientKey(): Promise<void> {
    return this.setClientKey(this.#initialClientKey);
  }

  /** Callers at the same time share one request. */
  refreshFeatures(): Promise<void> {
    this.#refresh ??= loadDefinitions(this.#kit).finally(() => {
      this.#refresh = undefined;
    });
    return this.#refresh;
  }

  async fetchFeatureValues(records: readonly FeatureFlagRecord[]): Promise<FeatureFlagRecord[]> {
    await this.refreshFeatures();
    const kit = this.#kit;
    const forced = records.filter((record) => record.overrideValue !== undefined);
    kit.setForcedFeatures(new Map(forced.map((flag) => [flag.featureName, flag.overrideValue])));
    const definitions: Record<string, FeatureDefinition> = kit.getFeatures();

    const results = records.map((record): FeatureFlagRecord => {
      const { featureName, overrideValue } = record;
      const value = kit.evalFeature(featureName).value as FeatureValue;
      return {
        ...record,
        value: overrideValue === undefined ? (value ?? undefined) : record.value,
        targetedUserIds: extractTargetedUserIds(definitions[featureName]),
      };
    });
    this.#warnAboutUndefinedFeatures(results);
    if (results.length && results.every((result) => result.value === undefined)) {
      throw new Error(
        'Every feature value came back undefined from the experiment kit: it was unable to fetch the flag values because of network problems or misconfiguration',
      );
    }
    return results;
  }

  async setAttributes(attributes: ExperimentAttributes): Promise<void> {
    await this.#kit.setAttributes({ ...this.#kit.getAttributes(), ...attributes });
  }

  destroy(): void {
    this.#kit.destroy();
  }

  #createKit(clientKey: string, attributes: ExperimentAttributes): GrowthBook {
    const apiHost = buildSettings.experimentHost || cloudHosts().api;
    let definitions: unknown;
    const kit = new GrowthBook({
      apiHost,
      clientKey,
      enableDevMode: this.#enableDevMode,
      attributes,
      renderer: () => {
        // Also called for forced values and attributes, and for definitions that we asked for.
        const isChanged = kit.getFeatures() !== definitions;
        definitions = kit.getFeatures();
        if (isChanged && this.#kit === kit && !this.#refresh) this.#changes.next();
      },
    });
    return kit;
  }

  /** The same names are told once in a row. */
  #warnAboutUndefinedFeatures(results: readonly FeatureFlagRecord[]): void {
    const undefinedFeatureNames = results
      .filter((result) => result.value === undefined)
      .map((result) => result.featureName);
    const key = undefinedFeatureNames.length ? JSON.stringify(undefinedFeatureNames) : undefined;
    if (key && key !== this.#lastUndefinedFeatureNamesKey) {
      const share = `${undefinedFeatureNames.length}/${results.length}`;
      logger.warnRemoteNoPii(
        `fetchFeatureValues() - ${share} features have undefined values: ${undefinedFeatureNames.join(', ')}`,
        { undefinedFeatureNames },
      );
    }
    this.#lastUndefinedFeatureNamesKey = key;
  }
}

async function loadDefinitions(kit: GrowthBook): Promise<void> {
  const { success, error } = await kit.init({
    skipCache: true,
    streaming: true,
    timeout: buildSettings.flagFetchTimeLimitMs,
    // Without it a failure would leave the kit without any definition.
    fallbackPayload: kit.getPayload(),
  });
  if (!success) throw error ?? new Error('The definitions of the feature flags did not arrive');
}
