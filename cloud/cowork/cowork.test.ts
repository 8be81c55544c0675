import { createClient } from '@connectrpc/connect';
import { createGrpcWebTransport } from '@connectrpc/connect-node';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouteClient } from '#api/route-client.ts';
import { CodingAgent } from '#schemas/coding-agent.ts';
import { connectAs, signIn } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';
import { TestSession } from './testing/test-session.ts';

let cloud: Cloud;
let maya: RouteClient;
beforeAll(async () => {
  cloud = await startCloud();
  await cloud.control.setCoworkPace(0);
  maya = await connectAs(cloud);
});
afterAll(() => cloud.close());

it('writes a file, and tells of it step by step to those who ask and those who listen', async () => {
  const session = await TestSession.create(maya, '/Journey');
  const { accessToken } = await signIn(cloud);
  const transport = createGrpcWebTransport({
    baseUrl: `${cloud.origin}/web-grpc/2`,
    httpVersion: '1.1',
  });
  const streamed: (string | undefined)[] = [];
  const listening = (async () => {
    const headers = { authorization: `Bearer ${accessToken}` };
    const stream = createClient(CodingAgent, transport).getSessionEventsStream(
      { sessionId: session.id },
      { headers },
    );
    for await (const { event } of stream) {
      streamed.push(event?.revision);
      if (event?.event?.messageType === 'turn/completed') return;
    }
  })();
  const turn = await session.prompt('Write a report about the harbor buoy');
  expect(turn.status).toBe('inProgress');
  await session.untilIdle();
  await listening;
  const events = await session.events();
  expect(streamed).toEqual(events.map(({ revision }) => revision));

  const items = await session.items();
  expect(items.map(({ type }) => type)).toEqual([
    'userMessage',
    'reasoning',
    'commandExecution',
    'mcpToolCall',
    'fileChange',
    'agentMessage',
  ]);
  const path = '/Journey/The harbor buoy.md';
  expect(items[4]).toMatchObject({
    status: 'completed',
    changes: [{ path, kind: { type: 'add' } }],
  });
  expect(await session.read(path)).toContain('25 months');
  const grown = await session.notifications('item/agentMessage/delta');
  expect(grown.map(({ delta }) => delta).join('')).toBe(items[5]?.text);
});
