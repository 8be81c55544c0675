import { useEffect, useRef, useState } from 'react';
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
    calls.push([route, argument]);
    if (failing && JSON.stringify(argument).includes('bad')) throw failing;
    return {};
  }) as never,
});
beforeEach(() => {
  calls.length = 0;
  failing = undefined;
});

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
  expect(calls).toEqual([
    ['filesMove', files[0]],
    ['filesMove', { from_path: '/folder/bad.txt', to_path: '/folder/good.txt' }],
  ]);
  const replies = [
    expect.objectContaining({ text: 'Moved: /a → /b' }),
    expect.objectContaining({ content: 'Error running tool call: rename_file' }),
  ];
  expect(submit).toHaveBeenCalledExactlyOnceWith(replies, 'files');
  await expect
    .poll(() => [...result.current.toolCalls.values()].map(({ status }) => status))
    .toEqual(['success', 'error', undefined]);
});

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
  const conflict = (kind: string) => ({
    status: 409,
    error: { error: { '.tag': 'path', path: { '.tag': 'conflict', conflict: { '.tag': kind } } } },
  });
  const { result, submit } = await renderRunner([toCall('create_folder', { path: '/bad' })]);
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
  expect(result.current.cancelToolCalls()).toMatchObject({
    agentId: 'files',
    toolMessages: [{ text }, { text }],
  });
  expect(calls).toEqual([]);
});

/** Each answer asks the next question. */
function EndlessQuestions({ submit }: { submit: () => void }) {
  const [pending, setPending] = useState<ToolCall[]>([]);
  const count = useRef(0);
  useEffect(() => {
    if (pending.length > 0) return;
    count.current += 1;
    setPending([toCall('ask_clarification', { question: count.current })]);
  }, [pending]);
  const answer = async () => {
    submit();
    setPending([]);
  };
  return <ToolCallsCard runner={useToolCallsRunner('files', pending, answer, [])} />;
}

it('an assistant that asks on and on has to wait for the user', async () => {
  const submit = vi.fn();
  await renderInTheme(<EndlessQuestions submit={submit} />);
  const accept = page.getByRole('button', { name: 'Accept' });
  await expect.element(accept).toBeVisible();
  expect(submit).toHaveBeenCalledTimes(5);
  await accept.click();
  await expect.poll(() => submit.mock.calls.length).toBe(11);
  await expect.element(accept).toBeVisible();
});
