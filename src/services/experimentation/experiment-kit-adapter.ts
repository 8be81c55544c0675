/*
 * Keeps a GrowthBook kit supplied with definitions and evaluates flag records with it. Definitions
 * come by a refresh that somebody asked for or by the event stream, and `changes$` announces them
 * only while no refresh is running. For that, the renderer of each kit looks at two shared fields:
 * the kit in use and the refresh under way. Plain requests pass through `fetchDefinitions` and
 * event streams through `limitEvents`, which turn unusable answers into failures before the kit
 * sees them.
 */
import { type FeatureDefinition, GrowthBook, setPolyfills } from '@growthbook/growthbook';
import { EventSource, type EventSourceInit } from 'eventsource';
import { type Observable, Subject } from 'rxjs';
import { cloudHosts } from '#api/cloud-hosts.ts';
import { answerLimits, limitAnswer } from '#api/limited-answer.ts';
import { isRecord } from '#mesh/is-record.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { FeatureFlagRecord, FeatureValue } from './contract.ts';
import { extractTargetedUserIds } from './targeted-user-ids.ts';

export type ExperimentAttributes = Record<string, unknown>;

const logger = tagged('experiment-kit');

// Set for the whole library when the module loads, and so before a constructor can create a kit.
setPolyfills({
  // Node has none of its own; with it, switched flags reach running applications.
  EventSource: class extends EventSource {
    constructor(url: string | URL, options?: EventSourceInit) {
      // Stands after the spread, so it replaces a `fetch` given in the options. It calls the
      // global one, not `fetchDefinitions`, which would wait for the end of the stream.
      super(url, { ...options, fetch: async (...request) => limitEvents(await fetch(...request)) });
    }
  },
  fetch: fetchDefinitions,
});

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

  /**
   * Loads the definitions of the new key before the kits are swapped. The new kit is not yet the
   * one in use while it loads, so the switch emits nothing on `changes$`.
   */
  async setClientKey(clientKey: string): Promise<void> {
    // The key itself stays out of the log: it opens all definitions.
    logger.infoRemoteNoPii('Changing the client key of the experiment kit');
    const kit = this.#createKit(clientKey, this.#kit.getAttributes());
    try {
      await loadDefinitions(kit);
    } catch (error) {
      // The kit in use has not been touched so far and goes on serving after a failure.
      kit.destroy();
      throw error;
    }
    this.#kit.destroy();
    this.#kit = kit;
    // A gap that was reported under the old key is worth a warning again under the new one.
    this.#lastUndefinedFeatureNamesKey = undefined;
  }

  resetClientKey(): Promise<void> {
    return this.setClientKey(this.#initialClientKey);
  }

  /** Callers at the same time share one request. */
  refreshFeatures(): Promise<void> {
    // Cleared after success and failure alike, so that a failed load is not handed to later
    // callers. While it is set, the renderer announces nothing.
    this.#refresh ??= loadDefinitions(this.#kit).finally(() => {
      this.#refresh = undefined;
    });
    return this.#refresh;
  }

  /**
   * Rejects when the definitions cannot be loaded, even if each record has an override.
   */
  async fetchFeatureValues(records: readonly FeatureFlagRecord[]): Promise<FeatureFlagRecord[]> {
    await this.refreshFeatures();
    // Read after the wait, since the kit may have been swapped meanwhile. Nothing is awaited from
    // here on, so forced values and definitions belong to the same kit.
    const kit = this.#kit;
    const forced = records.filter((record) => record.overrideValue !== undefined);
    kit.setForcedFeatures(new Map(forced.map((flag) => [flag.featureName, flag.overrideValue])));
    const definitions: Record<string, FeatureDefinition> = kit.getFeatures();

    const results = records.map((record): FeatureFlagRecord => {
      const { featureName, overrideValue } = record;
      const value = kit.evalFeature(featureName).value as FeatureValue;
      // For an overridden flag the kit returns the forced value, so the record keeps the value it
      // had: with 'V1' before and 'V2' forced, `value` stays 'V1'. A null from the kit becomes
      // undefined, which the checks below look for.
      return {
        ...record,
        value: overrideValue === undefined ? (value ?? undefined) : record.value,
        targetedUserIds: extractTargetedUserIds(definitions[featureName]),
      };
    });
    this.#warnAboutUndefinedFeatures(results);
    // `every` is true for an empty list, so without the check of the length a call without records
    // would fail.
    if (results.length && results.every((result) => result.value === undefined)) {
      throw new Error(
        'Every feature value came back undefined from the experiment kit: it was unable to fetch the flag values because of network problems or misconfiguration',
      );
    }
    return results;
  }

  /**
   * Attributes that are not named stay as they are, but one given as undefined replaces its old
   * value.
   */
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
        const latest = hasEntries(kit.getFeatures()) ? kit.getFeatures() : undefined;
        // Compares identity, not content: forced values and attributes leave the same object in
        // place.
        const isChanged = latest !== definitions;
        // Remembered even when nothing is announced. Otherwise definitions that a refresh brought
        // would look like a change at the next render.
        definitions = latest;
        if (isChanged && this.#kit === kit && !this.#refresh) this.#changes.next();
      },
    });
    return kit;
  }

  /** Warns of flags without a value, but not twice in a row of the same. */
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
    // Becomes undefined once no flag lacks a value, so the same gap is reported anew when it
    // returns.
    this.#lastUndefinedFeatureNamesKey = key;
  }
}

/** An answer without any flag would count as the new state of all. */
async function fetchDefinitions(...request: Parameters<typeof fetch>): Promise<Response> {
  const response = await fetch(...request);
  if (!response.ok) return response;
  const text = await limitAnswer(response, answerLimits.record).text();
  const answer: unknown = JSON.parse(text);
  if (!isRecord(answer) || !hasEntries(answer.features)) {
    throw new Error('The answer has no feature flags');
  }
  const { status, headers } = response;
  // Reading the text has used up the body, so the kit gets a new response around the same text.
  return new Response(text, { status, headers });
}

/** A stream of events may last for ever, but each is kept until it is whole. */
function limitEvents(response: Response): Response {
  if (!response.body) return response;
  let length = 0;
  const counter = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
    transform(chunk, controller) {
      // A view of the same memory without a copy; the offset matters because a chunk may be part
      // of a larger buffer.
      const lastEnd = Buffer.from(chunk.buffer, chunk.byteOffset, chunk.length).lastIndexOf('\n\n');
      // Without a blank line the event goes on and the chunk adds to it. Otherwise the count
      // restarts at the last one: 100 bytes with it at 89 leave 11, and 50 more without any make
      // 61.
      length = lastEnd < 0 ? length + chunk.length : chunk.length - lastEnd;
      if (length <= answerLimits.record) controller.enqueue(chunk);
      else controller.error(new RangeError('An event of the feature flags is too long'));
    },
  });
  const { status, headers } = response;
  return new Response(response.body.pipeThrough(counter), { status, headers });
}

function hasEntries(value: unknown): boolean {
  return isRecord(value) && Object.keys(value).length > 0;
}

async function loadDefinitions(kit: GrowthBook): Promise<void> {
  const { success, error } = await kit.init({
    skipCache: true,
    streaming: true,
    timeout: buildSettings.flagFetchTimeLimitMs,
    // Without it a failure would leave the kit without any definition.
    fallbackPayload: kit.getPayload(),
  });
  // `init` tells of a failure in its result. Callers need a rejection: `setClientKey` drops the
  // new kit on it.
  if (!success) throw error ?? new Error('The definitions of the feature flags did not arrive');
}
