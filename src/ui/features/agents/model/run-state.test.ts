/*
 * Takes run states through asking, growing, settling and failing as plain values, mostly feeding
 * each step with the result of an earlier one, with no stream or page involved.
 */
import { create } from '@bufbuild/protobuf';
import { expect, test } from 'vitest';
import { ConversationMessageProtoSchema } from '#schemas/conversation.ts';
import { askRun, failRun, growRun, type RunState, runInputOf, settleRun } from './run-state.ts';

const nothing: RunState = { messages: [], isRunning: false, progressUpdates: [] };
const say = (id: string, kind: 'userMessage' | 'assistantMessage', text: string) =>
  create(ConversationMessageProtoSchema, { id, messageType: { case: kind, value: { text } } });
const snapshot = (...messages: ReturnType<typeof say>[]) => ({
  runId: 'run',
  conversationId: 'chat',
  messages,
  progressUpdates: [],
  requestId: 'request',
  spanId: 'span',
});
const linesOf = ({ messages }: RunState) =>
  messages.map(({ status, messageType }) => `${status}: ${messageType.value?.text}`);

test('a run grows behind what was said before, and a failure waits for nothing', () => {
  const question = say('1', 'userMessage', 'How deep?');
  const asked = askRun(nothing, 'How deep?', []);
  // The state from before the question goes in beside the shown one, as a snapshot holds the
  // current turn alone and is put behind it: 0 earlier messages and 2 new ones here.
  const answered = growRun(asked, nothing, snapshot(question, say('2', 'assistantMessage', '3 m')));
  expect(answered).toMatchObject({ runId: 'run', messages: [{}, { spanId: 'span' }] });
  // A late copy holds the question alone.
  expect(linesOf(growRun(answered, nothing, snapshot(question)))).toEqual(linesOf(answered));

  // The answer was still streaming as the last message of its snapshot. Settling makes it a
  // success before the next turn builds on it.
  const before = settleRun(answered);
  const next = askRun(before, 'And the pier?', []);
  // 2 earlier messages and 1 from the snapshot make 3, no fewer than are shown, so they replace
  // the list with the pending question.
  const grown = growRun(next, before, snapshot(say('3', 'userMessage', 'And the pier?')));
  // Failing settles the streaming question first and adds its notice afterwards, so the notice
  // alone is an error. Its words are translated, hence the loose pattern.
  expect(linesOf(failRun(grown))).toEqual([
    'success: How deep?',
    'success: 3 m',
    'success: And the pier?',
    expect.stringMatching(/^error: ./),
  ]);
});

test('an agent hears what came of its tools, unless the user says something else', () => {
  const reply = { toolCallId: '1', name: 'create_folder', arguments: '{}', text: '' };
  const toolResponses = [{ ...reply, content: 'Folder created' }];
  expect(runInputOf({ toolResponses })).toBe('Folder created');
  expect(runInputOf({ message: 'Rather not', toolResponses })).toBe('Rather not');
});
