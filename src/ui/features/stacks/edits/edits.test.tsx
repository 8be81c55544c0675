/*
 * Exercises the hooks that edit a stack inside a rendered page, against a fake stacks service.
 * Most tests open a page, install the fake on it, render a hook within the page and call it. They
 * then check what the cache or the snackbars show, which updates were sent and which events were
 * reported. The last test feeds a stream of events instead of answering updates. The page has to
 * be opened first, because the fake is provided through what opening returns.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderHook } from 'vitest-browser-react';
import type { Stack, StackDataUpdate } from '#api/records/stack.ts';
import { withStackData } from '#stack-model/stack-data-updates.ts';
import { stackDetails } from '../detail/stack-details.ts';
import { useCurrentStack } from '../page/current-stack.ts';
import { openStackPage, StackPage, sampleStack, shareId } from '../testing/stack-page.tsx';
import { useStackCreationMutationState } from './use-stack-creation.ts';
import { useToggleStackArchive } from './use-toggle-stack-archive.ts';
import { useUpdateStackDescription, useUpdateStackName } from './use-update-stack-text.ts';
import { useUploadStackBanner } from './use-upload-stack-image.ts';

const patiently = { timeout: 20_000 };
/**
 * Reads the cache and not the screen, so it shows the provisional name as well as the one that the
 * cloud confirmed.
 */
const nameShown = () => stackDetails.getStackPreviewCacheData(shareId)?.stack?.stack_data?.name;

/** A cloud that takes every change, or refuses it. */
function answerUpdates(run: ReturnType<typeof openStackPage>) {
  // Updates are noted before a failure is thrown, so refused calls are counted too. Tests set
  // state.failure later to turn the same fake from taking to refusing.
  const calls: StackDataUpdate[][] = [];
  const state = { failure: undefined as Error | undefined, stack: sampleStack };
  run.main.provide('stacks', {
    async updateStackData(_target, updates) {
      calls.push(updates);
      if (state.failure) throw state.failure;
      state.stack = withStackData(state.stack, updates);
      return { stack: state.stack };
    },
    // Answers with the changes taken so far, so that a reload agrees with them and doesn't bring
    // the sample's first data back.
    previewStack: async () => ({ stack: state.stack, items: [] }),
  });
  return { calls, state };
}

const renderInPage = <Result,>(hook: () => Result) => renderHook(hook, { wrapper: StackPage });

test('a name is cleaned, shows at once, and comes back when it is refused', async () => {
  using run = openStackPage();
  const { calls, state } = answerUpdates(run);
  // Both hooks share one render. The tests read result.current anew for each call, because the
  // callbacks are replaced when the stack changes.
  const { result } = await renderInPage(() => ({
    rename: useUpdateStackName({ stack: useCurrentStack(), canEdit: true }),
    describe: useUpdateStackDescription({ stack: useCurrentStack(), canEdit: true }),
  }));
  // Left unawaited at first, so that the cache can be watched while the edit is under way.
  const renamed = result.current.rename('  One\n\n\nname ');
  await vi.waitFor(() => expect(nameShown()).toBe('One\nname'), patiently);
  expect(await renamed).toMatchObject({ stack_data: { name: 'One\nname' } });
  expect(await result.current.rename('   ')).toMatchObject({
    stack_data: { name: 'Untitled Stack' },
  });
  // Exactly 4000 characters still pass. The calls below go one over each limit, 181 and 4001.
  expect(await result.current.describe('x'.repeat(4000))).toBeTruthy();

  // Emptied in place, because the fake keeps pushing to this same array. The check below then
  // speaks only of the two texts that are too long.
  calls.length = 0;
  expect(await result.current.rename('x'.repeat(181))).toBe(false);
  expect(await result.current.describe('x'.repeat(4001))).toBe(false);
  await expect.element(page.getByText('Too many characters')).toBeVisible();
  expect(calls).toEqual([]);

  // This error has no status, so it counts as a failure worth retrying and the text isn't put
  // aside for copying.
  state.failure = new Error('No');
  expect(await result.current.rename('Refused')).toBe(false);
  // The name goes back to the last one taken, which the blank name above had set.
  expect(nameShown()).toBe('Untitled Stack');
  await expect.element(page.getByText('Failed to update Stack')).toBeVisible();
  // The event belongs to the description of 4000 characters; an edit that is refused throws before
  // it reports.
  await vi.waitFor(
    () => expect(run.events.map(({ object }) => object)).toContain('stack_description'),
    patiently,
  );
});

