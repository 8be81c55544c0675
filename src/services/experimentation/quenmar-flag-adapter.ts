/*
 * Asks the cloud for the variants of the given features and returns the same records with the
 * values replaced. A failed request doesn't reject: every feature asked for then comes back as
 * 'OFF', so the caller can't tell a failure from an answer.
 */
import { tagged } from '#runtime/logging/logger.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import type { FeatureFlagRecord } from './contract.ts';

const logger = tagged('quenmar-flags');

/** Flags that the cloud evaluates by itself. */
export class QuenmarFlagAdapter {
  readonly source = 'quenmar';
  readonly #api: Pick<ApiClient, 'callApiV2'>;
  #fetch: Promise<FeatureFlagRecord[]> | undefined;

  constructor(api: Pick<ApiClient, 'callApiV2'>) {
    this.#api = api;
  }

  /** Callers at the same time share one request and its answer. */
  fetchFeatureValues(records: readonly FeatureFlagRecord[]): Promise<FeatureFlagRecord[]> {
    // A caller who joins gets the answer to the first caller's records; its own are not looked at.
    // The field is cleared after success and failure alike, so the next call asks anew.
    this.#fetch ??= this.#fetchValuesFromSC(records).finally(() => {
      this.#fetch = undefined;
    });
    return this.#fetch;
  }

  /** The cloud knows whom it evaluates for. */
  async setAttributes(): Promise<void> {}

  async #fetchValuesFromSC(records: readonly FeatureFlagRecord[]): Promise<FeatureFlagRecord[]> {
    try {
      const features = records.map(({ featureName }) => ({ feature: featureName }));
      const { assignments = [] } = await this.#api.callApiV2('quenmarServicerGetAssignments', {
        features,
      });
      const variants = new Map(assignments.map(({ feature, variant }) => [feature, variant]));
      // A feature for which the cloud names no variant keeps the value it came with.
      return records.map((record) => ({
        ...record,
        value: variants.get(record.featureName) || record.value,
      }));
    } catch (error) {
      logger.warnRemoteNoPii('Fetch quenmar failed, defaulting to all OFF', error);
      return records.map(({ featureName }) => ({ featureName, source: 'quenmar', value: 'OFF' }));
    }
  }
}
