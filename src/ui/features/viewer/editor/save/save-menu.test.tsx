/*
 * Follows a replacement whose editor is closed before the cloud has answered. The first answer is
 * a promise the test holds back, so that the unmounting surely comes before it; then one question
 * fails on the network and the next reports the end. The save has to outlive the component, tell
 * of the replaced file and leave alone whatever is open by then.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { createPreviewKey } from '../../state/preview-key.ts';
import { renderInViewer } from '../../testing/render-in-viewer.tsx';
import { beginHistory, changeEdit, createInitialEditState } from '../edit-history.ts';
import { SaveMenu } from './save-menu.tsx';

test('who has left the editor finds the new film, although the cloud was away, and no other edit is closed', async () => {
  using other = startTestProcess();
  const job = Promise.withResolvers<object>();
  // Each call takes the next answer, so their order is the course of the job: started, out of
  // reach, complete. The TypeError stands for a lost connection, after which saveEdit has to ask
  // again instead of giving up.
  const answers = [
    () => job.promise,
    () => Promise.reject(new TypeError('Failed to fetch')),
    () => ({ '.tag': 'complete', metadata: { path_display: '/Talk.mp4' } }),
  ];
  other.provide('vesk-auth', { getCurrentAccount: async () => undefined });
  other.provide('hvk-api', { callApiV2: (() => answers.shift()?.()) as never });
  const [onReplaced, onSaved] = [vi.fn(), vi.fn()];
  // Save is enabled only by an undo state or a shortened trim. That's why the history gets a
  // change, though one that returns the same state.
  const screen = await renderInViewer(
    <SaveMenu
      source={{ address: '', isAudio: false, label: 'Talk.mp4' }}
      file={{ name: 'Talk.mp4', fileId: 'id:1', size: 1, url: '', nsId: '', fqPath: '' }}
      history={changeEdit(beginHistory(createInitialEditState(60)), (state) => state)}
      duration={60}
      film={{ width: 1, height: 1 }}
      heights={[]}
      thumbnailsAddress={undefined}
      isReadOnly={false}
      willChangeCodec={false}
      isSaving={false}
      onReplaced={onReplaced}
      onSaved={onSaved}
      onCancel={() => {}}
      onLeave={() => {}}
      readEdit={() => createInitialEditState(60)}
      changeHistory={() => {}}
      setIsSaving={() => {}}
      previewKey={createPreviewKey({ file_id: 'id:1' })}
    />,
  );
  await page.getByRole('button', { name: 'Save' }).click();
  await page.getByText('Replace original').click();
  // Searched within the dialog, because the menu entry has the same words.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Replace original' }).click();
  await screen.unmount();
  job.resolve({ '.tag': 'async_job_id', async_job_id: 'job' });
  await vi.waitFor(() => expect(onReplaced).toHaveBeenCalledOnce());
  // onSaved belongs to an open editor, and this one is gone.
  expect(onSaved).not.toHaveBeenCalled();
});
