/*
 * Sends one request through each of the three adaptors and compares what reaches the other side
 * and what comes back. The second test checks which refusals may be sent again.
 */
import { expect, test } from 'vitest';
import { surelyDidNotArrive } from './delivery-failure.ts';
import { clientBaseAdaptor, clientFetchAdaptor, clientSDKAdaptor } from './metrics-client.ts';
import { createRecordRequest } from './record-request.ts';

const request = createRecordRequest({
  scopes: [],
  known_namespaces: ['search'],
  trigger: { '.tag': 'trigger_heartbeat' },
  os: { name: { '.tag': 'mac' }, version: 'unknown' },
  origin_identifier: '',
});
const result = { publication_interval_seconds: 5 };

test('each way to the cloud takes the same request and gives its answer', async () => {
  const calls: unknown[] = [];
  // This route answers with the bare result, while the other two wrap it in an object. All three
  // must end in the same shape.
  const viaRoutes = clientBaseAdaptor({
    ns: (namespace) => ({
      async rpc(route, argument) {
        calls.push([namespace, route, argument]);
        return result;
      },
    }),
  });
  const viaSdk = clientSDKAdaptor({
    async clientMetricsRecord(argument) {
      calls.push(argument);
      return { result };
    },
  });
  const viaFetch = clientFetchAdaptor(async (path, { body }) => {
    // The body is parsed again, so the comparison is about its content and not its text.
    calls.push([path, JSON.parse(String(body))]);
    return Response.json({ result });
  });
  for (const client of [viaRoutes, viaSdk, viaFetch]) {
    expect(await client.clientMetricsRecord(request)).toEqual({ result });
  }
  expect(calls).toEqual([
    ['client_metrics', 'record', request],
    request,
    ['/api/2/client_metrics/record', request],
  ]);
});

// Only 503 counts as surely not arrived. After a 502 the report may have got through, so repeating
// it could count it twice.
test.each([
  [503, 'Service Unavailable', true],
  [502, 'Bad Gateway', false],
  [400, 'Bad Request', false],
])('an answer with status %i', async (status, statusText, canBeRepeated) => {
  const client = clientFetchAdaptor(async () => new Response('', { status, statusText }));
  // Turns the rejection into a value, so that both its message and its status can be examined.
  const failure = await client.clientMetricsRecord(request).catch((error: unknown) => error);
  expect(failure).toMatchObject({ message: statusText });
  expect(surelyDidNotArrive(failure)).toBe(canBeRepeated);
});
