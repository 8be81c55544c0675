/*
 * Checks in a browser how typed names become paths for a copy. The account and the folder listing
 * are stubbed, so the dialog opens in "/Work" with no folders in it. As onSave is a mock and
 * doesn't close the dialog, one rendering serves for all names.
 */
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInViewer } from '../../testing/render-in-viewer.tsx';
import { SaveCopyModal } from './save-copy-modal.tsx';

test('a copy is a recording, whatever it is called', async () => {
  using other = startTestProcess();
  other.provide('vesk-auth', { getCurrentAccount: async () => undefined });
  other.provide('hvk-api', { callApiV2: async () => ({ entries: [] }) as never });
  const onSave = vi.fn();
  const others = { fileName: 'Talk.MP4', folder: '/Work', log: () => {}, onCancel: () => {} };
  await renderInViewer(<SaveCopyModal {...others} onSave={onSave} />);
  for (const name of ['Version 1.2 ', 'Short.mp4', 'Tour 3/1']) {
    await page.getByRole('textbox', { name: 'Name' }).fill(name);
    await page.getByRole('button', { name: 'Save' }).click();
  }
  // ".2" isn't the ending of the original, so ".MP4" is added; ".mp4" counts as present despite
  // its case; the slash becomes a hyphen.
  expect(onSave.mock.calls).toEqual([
    ['/Work/Version 1.2.MP4'],
    ['/Work/Short.mp4'],
    ['/Work/Tour 3-1.MP4'],
  ]);
});
