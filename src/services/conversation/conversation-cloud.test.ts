/*
 * Runs conversations against a cloud started once for the whole file, with an agent service that
 * echoes the question. Each test opens its own database in a temporary folder, so chats don't
 * carry over between tests, while the cloud does. Messages are posted through the conversation
 * service and read back as lines of status and text. The cases cover a killed process, a failing
 * or broken response stream, cards that must survive a further turn, and agent answers with their
 * logging.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { CloudPart } from '#cloud/cloud-part.ts';
import { type Cloud, startCloud } from '#cloud/start-cloud.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { AgentRuntime } from '#schemas/agent-platform.ts';
import { temporaryFolder } from '#test/desktop.ts';
import { linesOf } from './testing/start-conversations.ts';
import { startWithCloud } from './testing/start-with-cloud.ts';

let cloud: Cloud;
/** An agent that says what it was asked. */
const agentRuntime: CloudPart = {
  services(router) {
    router.service(AgentRuntime, {
      // Sends a single answer and then ends the stream. The agent id is part of the text, so a
      // test can see which agent was asked.
      async *streamRouteAgentRequest({ agentId, request }) {
        const text = `Agent ${agentId}: ${request.value?.userMessage?.text}`;
        const messageType = { case: 'assistantMessage' as const, value: { text } };
        yield { conversationId: 'runtime', messages: [{ id: 'answer', messageType }] };
      },
    });
  },
};
beforeAll(async () => {
  cloud = await startCloud({ parts: [agentRuntime] });
});
afterAll(() => cloud.close());

