/*
 * Loads one cloud with two rounds of five hundred clients and checks that little of them stays in
 * memory. The clients are of five kinds: some read their answer to the end, others hang up midway.
 * Each round ends only when the cloud has let go of its streams, requests and followers, so that
 * the heap is measured at rest. The streaming service defined here keeps its own count of open
 * streams for that.
 */
import { setTimeout } from 'node:timers/promises';
import { createClient } from '@connectrpc/connect';
import { createGrpcWebTransport } from '@connectrpc/connect-node';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { Conversations } from '#schemas/conversation.ts';
import type { CloudPart } from '../cloud-part.ts';
import { signIn } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';

let openStreams = 0;

/** Ten messages for "short"; whoever wants the long one has to hang up. */
const streams: CloudPart = {
  services(router) {
    router.service(Conversations, {
      async *getConversationResponse({ userMessage }) {
        openStreams += 1;
        try {
          // For "short" this stops after the indexes 0 to 9; for any other text the left side
          // stays true and the loop never ends by itself.
          for (let index = 0; userMessage?.text !== 'short' || index < 10; index += 1) {
            yield { conversationId: `${index}` };
            await setTimeout(1);
          }
        } finally {
          // Runs as well when the stream is closed at a yield, so those who hang up are counted
          // down, too.
          openStreams -= 1;
        }
      },
    });
  },
};

let cloud: Cloud;
let accessToken: string;
beforeAll(async () => {
  cloud = await startCloud({ parts: [streams] });
  ({ accessToken } = await signIn(cloud));
});
afterAll(() => cloud.close());

it('serves five hundred at once, and forgets those who hang up', async () => {
  // The first ones leave caches behind.
  await serveMany();
  const before = await cloud.control.measure();
  await serveMany();
  const after = await cloud.control.measure();
  // The limit below lets the second round add just under 5,000,000 bytes in total.
  const bytesPerClient = (after.heapBytes - before.heapBytes) / 500;
  expect(bytesPerClient).toBeLessThan(10_000);
});

async function serveMany(): Promise<void> {
  const kinds = [callRoute, readStream, leaveStream, leaveLongPoll, leaveFlags];
  const clients = Array.from({ length: 500 }, (_, index) => kinds[index % kinds.length]?.());
  const answers = new Set(await Promise.all(clients));
  // A set keeps the order of first appearance, and Promise.all that of the clients, so the kinds
  // appear in their listed order. The three that leave share one entry; a single different answer
  // would add another.
  expect([...answers]).toEqual([200, 'read 10', 'left']);
  // The cloud may notice a hang-up later than the client, hence the polling.
  await expect
    .poll(async () => ({ openStreams, ...(await cloud.control.measure()) }), { timeout: 60_000 })
    .toMatchObject({ openStreams: 0, openRequests: 0, followers: 0 });
}

// What they see is compared at the end: the test runner keeps everything that it is asked to check.

async function callRoute(): Promise<number> {
  const response = await post('/2/users/get_current_account');
  await response.text();
  return response.status;
}

async function readStream(): Promise<string> {
  let received = 0;
  for await (const _ of openStream('short')) received += 1;
  return `read ${received}`;
}

async function leaveStream(): Promise<string> {
  const hangUp = new AbortController();
  try {
    // Aborts on the first message, when the stream is surely open; the loop then throws, which
    // counts as having left.
    for await (const _ of openStream('long', hangUp.signal)) hangUp.abort();
    return 'ended';
  } catch (error) {
    return hangUp.signal.aborted ? 'left' : String(error);
  }
}

async function leaveLongPoll(): Promise<string> {
  const hangUp = new AbortController();
  setImmediate(() => hangUp.abort());
  return post('/2/notify/subscribe', '{"channel_states": []}', hangUp.signal).then(
    ({ status }) => `answered ${status}`,
    () => 'left',
  );
}

async function leaveFlags(): Promise<string> {
  const { body } = await fetch(`${cloud.origin}/sub/any-key`);
  const reader = body?.getReader();
  // Waits for the first piece, so that the answer has begun before it is cancelled.
  await reader?.read();
  await reader?.cancel();
  return 'left';
}

function openStream(text: string, signal?: AbortSignal) {
  const transport = createGrpcWebTransport({
    baseUrl: `${cloud.origin}/web-grpc/2`,
    httpVersion: '1.1',
  });
  return createClient(Conversations, transport).getConversationResponse(
    { userMessage: { text } },
    { signal },
  );
}

function post(path: string, body?: string, signal?: AbortSignal): Promise<Response> {
  const headers = { authorization: `Bearer ${accessToken}` };
  return fetch(cloud.origin + path, { method: 'POST', headers, body, signal });
}
