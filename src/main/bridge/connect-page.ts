import type { PageBridgeHost } from '#host/page-bridge.ts';
import { portRequestSource } from '#runtime/agreed-names.ts';
import { answerDevFetches } from './answer-dev-fetches.ts';
import { bridgeChannels, launcherArgument } from './channels.ts';
import { consoleFunction } from './console-function.ts';

/**
 * The page's only door to the main process: a port for the mesh, and a few values and functions that
 * every script of the page finds among its globals.
 */
export function connectPage(host: PageBridgeHost): void {
  const { environment } = host;
  const isLauncher = host.arguments.includes(launcherArgument);
  expose('IS_LAUNCHER', isLauncher);
  expose('IS_WITHOUT_DISPLAY', environment.IS_WITHOUT_DISPLAY === 'true');
  handOverPort(host);
  expose('UI_AUTOMATION_MODE', environment.UI_AUTOMATION_MODE);
  expose('UI_AUTOMATION_DISABLE_INTERPOLATION', environment.UI_AUTOMATION_DISABLE_INTERPOLATION);
  expose('PLAYWRIGHT_DISABLE_INTERPOLATION', environment.PLAYWRIGHT_DISABLE_INTERPOLATION);
  expose('veskBuildSettings', JSON.parse(environment.VESK_BUILD_SETTINGS ?? '{}'));
  if (environment.SINGLE_THREADED_MODE) answerDevFetches(host);

  expose('sendLogToTheOtherSide', (method: string, ...args: unknown[]) =>
    host.send(bridgeChannels.devLog, { method, args, isLauncher }),
  );
  host.receive(bridgeChannels.devLog, (line) => {
    const { method, args } = line as { method: string; args: unknown[] };
    consoleFunction(method)(...args);
  });

  let extensionVersion: unknown;
  host.receive(bridgeChannels.extensionVersion, (version) => {
    extensionVersion = version;
  });
  expose('getExtensionVersion', () => extensionVersion);
  expose('onBroadcastError', queueErrorReports(host));
}

function expose(name: string, value: unknown): void {
  Object.defineProperty(globalThis, name, { value, enumerable: true });
}

/**
 * The page gets its port to the main process as soon as it asks, once. Nobody but the page itself may
 * have it: whoever does can call every service.
 */
function handOverPort(host: PageBridgeHost): void {
  const port = host.openPort();
  const answer = ({ data, source }: MessageEvent) => {
    if (source !== window || data?.source !== portRequestSource) return;
    removeEventListener('message', answer);
    // Not posted: that would make another port of it, with a longer way.
    const { origin } = location;
    const message = { data: { source: 'tessel-preload' }, origin, source: window, ports: [port] };
    dispatchEvent(new MessageEvent('message', message));
  };
  addEventListener('message', answer);
}

/** Reports wait until the page can show them, and again while it can't. */
function queueErrorReports(host: PageBridgeHost) {
  const waiting: unknown[] = [];
  let show: ((report: unknown) => void) | undefined;
  host.receive(bridgeChannels.errorReport, (report) => {
    if (show) show(report);
    else waiting.push(report);
  });
  return (callback: (report: unknown) => void) => {
    show = callback;
    for (const report of waiting.splice(0)) if (report) callback(report);
    return () => {
      if (show === callback) show = undefined;
    };
  };
}