test('the first name of a new stack makes it', async () => {
  using run = openStackPage();
  const { calls } = answerUpdates(run);
  const { result } = await renderInPage(() =>
    useUpdateStackName({
      stack: undefined,
      canEdit: true,
      mutationRequestId: 'request',
      sessionId: 'session',
    }),
  );
  await result.current('Fresh');
  expect(calls).toHaveLength(1);
  await vi.waitFor(() => expect(run.events).toHaveLength(1), patiently);
  // With no stack given, the event of making one replaces that of a new name. Its stackId comes
  // from the answer's namespace_id.
  expect(run.events[0]).toMatchObject({
    action: 'create',
    object: 'stack',
    properties: { stackId: 'ns-1', createStackSessionId: 'session' },
  });
});

test('a stack is archived, and brought back once', async () => {
  using run = openStackPage();
  const { calls } = answerUpdates(run);
  const { result } = await renderInPage(() => useToggleStackArchive(useCurrentStack()));
  await result.current.toggleStackArchiveStatus();
  await expect.element(page.getByText('Archived “Plans”')).toBeVisible();
  await page.getByRole('button', { name: 'Undo' }).click();
  await expect.element(page.getByText('Restored “Plans”')).toBeVisible();
  // The second snackbar follows an undo and offers none itself, so the two can't go on in a
  // circle.
  expect(page.getByRole('button', { name: 'Undo' }).elements()).toHaveLength(0);
  expect(calls.map(([update]) => update?.field.is_archived)).toEqual([true, false]);
});

test('a cover is sent when it has a size and a form that the cloud takes', async () => {
  using run = openStackPage();
  const { calls, state } = answerUpdates(run);
  const setIsUploading = vi.fn();
  const { result } = await renderInPage(() =>
    useUploadStackBanner({ stack: useCurrentStack(), isUploading: false, setIsUploading }),
  );
  const image = (size: number, type = 'image/png') =>
    new File([new Uint8Array(size)], 'cover', { type });
  // One byte more than 8 MiB, the smallest size that is refused.
  await result.current(image(8 * 1024 * 1024 + 1));
  await expect.element(page.getByText(/^File is too large/)).toBeVisible();
  await result.current(image(3, 'image/webp'));
  await expect.element(page.getByText(/^File format/)).toBeVisible();
  expect(calls).toEqual([]);
  await result.current(image(3));
  // Three zero bytes become the four characters "AAAA" in base64. The size sent is 4, the length
  // of that text, not the 3 bytes of the file.
  expect(calls[0]?.[0]?.field).toEqual({
    '.tag': 'banner_update',
    content_base64: 'AAAA',
    content_type: 'image/png',
    content_size: 4,
  });
  // The status alone doesn't choose the message: the nested tag has to lead to the one about size.
  const refusal = { status: 429, error: { error: { '.tag': 'too_large' } } };
  state.failure = Object.assign(new Error('429'), refusal);
  await result.current(image(3));
  await expect.element(page.getByText(/^File is too large/)).toBeVisible();
  // Two pairs for four files: the two that were turned down before sending never touched the flag.
  expect(setIsUploading.mock.calls).toEqual([[true], [false], [true], [false]]);
});

test('a page follows the stack that it makes, and no other', async () => {
  using run = openStackPage();
  const { Subject } = await import('rxjs');
  const events = new Subject<never>();
  run.main.provide('stacks', { stackMutationEvents: () => events });
  const { result } = await renderInPage(() => useStackCreationMutationState('mine'));
  // A Subject doesn't replay, so an event sent before the hook has subscribed would be lost.
  await vi.waitFor(() => expect(events.observed).toBe(true), patiently);
  const stack: Stack = { stack_data: { name: 'Draft' } };
  const edit = { eventType: 'optimisticEdit', stack, stackItemsForStack: [] };
  // The foreign event comes between the two others with an empty stack, which would replace the
  // draft if request ids weren't compared.
  for (const event of [
    { ...edit, requestId: 'mine' },
    { ...edit, requestId: 'other', stack: {} },
    { requestId: 'mine', eventType: 'stackCreated', namespaceId: 'ns' },
  ]) {
    events.next(event as never);
  }
  await vi.waitFor(
    () => expect(result.current).toMatchObject({ tempStack: stack, createdNamespaceId: 'ns' }),
    patiently,
  );
});
