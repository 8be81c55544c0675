/*
 * Registers the few services that the page calls, all resting on one API client. The client is
 * made first, because the account is fetched through it and log records are sent through it.
 * Logging is provided before its reporters are configured.
 */
import { RouteClient } from '#api/route-client.ts';
import { provide, type ServiceName, type Services } from '#mesh/services.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { configureLogReporters } from '#runtime/logging/configure.ts';
import { logLevels } from '#runtime/logging/log-levels.ts';
import type { LogRecord } from '#runtime/logging/log-record.ts';
import { loggable } from '#runtime/logging/loggable.ts';
import { withoutPlaces } from '#runtime/logging/without-places.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { startProductLoggingService } from '#ui/page/services/product-logging-service.ts';
import { getQepConfig } from '#ui/page/services/qep-config.ts';

/**
 * Offers what a page needs that stands in the user's own browser, with no main process behind it. The
 * cloud that serves the page knows the user by the browser's session.
 */
export function startWebServices(): { getAccount: () => Promise<Account | undefined> } {
  setEnvironmentContext({
    version: '',
    // Nothing here depends on it.
    platform: 'linux',
    environment: 'production',
    buildChannel: 'production',
    surface: 'web',
    veskExperience: 'vesk_native',
    appPath: '',
    discoveryProfilerEnabled: false,
  });
  const client = new RouteClient({ clientId: 'vesk-web', domain: location.origin });
  // Unwraps the result, so callers get the same shape as from the service; a rejection passes
  // through.
  const callApiV2: Services['hvk-api']['callApiV2'] = async (name, argument) =>
    (await client.callRoute(name, argument)).result;
  provideSome('hvk-api', { callApiV2 });

  // Asked once and shared by the service and the returned function. A failed call and an answer
  // without an account id both become undefined, so waiting for the account never rejects.
  const account = callApiV2('usersGetCurrentAccount').then(
    ({ account_id, ...others }): Account | undefined =>
      account_id ? { account_id, ...others } : undefined,
    () => undefined,
  );
  provideSome('vesk-auth', {
    getCurrentAccount: () => account,
    // The browser's session does the work of a token, so there is nothing to refresh.
    checkAndRefreshAccessToken: async () => true,
    // Browsers aren't installations.
    getInstallId: async () => '',
  });

  provideSome('logging', {
    async transport(records) {
      // Only records marked as remote leave the browser, and a batch without any makes no call.
      const messages = records.filter(({ remote }) => remote).map(toLine);
      if (messages.length > 0) await callApiV2('veskSettingsLog', { messages });
    },
    getConsoleLogLevel: () => logLevels.warn,
  });
  configureLogReporters();
  void startEvents();
  return { getAccount: () => account };
}

/** The rest has no caller in such a page. */
function provideSome<Name extends ServiceName>(name: Name, methods: Partial<Services[Name]>): void {
  // The cast hides the methods left out from the type checker. Code that starts to use another one
  // on this page needs it added above, or the call fails at run time.
  provide(name, methods as Services[Name], { dependencies: [] });
}

function toLine({ date, level, label, message, extra }: LogRecord): string {
  // Strings stay as they are, other values become JSON. JSON.stringify gives undefined for some
  // values, such as a function, and these become an empty text.
  const texts = [message, ...extra].map((value) =>
    withoutPlaces(typeof value === 'string' ? value : (JSON.stringify(loggable(value)) ?? '')),
  );
  return `[${date.toJSON()}] [${level}] [${label}] ${texts.join(' ')} [service:vesk-web]`;
}

async function startEvents(): Promise<void> {
  const config = await getQepConfig();
  // The surface is set after the spread, so it wins over the same fields in the configuration.
  startProductLoggingService({ ...config, veskSurface: 'web', veskSurfaceBuild: 'web' });
}
