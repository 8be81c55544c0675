/*
 * Calls routes through the whole service against a started cloud and looks at what each side
 * notices: the credentials that arrive, the errors that callers get, the sign-outs, and the log
 * lines and counters. Faults set on the cloud and handlers in a `CloudPart` bring about refusals
 * and silence. The last test only reads the time limits of some routes.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { CloudError } from '#cloud/cloud-error.ts';
import type { CloudPart } from '#cloud/cloud-part.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { routeTimeoutMs } from './route-limits.ts';
import { email, startApi, takeTelemetry } from './testing/start-api.ts';

vi.setConfig({ testTimeout: 60_000 });

const patience = { timeout: 30_000 };

// The test of retries cuts the time limits to a hundredth; without this, that would carry over to
// the tests after it.
afterEach(() => void Object.assign(buildSettings, { routeTimeLimitFactor: 1 }));

/** Tells what the requests brought along. */
function recordCredentials() {
  // Filled by the handlers while a test runs, so it is to be read only after the calls. `null`
  // means that a request had no such header.
  const credentials: Record<string, string | null> = {};
  const part: CloudPart = {
    routes: {
      usersGetCurrentAccount: (_, { headers }) => {
        credentials.user = headers.get('authorization');
        return {};
      },
      stacksPreviewPublicStack: (_, { headers }) => {
        credentials.nobody = headers.get('authorization');
        return {};
      },
      checkApp: (_, { headers }) => {
        credentials.app = headers.get('authorization');
        return {};
      },
    },
  };
  return { credentials, parts: [part] };
}

test("a user's token goes only to routes that act for a user", async () => {
  const { credentials, parts } = recordCredentials();
  await using run = await startApi({ parts });
  const { api, auth } = run;
  const accessToken = await auth.getAccessToken();

  const answer = await api.callApiV2WithResponseHeaders('usersGetCurrentAccount');
  // Asks for the user's name on purpose: the route needs no user, so no token may arrive.
  await api.callApiV2('stacksPreviewPublicStack', { sharing_id: 'any' }, 'user');
  await api.callApiV2('checkApp', { query: 'echo' }, 'app');

  expect(answer.headers['x-havlund-request-id']).toBeTruthy();
  expect(credentials).toEqual({
    user: `Bearer ${accessToken}`,
    nobody: null,
    app: expect.stringMatching(/^Basic /),
  });
  // The other way round there is no such correction: a route for apps gets the user's token and
  // refuses it.
  await expect(api.callApiV2('checkApp', { query: 'echo' }, 'user')).rejects.toMatchObject({
    status: 401,
  });
});

test('an expired token is renewed once, for the next call', async () => {
  await using run = await startApi();
  const { api, auth, cloud, logouts } = run;
  const expired = await auth.getAccessToken();
  await cloud.control.expireTokens(email);
  await takeTelemetry();

  const call = () => api.callApiV2('userMetadataUserMetadataGet', { metadata: ['LOCALE'] });
  // All three start with the same expired token and are refused. `allSettled` waits for each of
  // them, so every refusal has been dealt with before the token is looked at.
  const calls = await Promise.allSettled([call(), call(), call()]);

  expect(calls[0]).toMatchObject({
    status: 'rejected',
    reason: { status: 401, error: { error: { '.tag': 'expired_access_token' } } },
  });
  expect(await auth.getAccessToken()).not.toBe(expired);
  await call();
  expect(logouts).toEqual([]);
  const { lines } = await takeTelemetry();
  const texts = lines.map((line) => JSON.stringify(line));
  // Three refusals of one token lead to a single renewal.
  expect(texts.filter((text) => text.includes('Attempting to refresh'))).toHaveLength(1);
  // A 401 is passed to the sign-in without a warning, as expiry is routine.
  expect(texts.filter((text) => text.includes('Error calling Havlund API'))).toEqual([]);
});

test('who may not use the cloud any longer is signed out before the caller learns of it', async () => {
  await using run = await startApi();
  const fault = { kind: 'refuse', status: 401, tag: 'user_suspended' } as const;
  await run.cloud.control.setFault('veskConnectorMetadataListConnectors', fault);
  await expect(run.api.callApiV2('veskConnectorMetadataListConnectors')).rejects.toMatchObject({
    status: 401,
  });
  // Already filled when the rejection arrives, since `callRoute` awaits the handling of the
  // failure before it throws.
  expect(run.logouts).toEqual(['auto--user_suspended']);
});

