/*
 * Runs the page's services against a test process that stands in for the rest of the application,
 * and checks what reaches the cloud call and the local event log. The services start once for all
 * tests, so the log and the session are shared and the order of the tests matters: the first-start
 * event must be looked for before a later test clears the log.
 */
import { firstValueFrom, take, toArray } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { get, getp } from '#mesh/services.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { setEnvironmentContext } from '#runtime/environment.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startPageServices } from './start-page-services.ts';

const patience = { timeout: 20_000 };
const installId = crypto.randomUUID();

setCloudOrigin('http://127.0.0.1:1');
setEnvironmentContext({
  version: '1.2.3',
  platform: 'linux',
  environment: 'staging',
  buildChannel: 'staging',
  surface: 'desktop',
  veskExperience: 'vesk_native',
  appPath: '',
  discoveryProfilerEnabled: false,
});

const others = startTestProcess();
/**
 * Stands for the cloud: the tests read from its calls what would have been sent.
 */
const callApiV2 = vi.fn(async () => ({}));
/** Not a mock function: those forget their calls with each test. */
const firstInstallValues: boolean[] = [];
others.provide('vesk-auth', {
  getInstallId: async () => installId,
  getCurrentAccount: async () => ({ account_id: 'a', team: { id: 't' } }),
  checkAndRefreshAccessToken: async () => true,
  getShouldLogFirstInstall: async () => true,
  setShouldLogFirstInstall: async (value) => void firstInstallValues.push(value),
});
others.provide('hvk-api', { callApiV2: callApiV2 as never });
others.provide('environment-context', {});
void startPageServices();

const events = () => getp('product-logging').getLocalEvents();
const click = (properties = {}) => ({ class: 'vesk', action: 'click', object: 'a', properties });

test('an event goes out with what the page knows, and nothing else is told by it', async () => {
  const sent = await others
    .getp('product-logging')
    .reportQepEvent(click({ startTimeMs: 5, veskSurface: 'web', buildVersion: 'own' }), true);
  // Shows who wins over whom. The event's own start time and build version replace the page's, 5
  // and 'own' here, while its surface 'web' gives way to 'desktop'. The account above has a team,
  // hence the true at the end.
  expect(sent?.properties).toMatchObject({
    startTimeMs: 5,
    veskSurface: 'desktop',
    veskExperience: 'vesk_native',
    buildVersion: 'own',
    installId,
    deviceId: installId,
    environment: 'staging',
    isQibUserV2: true,
  });
  const entries = [expect.objectContaining({ events: expect.any(Array) })];
  // The last argument is 'user' because the token check above answers true; otherwise it would be
  // 'app'.
  const request = ['qepEventLoggingLogEvents', { event_entries: entries }, 'user'];
  await vi.waitFor(() => expect(callApiV2.mock.calls).toContainEqual(request), patience);
});

test('the first start of an installation is told of once', async () => {
  await vi.waitFor(async () => {
    const names = (await events()).map(({ action, object }) => `${action}.${object}`);
    expect(names).toContain('initiate.vesk_desktop_app');
    // Exactly one entry: the flag was written once, and to false.
    expect(firstInstallValues).toEqual([false]);
  }, patience);
});

test('an event with a broken id is only kept for developers', async () => {
  // An id that is no UUID stops the event before it reaches the client, so the caller gets
  // undefined and the log gets the names of the bad fields.
  const broken = click({ searchSessionId: 'x' });
  expect(await getp('product-logging').reportQepEvent(broken)).toBeUndefined();
  const errors = (await events()).map(({ properties }) => properties?.error);
  expect(errors).toContainEqual({ invalidUUIDFields: ['searchSessionId'] });
});

test('events of a batch keep their order, and those before a sign-in name no user', async () => {
  const logging = getp('product-logging');
  await logging.clearLocalEventLog();
  await logging.batchReportQepEvents([click({ n: 1 }), click({ n: 2 })], true);
  const sent = await logging.reportPreAuthQepEvent(click({ n: 3 }));
  // The log puts the newest first, so events sent as 1, 2, 3 read back as 3, 2, 1.
  expect((await events()).map(({ properties }) => properties?.n)).toEqual([3, 2, 1]);
  // The stub has an account to offer, so the property is missing only because the report before
  // sign-in doesn't ask for it.
  expect(sent?.properties).not.toHaveProperty('isQibUserV2');
});

test('the main process tells when the window comes and goes', async () => {
  const logging = others.getp('pelloc-background-logging');
  await logging.logForegroundVesk('open_shortcut');
  await logging.logCloseVesk('lost_focus', true);
  // Finds the latest event of that name, as the log starts with the newest.
  const find = async (name: string) =>
    (await events()).find(({ action, object }) => `${action}.${object}` === name)?.properties;
  await vi.waitFor(async () => {
    const end = await find('finish.vesk_session');
    expect(end).toMatchObject({ endReason: 'lost_focus', isLauncher: true });
    // Both events must name the same session: the one opened by coming to the foreground is the
    // one that closing ends.
    const foreground = { foregroundReason: 'open_shortcut', veskSessionId: end?.veskSessionId };
    expect(await find('foreground.vesk_search')).toMatchObject(foreground);
  }, patience);
});

test('switches for developers turn on and off', async () => {
  // Listening starts before the switches are flipped. The three values are the initial false and
  // one for each flip.
  const states = firstValueFrom(
    get('pelloc-devtools').listenAnalyticsLogsToggle().pipe(take(3), toArray()),
  );
  await others.getp('pelloc-devtools').toggleAnalyticsLogs();
  await others.getp('pelloc-devtools').toggleAnalyticsLogs();
  expect(await states).toEqual([false, true, false]);
});
