import { createRoot } from 'react-dom/client';
import { currentRoutePath, normalizeRouteForLogging } from '#analytics/events/normalize-route.ts';
import { loadTranslationBundles, resolveLocale } from '#i18n/locale-choice.ts';
import { get, getp } from '#mesh/services.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { setupErrorHandlingContext } from '#runtime/errors/report.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { configureLogReporters } from '#runtime/logging/configure.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireValue } from '#runtime/present-values.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { prepareOverlaysAtFirstSign } from '#ui/design/overlay/late-overlays.ts';
import { collectEarlyTyping } from '#ui/page/early-typing.ts';
import { startPageServices } from '#ui/page/services/start-page-services.ts';
import { loadApplication } from '../application.tsx';
import { acceptEnvironmentHandOff } from '../web-environment/switch-web-environment.ts';
import { connectToMesh } from './connect-to-mesh.ts';
import { setUpCrashReporting, startSendingCrashes } from './crash-reporting.ts';
import { recordTiming } from './record-timing.ts';
import { ownWindow, processName } from './window-kind.ts';

const log = tagged('start-renderer');
/** The interface doesn't wait longer than this for the user's language. */
const textsTimeLimitMs = 500;

/** Starts the page: its link to the other processes first, the interface as soon as it can show. */
export async function startRenderer(): Promise<void> {
  collectEarlyTyping();
  prepareOverlaysAtFirstSign();
  recordTiming('renderer-before-tessel-communication');
  connectToMesh();
  const loadingRoot = import('../app-shell.tsx');
  loadingRoot.catch(() => {});
  // The application comes along while the services are still asked who is signed in.
  loadApplication().catch(() => {});
  const loadingTexts = loadTranslationBundles().then(resolveLocale);

  recordTiming('renderer-before-envctx');
  const environment = await getp('environment-context').getEnvironmentContext();
  setEnvironmentContext(environment);
  if (environment.surface === 'web') await acceptEnvironmentHandOff();
  recordTiming('renderer-after-envctx');
  const path = normalizeRouteForLogging(currentRoutePath());
  setupErrorHandlingContext({ app: 'pelloc', process: processName, path });
  setUpCrashReporting();

  void startPageServices();
  refreshAccessToken();
  configureLogReporters();

  const rootElement = requireValue(document.getElementById('root'), '#root');
  Modal.setAppElement(rootElement);
  const { AppShell } = await loadingRoot;
  // English would flash up first for everyone else.
  await withTimeLimit(loadingTexts, textsTimeLimitMs).catch(() => {});
  recordTiming('renderer-before-render');
  createRoot(rootElement).render(<AppShell onFirstRender={markStartupFinished} />);

  // Code that listens for the page's visibility learns of windows that come and go. The browser's own
  // event bubbles as well: answers of the cloud that have grown old are renewed by one on the window.
  followStream(() => get('pelloc-window').listenForFocus(ownWindow)).subscribe(() => {
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  });
}

function markStartupFinished(): void {
  getp('pelloc-timing-bus')
    .markStartupFinished(processName, performance.now())
    .catch(() => {});
  void startSendingCrashes();
}

/** Early, so that the first calls of the cloud needn't wait for it. */
function refreshAccessToken(): void {
  getp('vesk-auth')
    .checkAndRefreshAccessToken()
    .catch((error: unknown) => log.warnRemoteNoPii('Failed to refresh the access token', error));
}
