import type { AnalyticsClientParameters } from '#analytics/events/analytics-client.ts';
import type { PipelineReporter } from '#analytics/events/pipeline-metrics.ts';
import { makeExceptionReporter } from '#analytics/events/report-exception.ts';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { getEnvironmentContext, getIsLauncher } from '#runtime/environment.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';

/** How a page sends its events, and what it says of the application in each of them. */
export interface QepConfig {
  qepClientConfig: Omit<AnalyticsClientParameters, 'metricsReporter'>;
  /** Measures how events fare on their way to the cloud. */
  loadMetricsReporter: () => Promise<PipelineReporter>;
  veskSurface: string;
  veskSurfaceBuild: string;
  veskBuildChannel?: string | undefined;
  buildVersion?: string | undefined;
  installId: string;
  /** Keeps what was sent for the developers' event log. On unless it is false. */
  logging?: boolean;
  qepEnvironment?: string | undefined;
  isDev: boolean;
  reportValidationErrorsToCrashReporter: boolean;
  copyToClipboard?: (text: string) => Promise<void>;

  // For pages that run elsewhere than in the application's own windows.
  getHostExperienceForLog?: () => string | undefined;
  getExtensionPropertiesForLog?: () => Record<string, unknown>;
  /** Sends the events in place of the client. */
  reportQepEventOverride?: (event: QepEvent, flush?: boolean) => Promise<QepEvent | undefined>;
}

/** The configuration of the application's own windows. */
export async function getQepConfig(): Promise<QepConfig> {
  const context = getEnvironmentContext();
  installId ??= await getp('vesk-auth').getInstallId();
  return {
    qepClientConfig: {
      transport: { type: 'sdk', sdk: { qepEventLoggingLogEvents } },
      queueName: `product-events-${getIsLauncher() ? 'launcher' : 'main'}`,
    },
    loadMetricsReporter,
    veskSurface: 'desktop',
    veskSurfaceBuild: 'pelloc',
    veskBuildChannel: context?.buildChannel,
    buildVersion: context?.version,
    installId,
    logging: buildSettings.keepsProductEventLog,
    qepEnvironment: context?.environment,
    isDev: import.meta.env.MODE === 'development',
    reportValidationErrorsToCrashReporter: false,
    copyToClipboard: (text) => getp('platform-actions').copyToClipboard(text),
  };
}

let installId: string | undefined;

/** The worker that talks to the cloud has what identifies the application; pages never see it. */
async function qepEventLoggingLogEvents(argument: { event_entries: unknown[] }): Promise<unknown> {
  const isSignedIn = await getp('vesk-auth').checkAndRefreshAccessToken();
  const auth = isSignedIn ? 'user' : 'app';
  return getp('hvk-api').callApiV2('qepEventLoggingLogEvents', argument, auth);
}

async function loadMetricsReporter(): Promise<PipelineReporter> {
  const { getMetricsReporter } = await import('#analytics/client-metrics/page-sink.ts');
  return getMetricsReporter({
    sdk: {
      clientMetricsRecord: async (request) => ({
        result: await getp('hvk-api').callApiV2('clientMetricsRecord', { ...request }, 'none'),
      }),
    },
    exceptionReporter: makeExceptionReporter(),
    originKind: 'qep-client',
  });
}
