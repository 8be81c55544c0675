/*
 * Runs the route client against a real HTTP server on the loopback address and checks both what
 * arrives there and what the caller gets back. A test hands `connect` a function that writes the
 * answer; the server reads each request to its end and notes it before it answers, so `requests`
 * is filled by the time a result arrives. The running servers and the answer limits are state that
 * the tests share, and `afterEach` clears the one and restores the other.
 */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import { afterEach, expect, test } from 'vitest';
import { isApiResponseError } from './api-response-error.ts';
import { answerLimits } from './limited-answer.ts';
import { patientFetch } from './patient-fetch.ts';
import type { RouteAuth } from './route.ts';
import { RouteClient, type RouteClientParameters } from './route-client.ts';
import { timedFetch } from './timed-fetch.ts';

interface Request {
  url?: string;
  headers: IncomingMessage['headers'];
  body: string;
}

/**
 * Filled by `connect` and emptied by `splice(0)` after each test, so that no server is stopped a
 * second time.
 */
const stops: (() => Promise<unknown>)[] = [];

/**
 * A copy, since a reference to `answerLimits` would change along with it and leave nothing to
 * restore.
 */
const usualLimits = { ...answerLimits };

afterEach(async () => {
  // Written into the same object because the client reads its limits from there at the time of a
  // call.
  Object.assign(answerLimits, usualLimits);
  await Promise.all(stops.splice(0).map((stop) => stop()));
});

/** A cloud that gives one answer, and a client for it. */
async function connect(
  answer: (response: ServerResponse) => void,
  parameters?: Partial<RouteClientParameters>,
) {
  const requests: Request[] = [];
  const server = createServer(async (request, response) => {
    requests.push({ url: request.url, headers: request.headers, body: await text(request) });
    answer(response);
  });
  // With port 0 the system picks a free one, which is only known once the server listens; hence
  // the wait before `address()`.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  stops.push(() => {
    // `close` waits for connections still in use, and some tests leave an answer without an end.
    // Cut first, they can't hold up the cleanup.
    server.closeAllConnections();
    return new Promise((resolve) => server.close(resolve));
  });
  const { port } = server.address() as AddressInfo;
  const domain = `http://127.0.0.1:${port}`;
  // The test's own parameters come last, so they win over the defaults. Without a token or secret
  // among them, requests carry no Authorization header.
  return { requests, client: new RouteClient({ clientId: 'app', domain, ...parameters }) };
}

test('a call sends its argument and gives back result and headers', async () => {
  const { client, requests } = await connect(
    (response) =>
      response.setHeader('x-havlund-request-id', 'r1').end('{"search_request_id":"s1"}'),
    { customHeaders: { 'X-Havlund-Force-Request-Tracing': 1 }, pathRoot: '{".tag":"x"}' },
  );
  const { result, headers } = await client.callRoute('nzqSearch', { query_text: 'Übersicht' });
  expect(result).toEqual({ search_request_id: 's1' });
  expect(headers.get('x-havlund-request-id')).toBe('r1');
  // Node gives header names in lower case, whatever the client wrote, and the number 1 has become
  // the text "1".
  expect(requests).toMatchObject([
    {
      url: '/2/nzq/search',
      body: '{"query_text":"Übersicht"}',
      headers: {
        'content-type': 'application/json',
        'x-havlund-force-request-tracing': '1',
        'havlund-api-path-root': '{".tag":"x"}',
      },
    },
  ]);
});

test('a route without argument is sent null, and one without result gives an empty record', async () => {
  const { client, requests } = await connect((response) => response.end('null'));
  // The cast gets an argument past the types. `callRoute` replaces it with null, as the route's
  // row says that it takes none; the answer null then becomes {}.
  const argument = { left: 'over' } as unknown as undefined;
  expect((await client.callRoute('authTokenRevoke', argument)).result).toEqual({});
  expect(requests[0]?.body).toBe('null');
});