test('what a refusal repeats of a request stays out of the log', async () => {
  // Put in two places below: beside a known tag in the details of the error, and as the tag
  // itself.
  const secret = 'token-of-a-tool-server';
  const part: CloudPart = {
    routes: {
      stacksQueryStacks: () => {
        throw new CloudError('invalid_argument', 409, { value: secret });
      },
      userMetadataUserMetadataGet: () => {
        throw new CloudError(secret);
      },
    },
  };
  await using run = await startApi({ parts: [part] });
  await takeTelemetry();
  const stacks = run.api.callApiV2('stacksQueryStacks', { fields: { all: true } });
  // The caller still gets the details in full; only the log must do without them.
  await expect(stacks).rejects.toMatchObject({ error: { error: { value: secret } } });
  const metadata = run.api.callApiV2('userMetadataUserMetadataGet', { metadata: ['LOCALE'] });
  // The message ends with the status, so a tag that holds the secret isn't repeated there.
  await expect(metadata).rejects.toThrow(/answered 409$/);
  const log = JSON.stringify((await takeTelemetry()).lines);
  expect(log).toContain('error Code - 409, error - invalid_argument');
  expect(log).not.toContain(secret);
});

test('only what took too long is tried again, and only where it does no harm', async () => {
  await using run = await startApi();
  const { api, cloud } = run;
  await cloud.control.setFault('usersGetCurrentAccount', { kind: 'hang' });
  await cloud.control.setFault('veskAsyncGetFeatureRingSettings', { kind: 'hang' });
  // Refuses once only: a second try would succeed, so the rejection below proves that there was
  // none.
  const refusal = { kind: 'refuse', status: 409, tag: 'busy', times: 1 } as const;
  await cloud.control.setFault('userMetadataUserMetadataGet', refusal);
  await takeTelemetry();

  const refused = api.callApiV2('userMetadataUserMetadataGet', { metadata: ['LOCALE'] });
  await expect(refused).rejects.toMatchObject({ status: 409 });
  // Set after the refused call is over, so that only the two hanging routes run out of time early.
  Object.assign(buildSettings, { routeTimeLimitFactor: 0.01 });
  await Promise.all([
    expect(api.callApiV2('usersGetCurrentAccount')).rejects.toThrow('due to timeout'),
    expect(api.callApiV2('veskAsyncGetFeatureRingSettings')).rejects.toThrow('due to timeout'),
  ]);

  const { counters } = await takeTelemetry();
  // Other namespaces may count things meanwhile, so only those of this service are compared.
  const outcomes = counters
    .filter(({ metric }) => metric.ns === 'hvk-api')
    .map(({ metric, tags }) => `${metric.name} ${tags?.status}`);
  // One entry for each attempt, not for each call: the refused route and the first hanging one
  // were tried once, the other three times. Sorted, because the two hanging calls overlap.
  expect(outcomes.sort()).toEqual([
    'status/userMetadataUserMetadataGet error',
    'status/usersGetCurrentAccount timeout',
    'status/veskAsyncGetFeatureRingSettings timeout',
    'status/veskAsyncGetFeatureRingSettings timeout',
    'status/veskAsyncGetFeatureRingSettings timeout',
  ]);
});

test('a request ends when nobody waits for it any longer', async () => {
  const requests: AbortSignal[] = [];
  const part: CloudPart = {
    routes: {
      nzqSearch: (_, { signal }) => {
        requests.push(signal);
        // Never settles, so the request stays open until the caller gives up or its time runs out.
        return new Promise(() => {});
      },
    },
  };
  await using run = await startApi({ parts: [part] });
  const search = run.main.get('hvk-api').fetchSearchResults('budget').subscribe();
  await vi.waitFor(() => expect(requests).toHaveLength(1), patience);
  search.unsubscribe();
  await vi.waitFor(() => expect(requests[0]?.aborted).toBe(true), patience);
});

// These are the limits with `routeTimeLimitFactor` at 1, from 10 seconds to ten and a half
// minutes.
test.each([
  ['stacksQueryStacks', 30_000],
  ['nzqSearch', 60_000],
  ['clientMetricsRecord', 60_000],
  ['previewsGetPreviewDataBatch', 60_000],
  ['controlCenterGetCatchMeUp', 630_000],
  ['controlCenterGetDailyBriefingPrompts', 10_000],
  ['veskFeedGenerateFeedItemGroups', 20_000],
])('%s has %i ms for its answer', (routeName, timeLimitMs) => {
  expect(routeTimeoutMs(routeName)).toBe(timeLimitMs);
});
