/*
 * Sends one partition of stored metrics to the cloud and afterwards reports counts about the
 * sending itself. The counts pass through as values: the held ones gain an attempt, then what the
 * partition retains, then what was dropped. Whatever could not be reported comes back to the
 * caller, who has to hand it in again as `heldCounts` or it is lost. A failing client factory or
 * request shows in the result instead of being thrown.
 */
import { surelyDidNotArrive } from './delivery-failure.ts';
import { type ExceptionReporter, exceptionTag } from './exception-reporter.ts';
import { type Clock, toMilliseconds } from './instant.ts';
import { Instrumentation, SELF_INSTRUMENTATION_NAMESPACE } from './instrumentation.ts';
import type { Tags } from './metric-names.ts';
import type { ClientFactory, MetricsClient } from './metrics-client.ts';
import type { MetricsReporterImpl } from './metrics-reporter.ts';
import type { PlatformDetector } from './platform-detector.ts';
import {
  CLIENT_VERSION,
  createRecordRequest,
  type MetricScope,
  type OperatingSystem,
  type RecordResponse,
} from './record-request.ts';
import type { Partition } from './span-group-filter.ts';

/** What publications of one page have in common. */
export interface PublicationContext {
  clientFactory: ClientFactory;
  clock: Clock;
  platformDetector: PlatformDetector;
  exceptionReporter: ExceptionReporter;
  originId: string;
  originKind: string;
  /** Records the counts of a publication, for a later one. */
  selfReporter: MetricsReporterImpl;
}

export interface PublicationResult {
  response: RecordResponse | undefined;
  /** Counts that haven't been reported yet. */
  counts: Instrumentation;
}

/**
 * Sends what was taken out of the store. What surely didn't arrive goes back there; what may have
 * arrived is given up, since nothing must count twice. `heldCounts` are those of former times.
 */
export async function publish(
  partition: Partition,
  heldCounts: Instrumentation,
  browserTags: Tags,
  context: PublicationContext,
): Promise<PublicationResult> {
  const { clientFactory, clock, platformDetector, originId } = context;
  const os = platformDetector.detectOS();
  const startedAt = toMilliseconds(clock.now());
  // A copy, so the caller's held counts stay as they are: with 2 attempts held, this publication
  // makes 3.
  const attempted = { ...heldCounts, requestAttempts: heldCounts.requestAttempts + 1 };
  const createRequest = (scopes: MetricScope[], namespaces: Iterable<string>) =>
    createRecordRequest({
      scopes,
      known_namespaces: [...namespaces],
      trigger: { '.tag': 'trigger_publish' },
      os,
      origin_identifier: originId,
    });

  let client: MetricsClient;
  try {
    client = await clientFactory();
  } catch {
    // Nothing was sent yet, so all scopes can go back. The returned counts leave out what the
    // partition retains, or the later publication of the same scopes would count it again.
    await partition.putBack();
    return { response: undefined, counts: attempted };
  }
  // Kept apart from `attempted`, which is what returns when the scopes go back to the store.
  const counts = Instrumentation.merge(attempted, countRetained(partition));
  let response: RecordResponse | undefined;
  try {
    const request = createRequest(partition.scopes, partition.storedNamespaces);
    response = (await client.clientMetricsRecord(request)).result;
  } catch (failure) {
    if (surelyDidNotArrive(failure)) {
      await partition.putBack();
      return { response, counts: attempted };
    }
    // The scopes stay out of the store, and their spans and samples count both as retained and as
    // dropped.
    return { response, counts: addDropped(counts, partition) };
  }
  // Includes the wait for the client, since the start was taken before the factory was called.
  const latencyMs = toMilliseconds(clock.now()) - startedAt;
  const sendScope = (scope: MetricScope) =>
    client.clientMetricsRecord(createRequest([scope], [SELF_INSTRUMENTATION_NAMESPACE]));
  // Comes after the main request because it needs the latency; if it fails, the response is still
  // returned and only the counts are left over.
  const left = await reportInstrumentation(counts, latencyMs, os, browserTags, sendScope, context);
  return { response, counts: left };
}

/** What a partition puts into a publication. */
export function countRetained({ spansRetained, samplesRetainedByNs }: Partition): Instrumentation {
  const counts = { ...Instrumentation.empty(), retainedSpans: spansRetained };
  // Set observations have no part in this; they enter the counts only when they are dropped.
  for (const [namespace, samples] of samplesRetainedByNs) {
    Instrumentation.incrementRetainedSamples(counts, namespace, samples);
  }
  return counts;
}

function addDropped(counts: Instrumentation, partition: Partition): Instrumentation {
  const { retainedSpans, retainedSamples } = countRetained(partition);
  return Instrumentation.merge(counts, {
    requestDroppedSpans: retainedSpans,
    requestDroppedSamples: retainedSamples,
    requestDroppedSetObservations: partition.observationsRetained,
  });
}

async function reportInstrumentation(
  counts: Instrumentation,
  latencyMs: number,
  os: OperatingSystem,
  browserTags: Tags,
  sendScope: (scope: MetricScope) => Promise<unknown>,
  { originId, originKind, selfReporter, exceptionReporter }: PublicationContext,
): Promise<Instrumentation> {
  const system = os.name['.tag'];
  // On phones the counts go out at once in a request of their own; elsewhere `selfReporter` takes
  // them.
  if (system === 'android' || system === 'ios') {
    const tags = {
      client_version: String(CLIENT_VERSION),
      origin_kind: originKind,
      ...browserTags,
    };
    try {
      // Must be awaited here: only then does a rejection reach the catch, which hands the counts
      // back in full instead of emptying them.
      await sendScope(Instrumentation.toScope(counts, originId, latencyMs, tags));
      return Instrumentation.empty();
    } catch {
      return counts;
    }
  }
  try {
    return Instrumentation.report(counts, selfReporter, latencyMs, CLIENT_VERSION, originKind);
  } catch (err) {
    exceptionReporter.reportException({ err, tags: [exceptionTag], severity: 'operational' });
    return counts;
  }
}