test('integers of 64 bits arrive as texts and bytes as Base64', async () => {
  const { client, requests } = await connect((response) => response.end('{}'));
  // 2^53 + 1 is the first whole number that a double can't hold: sent as a JSON number, it would
  // be read back here as 9007199254740992.
  const argument = { revision: 2n ** 53n + 1n, audio: Buffer.from('hello'), at: new Date(0) };
  await client.request('any/route', argument, 'user', 'api', 'rpc');
  expect(JSON.parse(requests[0]?.body ?? '')).toEqual({
    revision: '9007199254740993',
    audio: 'aGVsbG8=',
    at: '1970-01-01T00:00:00.000Z',
  });
});

test('files go up and come down as they are, with their record beside them', async () => {
  const record = '{"rev":"5","name":"\\u00dcbersicht.txt"}';
  const up = await connect((response) => response.end(record));
  const path = '/Übersicht 🙂.txt';
  await up.client.callRoute('filesUpload', {
    path,
    contents: new Blob(['näher']),
    mode: { '.tag': 'overwrite' },
  });
  const [upload] = up.requests;
  expect(upload?.body).toBe('näher');
  // `toEqual` also proves that `contents` isn't repeated in the header. The path has a letter
  // beyond ASCII and an emoji of two UTF-16 units, and both have to survive the escaping.
  expect(JSON.parse(String(upload?.headers['x-havlund-argument']))).toEqual({
    path,
    mode: { '.tag': 'overwrite' },
  });

  const down = await connect((response) =>
    response.setHeader('x-havlund-result', record).end('the text'),
  );
  const { result } = await down.client.callRoute('filesDownload', { path });
  expect(result).toMatchObject({ rev: '5', name: 'Übersicht.txt' });
  expect(await result.fileBlob?.text()).toBe('the text');
});

test('an upload without contents never reaches the cloud', async () => {
  const { client, requests } = await connect((response) => response.end('{}'));
  // The missing `contents` is noticed while the request is being encoded, before anything is sent.
  // An empty Blob would pass, as only undefined and null are refused.
  const upload = client.request('files/upload', { path: '/a' }, 'user', 'content', 'upload');
  await expect(upload).rejects.toThrow('Nothing to upload');
  expect(requests).toEqual([]);
});

const bearer = 'Bearer token';
const basic = `Basic ${btoa('app:secret')}`;

test.each<[string, Partial<RouteClientParameters>, Partial<Record<RouteAuth, string | undefined>>]>(
  [
    [
      'the user',
      { accessToken: 'token' },
      { user: bearer, 'app, user': bearer, app: undefined, noauth: undefined },
    ],
    [
      'the application',
      { clientSecret: 'secret' },
      { user: basic, 'app, user': basic, app: basic, noauth: basic },
    ],
    ['nobody', {}, { user: undefined, app: undefined }],
  ],
)('calls in the name of %s carry what the route may see', async (_, credentials, expected) => {
  const { client, requests } = await connect((response) => response.end('{}'), credentials);
  // One call after the other, so that the requests arrive in the order of the keys and can be
  // compared as a list. An expected undefined means that no Authorization header was sent.
  for (const auth of Object.keys(expected) as RouteAuth[]) {
    await client.request('any/route', {}, auth, 'api', 'rpc');
  }
  expect(requests.map(({ headers }) => headers.authorization)).toEqual(Object.values(expected));
});

test.each([
  ['{"error":{".tag":"path"},"user_message":{"text":"No"}}', '409: path'],
  ['{"error":"invalid_grant"}', '409: invalid_grant'],
  // Texts can repeat what was sent, and messages go to the log.
  ['<html>Bad gateway</html>', '409'],
])('a refusal tells status, request and reason: %s', async (body, reason) => {
  const { client } = await connect((response) =>
    response.writeHead(409, { 'x-havlund-request-id': 'r2' }).end(body),
  );
  // Turns the rejection into a value whose fields can be checked. Should the call succeed, its
  // response lands here instead and the next line fails.
  const failure: unknown = await client.callRoute('nzqSearch', { query_text: '' }).catch((e) => e);
  expect(isApiResponseError(failure)).toBe(true);
  expect(failure).toMatchObject({
    status: 409,
    havlundRequestId: 'r2',
    message: `nzq/search answered ${reason}`,
  });
});

