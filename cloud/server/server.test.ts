/*
 * Runs a real cloud with one small part and calls it over HTTP, to check what the server itself
 * adds to routes and services: decoding, request ids, refusals and streams. One cloud, one access
 * token and one client are made before the first test and shared by all of them. The routes go
 * through RouteClient or plain fetch, the streams through a gRPC-web client.
 */
import { Code, createClient } from '@connectrpc/connect';
import { createGrpcWebTransport } from '@connectrpc/connect-node';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { RouteClient } from '#api/route-client.ts';
import { Conversations } from '#schemas/conversation.ts';
import { CloudError } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import { requestContextOf } from '../request-context.ts';
import { signIn } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';

/** Small answers that show what the server does with them. */
const part: CloudPart = {
  routes: {
    filesUpload: ({ path, contents }, { store, user }) => {
      const text = new TextDecoder().decode(contents);
      store.records('upload', user.accountId).put(path, text);
      // The length is that of the bytes received, not of the decoded text.
      return { path_display: path, size: contents.length };
    },
    filesDownload: ({ path }) => ({ path_display: path, fileBlob: new Blob(['Crème brûlée']) }),
    stacksCloneStatus: () => ({ is_done: true, new_namespace_id: String(2n ** 53n + 1n) }),
    stacksListStacks: () => {
      throw new CloudError('stack_is_gone', 409, { since: 2n.toString() });
    },
  },
  services(router) {
    router.service(Conversations, {
      async *getConversationResponse({ userMessage }, handlerContext) {
        const { user } = requestContextOf(handlerContext);
        // The first message goes out before the refusal below, so the error arrives in a stream
        // that has already begun.
        yield { conversationId: user.accountId };
        if (userMessage?.text === 'refuse') throw new CloudError('busy', 503);
        yield { conversationId: 'last' };
      },
    });
  },
};

let cloud: Cloud;
let client: RouteClient;
let accessToken: string;
beforeAll(async () => {
  cloud = await startCloud({ parts: [part] });
  ({ accessToken } = await signIn(cloud));
  // Signing in comes first, because the client is built with the token and with the origin of the
  // running cloud.
  client = new RouteClient({ accessToken, clientId: 'vesk-desktop', domain: cloud.origin });
});
afterAll(() => cloud.close());

it('carries files and what is said about them', async () => {
  // Accents, a blank and an emoji show whether a path outside ASCII survives the way there and
  // back.
  const path = '/Menüs/été 🍨.txt';
  const { result } = await client.callRoute('filesUpload', {
    path,
    contents: 'Crème brûlée',
    mode: { '.tag': 'overwrite' },
  });
  // "Crème brûlée" has 12 characters, and its three accented letters take two bytes each in UTF-8,
  // which makes 15.
  expect(result).toEqual({ path_display: path, size: 15 });

  const download = await client.callRoute('filesDownload', { path });
  expect(download.result.path_display).toBe(path);
  expect(await download.result.fileBlob?.text()).toBe('Crème brûlée');
  expect(download.headers.get('x-havlund-request-id')).toBeTruthy();
});

// Headers of a row replace the valid token that the other rows send. The body is the same for each
// row: it has no from_path, which is the field that the row for copying reports as missing.
it.each([
  ['/2/stacks/list_stacks', {}, 409, { '.tag': 'stack_is_gone', since: '2' }],
  ['/2/vesk_feed/generate_feed_item_groups', {}, 501, { '.tag': 'not_implemented_here' }],
  ['/2/files/copy', {}, 400, { '.tag': 'missing_field', field: 'from_path' }],
  ['/2/nothing/at_all', {}, 404, { '.tag': 'not_found' }],
  ['/2/files/upload', { authorization: '' }, 401, { '.tag': 'missing_credentials' }],
  ['/2/files/upload', { authorization: 'Basic %' }, 401, { '.tag': 'invalid_client' }],
  ['/2/check/app', {}, 401, { accepted: ['app'] }],
  ['/2/user_metadata/user_metadata/get', {}, 400, { '.tag': 'bad_request' }],
])('explains why it refuses %s', async (path, headers, status, error) => {
  const response = await fetch(cloud.origin + path, {
    method: 'POST',
    headers: { authorization: `Bearer ${accessToken}`, ...headers },
    body: '{"metadata": 1}',
  });
  expect(response.status).toBe(status);
  expect(response.headers.get('x-havlund-request-id')).toBeTruthy();
  // Compares only the fields that a row names, so an answer may say more than that.
  expect(await response.json()).toMatchObject({ error });
});

it('streams to who is signed in, and says why it stops', async () => {
  // Returns the error instead of throwing it, so that a test can also check which messages came
  // before it.
  const read = async (text: string, token = accessToken) => {
    const transport = createGrpcWebTransport({
      baseUrl: `${cloud.origin}/web-grpc/2`,
      httpVersion: '1.1',
    });
    const conversations = createClient(Conversations, transport);
    // An empty token leaves the header empty, instead of sending "Bearer" with nothing behind it.
    const headers = { authorization: token && `Bearer ${token}` };
    const received: string[] = [];
    const answer = conversations.getConversationResponse({ userMessage: { text } }, { headers });
    try {
      for await (const { conversationId } of answer) received.push(conversationId);
    } catch (error) {
      return { received, error };
    }
    return { received };
  };
  expect(await read('')).toEqual({ received: ['account-maya-lindqvist', 'last'] });
  // The status 503 arrives as the code Unavailable, and the tag of the CloudError as the message.
  expect(await read('refuse')).toMatchObject({
    received: ['account-maya-lindqvist'],
    error: { code: Code.Unavailable, rawMessage: 'busy' },
  });
  expect(await read('', '')).toMatchObject({ error: { code: Code.Unauthenticated } });

  // One chunk passes before the break, so the first message is kept and "last" never arrives.
  await cloud.control.setFault('/web-grpc/2/context_engine.Conversations/GetConversationResponse', {
    kind: 'break',
    afterChunks: 1,
  });
  expect(await read('')).toMatchObject({
    received: ['account-maya-lindqvist'],
    error: expect.any(Error),
  });
});
