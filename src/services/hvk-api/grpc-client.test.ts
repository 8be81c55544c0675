/*
 * Runs gRPC calls through `createGrpcClient` against the cloud that `startApi` starts, where
 * `part` stands in for two services. One sends the request's headers back inside its answer, the
 * other fails after its first message, so the tests can see both what a call carries and how a
 * failure looks to the caller. The last test needs no cloud: it only sorts errors into categories.
 */
import { Code, ConnectError } from '@connectrpc/connect';
import { expect, test, vi } from 'vitest';
import type { CloudPart } from '#cloud/cloud-part.ts';
import { requestContextOf } from '#cloud/request-context.ts';
import { deserialize, serialize } from '#mesh/errors.ts';
import { Conversations } from '#schemas/conversation.ts';
import { VeskPersistentStore } from '#schemas/persistent-store.ts';
import { runAs } from '#services/vesk-auth/testing/start-auth.ts';
import { createGrpcClient } from './grpc-client.ts';
import { classifyGrpcError } from './grpc-errors.ts';
import { email, startApi, takeTelemetry } from './testing/start-api.ts';

vi.setConfig({ testTimeout: 60_000 });

/** Answers with the headers that it got, and breaks off an answer after its first message. */
const part: CloudPart = {
  services(router) {
    router.service(VeskPersistentStore, {
      getObject(_, context) {
        const { headers } = requestContextOf(context);
        // The headers travel back as JSON in `objectKey`, a string field of the answer, which the
        // first test parses again.
        return { object: { objectKey: JSON.stringify(Object.fromEntries(headers)) } };
      },
    });
    router.service(Conversations, {
      async *genQuerySuggestions() {
        // A message goes out first so that the failure comes while the stream is being read: there
        // `explainIn` has to catch it, not the `catch` around `next`.
        yield {};
        throw new ConnectError('restarting', Code.Unavailable);
      },
    });
  },
};

/**
 * Makes the client within the call, because a client keeps the base URL that it was made with.
 */
const getObject = () => createGrpcClient(VeskPersistentStore).getObject({ objectKey: 'x' });

test("calls are made in the user's name, with the headers of the chosen back end", async () => {
  await using run = await startApi({ parts: [part] });
  runAs('test');
  await run.auth.setApiEnvironment('validation');
  await takeTelemetry();
  const { object } = await getObject();
  expect(JSON.parse(object?.objectKey ?? '')).toMatchObject({
    authorization: `Bearer ${await run.auth.getAccessToken()}`,
    'x-havlund-backend': 'stage',
    'x-havlund-validation': 'val',
    'content-type': 'application/grpc-web+proto',
    'x-grpc-web': '1',
  });
  // Both headers are set, yet the log names only validation, since `logBackend` checks that one
  // first.
  const { lines } = await takeTelemetry();
  expect(JSON.stringify(lines)).toContain('Using validation backend for gRPC API v2 requests');
});

test('a refused token is renewed for the next call', async () => {
  await using run = await startApi({ parts: [part] });
  await run.cloud.control.expireTokens(email);
  // The call itself isn't repeated. Its tag, made of small letters and underscores, goes on to the
  // sign-in as it is, and that is awaited before the failure reaches the caller, so the next call
  // already has a new token.
  await expect(getObject()).rejects.toMatchObject({
    grpcCodeName: 'Unauthenticated',
    rawMessage: 'expired_access_token',
    havlundRequestId: expect.any(String),
  });
  expect(await getObject()).toBeDefined();
  expect(run.logouts).toEqual([]);
});

test('an answer that breaks off tells which request it was', async () => {
  await using _run = await startApi({ parts: [part] });
  let count = 0;
  const answer = async () => {
    for await (const _ of createGrpcClient(Conversations).genQuerySuggestions({})) count += 1;
  };
  await expect(answer()).rejects.toMatchObject({
    grpcCode: Code.Unavailable,
    grpcCodeName: 'Unavailable',
    havlundRequestId: expect.any(String),
  });
  // What came before the break still reaches the reader.
  expect(count).toBe(1);
});

test('nobody is signed in: the call fails without a request', async () => {
  await using run = await startApi({ parts: [part] });
  await run.auth.resetAuthenticationData();
  const failure = await getObject().catch((error: unknown) => error);
  // A plain `Error` would have no category at all. "unknown" shows that the sign-in's failure
  // arrives as a `ConnectError` with `Code.Unknown`.
  expect(classifyGrpcError(failure).category).toBe('unknown');
  expect(failure).toMatchObject({
    rawMessage: expect.stringContaining('Access token is required'),
  });
});

test.each([
  [Code.Unavailable, 'transient'],
  [Code.Canceled, 'cancelled'],
  [Code.PermissionDenied, 'auth'],
  [Code.Unknown, 'unknown'],
  [Code.InvalidArgument, 'permanent'],
])('code %i is %s, in other processes too', (code, category) => {
  const failure = new ConnectError('no', code);
  const expected = { grpcCode: code, grpcCodeName: Code[code], category };
  expect(classifyGrpcError(failure)).toEqual(expected);
  // After the round trip `instanceof ConnectError` can't be relied on: `isGrpcError` then goes by
  // the numeric `code` and the string `rawMessage`, so both must survive serialization.
  expect(classifyGrpcError(deserialize(serialize(failure)))).toEqual(expected);
  expect(classifyGrpcError(new Error('no'))).toEqual({});
});