test('a page that stands in for the cloud is a failure, not a result', async () => {
  // The status is 200, so only the failed parsing gives the page away.
  const { client } = await connect((response) => response.end('<html>Log in to this Wi-Fi</html>'));
  await expect(client.callRoute('nzqSearch', { query_text: '' })).rejects.toThrow(
    'other than JSON',
  );
});

test.each<[string, object]>([
  ['{"stacks":null}', {}],
  [
    '{"stacks":[7,{"sharing_id":"a","permission":"write","stack_data":{"name":[],"emoji":"x","new":1}}]}',
    { stacks: [{ sharing_id: 'a', stack_data: { emoji: 'x', new: 1 } }] },
  ],
])('of %s only what is wrong is left out', async (answer, expected) => {
  // In the second case the 7 goes because it is no record, "write" because a permission must be
  // tagged, and the list because a name must be text. The unknown field `new` stays.
  const { client } = await connect((response) => response.end(answer));
  expect((await client.callRoute('stacksListStacks', {})).result).toEqual(expected);
});

test.each(['{"stacks":{"a":1}}', '[null]'])(
  '%s doesn’t say that there is nothing',
  async (answer) => {
    const { client } = await connect((response) => response.end(answer));
    // The class matters: `parseRecord` throws a plain Error, while a TypeError shows that the
    // answer was parsed and then refused for its shape. "[null]" gets that far because an array is
    // an object too.
    await expect(client.callRoute('stacksListStacks', {})).rejects.toThrow(TypeError);
  },
);

test('an answer without end is given up', async () => {
  // Chunks of 65,536 spaces pass 1,000,000 with the sixteenth (1,048,576), so the flood is soon
  // over the limit.
  Object.assign(answerLimits, { record: 1_000_000, short: 1_000_000 });
  // 200 is read as a result, 500 as a refusal; each way of reading has to stop by itself.
  for (const status of [200, 500]) {
    const gone = Promise.withResolvers<void>();
    const { client } = await connect((response) => {
      response.on('close', gone.resolve);
      response.writeHead(status);
      const flood = () => {
        // `write` returns false once the buffer is full, which ends the loop until "drain" starts
        // it again. Without that the answer would stall instead of growing.
        while (!response.destroyed && response.write(Buffer.alloc(65_536, ' ')));
      };
      response.on('drain', flood);
      flood();
    });
    await expect(client.callRoute('checkApp', { query: '' })).rejects.toThrow(
      status === 200 ? 'longer than' : '500',
    );
    // The rejection alone could leave the download running. This waits until the connection is
    // really gone, and otherwise the test times out.
    await gone.promise;
  }
});

// "constructor" would be found on a plain object through its prototype, and "request" is a method
// of the client; the lookup in a Map finds neither.
test.each(['NzqSearch', 'request', 'constructor'])('%s is no route', async (name) => {
  const { client, requests } = await connect((response) => response.end('{}'));
  await expect(client.callRoute(name as 'nzqSearch')).rejects.toThrow('no route named');
  expect(requests).toEqual([]);
});

test('a client that is told to stop ends the request under way', async () => {
  const stop = new AbortController();
  const gone = Promise.withResolvers<void>();
  const { client } = await connect(
    (response) => {
      response.on('close', gone.resolve);
      // The answer begins but never ends, so the call can only settle through the signal, which
      // has to get through both wrappers around `fetch`.
      response.write('{');
      stop.abort(new Error('The user left'));
    },
    { signal: stop.signal, fetch: timedFetch(60_000, patientFetch) },
  );
  await expect(client.callRoute('checkApp', { query: '' })).rejects.toThrow('The user left');
  await gone.promise;
});
