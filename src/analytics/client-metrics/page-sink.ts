import { type ExceptionReporter, makeNopExceptionReporter } from './exception-reporter.ts';
import { SetTimeoutExecutor } from './executor.ts';
import { makeDefaultInitialization } from './initialization.ts';
import { BrowserPerformanceClock, TimeUnit } from './instant.ts';
import { NoOpSink } from './metric-span.ts';
import {
  type ClientFactory,
  clientBaseAdaptor,
  clientFetchAdaptor,
  clientSDKAdaptor,
  type FetchFunction,
  type MetricsSdk,
  type NamespacedClient,
} from './metrics-client.ts';
import { MetricsReporterImpl } from './metrics-reporter.ts';
import { Apiv2MetricsSink } from './metrics-sink.ts';
import { makeDefaultCacheFactory } from './page-storage.ts';
import { makeDefaultPlatformDetector } from './platform-detector.ts';
import { getDatabase } from './span-store.ts';

export { clientBaseAdaptor, clientFetchAdaptor, clientSDKAdaptor, makeDefaultCacheFactory };

/** The way to the cloud. The first of these that is given counts. */
type Endpoint =
  | { clientFactory: ClientFactory }
  | { client: NamespacedClient }
  | { sdk: MetricsSdk }
  | { fetch: FetchFunction };

export type SinkOptions = Endpoint & {
  exceptionReporter?: ExceptionReporter;
  /** Makes the id that tells this installation from others. Default: an empty one. */
  identifierFactory?: () => string;
  /** Who uses the sink, as a tag of its metrics about itself. */
  originKind?: string;
};

declare global {
  /** The page's one sink, however many copies of this module it has loaded. */
  var sinkSingleton: Apiv2MetricsSink | undefined;
  /** Set by programs that show the page and want no metrics of it. */
  var ORVELL_LOCALMODE: boolean | undefined;
}

/** Measures for the page's one sink. */
export function getMetricsReporter(options: SinkOptions): MetricsReporterImpl {
  const sink = getSinkSingleton(options);
  const target = globalThis.ORVELL_LOCALMODE === true ? new NoOpSink() : sink;
  return MetricsReporterImpl.root(target, new BrowserPerformanceClock(), sink.getOriginId());
}

/** Only the options of the first call matter. */
export function getSinkSingleton(options: SinkOptions): Apiv2MetricsSink {
  const clientFactory = toClientFactory(options);
  const present = globalThis.sinkSingleton;
  if (present) {
    present.clientFactory ??= clientFactory;
    return present;
  }
  const {
    exceptionReporter = makeNopExceptionReporter(),
    identifierFactory = () => '',
    originKind = 'unknown',
  } = options;
  const platformDetector = makeDefaultPlatformDetector();
  const sink = new Apiv2MetricsSink(
    clientFactory,
    new BrowserPerformanceClock(),
    makeDefaultInitialization(clientFactory, platformDetector, exceptionReporter),
    cacheFactory,
    new SetTimeoutExecutor(() => ({ value: Math.random() * 5, unit: TimeUnit.SECONDS })),
    Math.random,
    () => getDatabase(),
    platformDetector,
    exceptionReporter,
    originKind,
    identifierFactory,
  );
  globalThis.sinkSingleton = sink;
  return sink;
}

const cacheFactory = makeDefaultCacheFactory();

function toClientFactory(options: Endpoint): ClientFactory {
  if ('clientFactory' in options) return options.clientFactory;
  if ('client' in options) return async () => clientBaseAdaptor(options.client);
  if ('sdk' in options) return async () => clientSDKAdaptor(options.sdk);
  return async () => clientFetchAdaptor(options.fetch);
}
