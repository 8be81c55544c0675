/*
 * Runs tool calls through useToolCallsRunner against a fake `hvk-api` and checks which routes were
 * called, what was handed to `submit` and which status a call ends with. The fake notes each
 * request in `calls` and throws `failing` when the argument contains "bad", so a test picks the
 * call that fails by its path. Both variables are shared by the whole module and reset before each
 * test. The hook is driven directly through renderRunner; the last test also renders ToolCallsCard
 * and clicks as a user would.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderHook } from 'vitest-browser-react';
import type { ToolCall } from '#chat-model/conversation.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { ToolCallsCard } from './tool-calls-card.tsx';
import { useToolCallsRunner } from './use-tool-calls-runner.ts';

const calls: [route: string, argument: unknown][] = [];
let failing: unknown;
const main = startTestProcess();
main.provide('vesk-auth', { getCurrentAccount: async () => undefined });
main.provide('hvk-api', {
  callApiV2: (async (route: string, argument: unknown) => {
    // Noted before the throw, so a refused request shows up too. The first test counts on it: it
    // expects two entries although the second request failed.
    calls.push([route, argument]);
    // The match is on the JSON text, so '/folder/bad.txt' and '/bad' both fail while '/a' passes.
    if (failing && JSON.stringify(argument).includes('bad')) throw failing;
    return {};
  }) as never,
});
beforeEach(() => {
  // Emptied in place, because the fake API holds on to this very array.
  calls.length = 0;
  failing = undefined;
});

/**
 * The id is made of name and values, so two equal calls would share one id and fall together in
 * the runner's map. Calls in one list must differ.
 */
const toCall = (name: string, values: object): ToolCall => ({
  id: `${name}-${JSON.stringify(values)}`,
  function: { name, arguments: JSON.stringify(values) },
});

async function renderRunner(pending: readonly ToolCall[]) {
  const submit = vi.fn(async () => {});
  const { result } = await renderHook(() => useToolCallsRunner('files', pending, submit, []));
  return { result, submit };
}

it('runs one after the other, and stops where something fails', async () => {
  failing = new Error('refused');
  const files = [{ from_path: '/a', to_path: '/b' }];
  const { result, submit } = await renderRunner([
    toCall('move_files', { files }),
    toCall('rename_file', { path: '/folder/bad.txt', new_name: 'good.txt' }),
    toCall('delete_files', { paths: ['/c'] }),
  ]);
  await result.current.runToolCalls();
  // The deletion is missing because the run stopped at the rename. A rename goes out as a move
  // within the same folder: '/folder/bad.txt' with 'good.txt' becomes '/folder/good.txt'.
  expect(calls).toEqual([
    ['filesMove', files[0]],
    ['filesMove', { from_path: '/folder/bad.txt', to_path: '/folder/good.txt' }],
  ]);
  // Three calls, but two replies: the one that never started gets none.
  const replies = [
    expect.objectContaining({ text: 'Moved: /a → /b' }),
    expect.objectContaining({ content: 'Error running tool call: rename_file' }),
  ];
  expect(submit).toHaveBeenCalledExactlyOnceWith(replies, 'files');
  // Polled, since a status is seen only after React has rendered again.
  await expect
    .poll(() => [...result.current.toolCalls.values()].map(({ status }) => status))
    .toEqual(['success', 'error', undefined]);
});

// Each row has to fail before a request goes out: a new name that climbs out of the folder, the
// root, an empty list and a tool that doesn't exist.
it.each([
  ['rename_file', { path: '/a', new_name: '../b' }],
  ['delete_files', { paths: ['/'] }],
  ['delete_files', { paths: [] }],
  ['format_disk', {}],
])('does nothing when asked to %s with %j', async (name, values) => {
  const { result, submit } = await renderRunner([toCall(name, values)]);
  await result.current.runToolCalls();
  expect(calls).toEqual([]);
  expect(submit.mock.calls).toMatchObject([
    [[{ text: `Error running tool call: ${name}` }], 'files'],
  ]);
});

it('a folder that is there already is as good; a file in its place isn’t', async () => {
  // The two errors differ only in the innermost tag, which says what stands at the path already.
  const conflict = (kind: string) => ({
    status: 409,
    error: { error: { '.tag': 'path', path: { '.tag': 'conflict', conflict: { '.tag': kind } } } },
  });
  const { result, submit } = await renderRunner([toCall('create_folder', { path: '/bad' })]);
  // The same call is run twice by one runner; an earlier outcome doesn't keep it from running
  // again.
  for (const kind of ['folder', 'file']) {
    failing = Object.assign(new Error('conflict'), conflict(kind));
    await result.current.runToolCalls();
  }
  expect(submit.mock.calls).toMatchObject([
    [[{ text: 'Folder exists already at path: /bad' }], 'files'],
    [[{ text: 'Error running tool call: create_folder' }], 'files'],
  ]);
});

it('who writes instead leaves all calls undone', async () => {
  const { result } = await renderRunner([
    toCall('create_folder', { path: '/a' }),
    toCall('create_folder', { path: '/b' }),
  ]);
  const text = 'Cancelled by the user: create_folder';
  // Cancelling hands the replies back instead of submitting them, so they can go along with the
  // user's message.
  expect(result.current.cancelToolCalls()).toMatchObject({
    agentId: 'files',
    toolMessages: [{ text }, { text }],
  });
  expect(calls).toEqual([]);
});

function Card({ pending, submit }: { pending: ToolCall[]; submit: () => Promise<void> }) {
  return <ToolCallsCard runner={useToolCallsRunner('files', pending, submit, [])} />;
}

it('a question stands until the user writes; what is suggested is done when they agree', async () => {
  const submit = vi.fn(async () => {});
  const question = toCall('ask_clarification', { question: 'Which folder?' });
  const screen = await renderInTheme(<Card pending={[question]} submit={submit} />);
  await expect.element(page.getByText('Which folder?')).toBeVisible();
  // Checked at once rather than polled, which is sound only because the question is known to be
  // visible by now.
  expect(page.getByRole('button').elements()).toEqual([]);
  expect(submit).not.toHaveBeenCalled();
  // A second runner, independent of the one in the card, to see what cancelling a question
  // replies.
  const { result } = await renderRunner([question]);
  expect(result.current.cancelToolCalls()?.toolMessages).toMatchObject([
    { text: 'The user answers in the next message.' },
  ]);

  const operations = [
    { name: 'create_folder', path: '/Plans' },
    { name: 'move_files', files: [{ from_path: '/a', to_path: '/Plans/a' }] },
    { name: 'delete_files', paths: ['/Old plans'] },
  ];
  const suggestion = toCall('suggest_file_operations', { operations });
  // The card stays mounted and gets another call, as in a chat that goes on.
  await screen.rerender(<Card pending={[suggestion]} submit={submit} />);
  await expect.element(page.getByText('/Plans/a')).toBeVisible();
  // Nobody takes a deletion for a new folder.
  await expect.element(page.getByText('Delete/Old plans')).toBeVisible();
  // Showing a suggestion must not carry it out.
  expect(calls).toEqual([]);
  await page.getByRole('button', { name: 'Accept' }).click();
  // Three operations in one call make one reply, with a line for each.
  const text = 'Folder created at path: /Plans\nMoved: /a → /Plans/a\nDeleted: /Old plans';
  await expect.poll(() => submit.mock.calls).toMatchObject([[[{ text }], 'files']]);
  // The order matters: the folder has to be there before '/a' is moved into it.
  expect(calls.map(([route]) => route)).toEqual(['filesCreateFolder', 'filesMove', 'filesDelete']);
});