test('killed in the middle of an answer, the chat is there again and goes on', async () => {
  await using folder = await temporaryFolder();
  const database = join(folder.path, 'database');
  const script = join(import.meta.dirname, 'testing/ask-until-killed.ts');
  // Long enough to be seen in the making on any machine.
  const message = 'Write a report of 2000 words about the harbor';
  // A process of its own can be killed without any chance to clean up, which a run inside the test
  // process couldn't show. Its stdout is piped because the state comes from there line by line.
  const dying = spawn(process.execPath, [script, cloud.origin, database, message], {
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  let id = '';
  let seen = '';
  for await (const line of createInterface(dying.stdout)) {
    const state: { id: string; lines: string[] } = JSON.parse(line);
    ({ id } = state);
    seen = state.lines[1] ?? '';
    // Waits until the answer has a second word: "streaming: The h" matches, "streaming: The"
    // doesn't. The kill then falls after some text has arrived and before the status has changed.
    if (/^streaming: \S+ \S/.test(seen)) break;
  }
  dying.kill('SIGKILL');
  // If the process has already ended, its exit event won't come again and waiting for it would
  // hang. Otherwise the wait makes sure that it has let go of the database before the next run
  // opens it.
  if (dying.exitCode === null && dying.signalCode === null) await once(dying, 'exit');
  expect(seen).toMatch(/^streaming/);

  // The same database path as the killed process had, so the chat can be found again under its id.
  using run = await startWithCloud(cloud, database);
  const [first, ...others] = linesOf(await run.conversations.getConversation(id));
  expect(first).toBe(`success: ${message}`);
  // What is left of the answer may differ from run to run, so only the unfinished states are ruled
  // out.
  expect(others.join()).not.toMatch(/pending|streaming/);
  await run.conversations.postUserMessage({ conversationId: id, message: 'Go on' });
  const conversation = await run.conversations.getConversation(id);
  // Exactly one line, so the new question is neither lost nor stored twice.
  expect(linesOf(conversation).filter((line) => line.endsWith('Go on'))).toHaveLength(1);
  expect(linesOf(conversation).at(-1)).toMatch(/^success: \S/);
  // The title is polled because it may reach the list later than the answer reaches the chat.
  await vi.waitFor(async () => {
    const list = await run.conversations.getConversationList();
    const chat = list.find(({ clientConversationId }) => clientConversationId === id);
    expect(chat).toMatchObject({ title: message });
  }, 20_000);
});

test('a question gets through to a cloud that first fails; a broken answer stays readable', async () => {
  // Shortens the wait before another attempt to 10 ms. The settings object is shared, so the value
  // also holds for the tests after this one.
  Object.assign(buildSettings, { answerRetryDelayMs: 10 });
  await using folder = await temporaryFolder();
  using run = await startWithCloud(cloud, join(folder.path, 'database'));
  const { id } = await run.conversations.createNewConversation();
  const path = '/web-grpc/2/context_engine.Conversations/GetConversationResponse';
  // Refuses one response with 503 and lets the next through. The expected lines hold no trace of
  // it: the question stands once, with a complete answer.
  await cloud.control.setFault(path, { kind: 'refuse', status: 503, tag: 'unavailable', times: 1 });
  await run.conversations.postUserMessage({ conversationId: id, message: 'Hello' });
  const answered = ['success: Hello', expect.stringMatching(/^success: \S/)];
  expect(linesOf(await run.conversations.getConversation(id))).toEqual(answered);

  // Cuts the stream once after six chunks. The text received so far stays as a message of its own
  // with status success, and the notice follows as a separate error line.
  await cloud.control.setFault(path, { kind: 'break', afterChunks: 6, times: 1 });
  const message = 'What is the plan for the tidewatch buoy?';
  await run.conversations.postUserMessage({ conversationId: id, message });
  expect(linesOf(await run.conversations.getConversation(id))).toEqual([
    ...answered,
    `success: ${message}`,
    expect.stringMatching(/^success: \S/),
    'error: Connection interrupted, please try again',
  ]);
});

test('questions and films in an answer stay when the chat goes on', async () => {
  await using folder = await temporaryFolder();
  using run = await startWithCloud(cloud, join(folder.path, 'database'));
  const { id } = await run.conversations.createNewConversation();
  const ask = (message: string) =>
    run.conversations.postUserMessage({
      conversationId: id,
      message,
      flairCapabilities: ['flair.component.refinement_cards.v1'],
    });
  // Index 1 is the first answer, right after the first question. Later turns are added behind it,
  // so both calls look at the same message.
  const cards = async () => {
    const { messages } = await run.conversations.getConversation(id);
    return messages[1]?.messageType.case === 'assistantMessage'
      ? messages[1].messageType.value.flair
      : undefined;
  };
  await ask('Help me plan the launch');
  const before = await cards();
  expect(before).toMatchObject([
    { payload_or_empty: { component: { '.tag': 'refinement_cards' } } },
  ]);
  await ask('Thanks');
  expect(await cards()).toEqual(before);
});

test('agents of the platform answer in their own stream; developers can keep what was said', async () => {
  await using folder = await temporaryFolder();
  using run = await startWithCloud(cloud, join(folder.path, 'database'), {
    kwy_growth_2026_06_24_catch_me_up_agent_runtime: 'ON',
  });
  const { conversations } = run;
  // Logging is switched on before the question, as the rows checked below are about this very
  // turn.
  await conversations.setConversationLoggingEnabled(true);
  const { id } = await conversations.createNewConversation();
  const question = { conversationId: id, message: 'What is new?', agentIds: ['catch_me_up'] };
  await conversations.postUserMessage(question);
  // The agent asked for as catch_me_up reaches the service with id 1, hence "Agent 1". The list
  // has the answer alone, with no line for the question.
  expect(linesOf(await conversations.getConversation(id))).toEqual([
    'success: Agent 1: What is new?',
  ]);
  await vi.waitFor(async () => {
    expect(await conversations.getConversationLoggingRows()).toMatchObject([
      {
        params: { userMessage: 'What is new?', supportedAgents: 'allow-all' },
        request: { userMessage: { text: 'What is new?' } },
        response: { messages: [{ id: 'answer' }] },
      },
    ]);
  }, 20_000);
  await conversations.clearConversationLoggingRows();
  expect(await conversations.getConversationLoggingRows()).toEqual([]);
});
