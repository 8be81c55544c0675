/*
 * Checks the folder picker against a mocked host: no choice, a choice, and a dialog that fails.
 */
import { expect, test, vi } from 'vitest';
import { getp } from '#mesh/services.ts';
import { startService } from '#runtime/service-starter.ts';
import { startFolderPickerService } from './start-folder-picker-service.ts';

test('gives the chosen folder; without a choice, and when it fails, none', async () => {
  const openFolders = vi.fn(async (_options: object): Promise<string[]> => []);
  // The window with id 1 comes second, so the test fails if the service takes the first window
  // instead of looking for the id.
  const windows = [{ id: 2 }, { id: 1 }];
  const host = {
    app: { path: () => '/home/ada' },
    dialogs: { openFolders },
    windows: { all: () => windows as never },
  };
  await startService('pelloc-folder-picker', () => startFolderPickerService(host), 'nonFatal');
  const picker = getp('pelloc-folder-picker');
  expect(await picker.openFolderPicker()).toBeNull();
  // Even if the dialog returns several folders, the first is the answer.
  openFolders.mockResolvedValueOnce(['/a', '/b']);
  expect(await picker.openFolderPicker()).toBe('/a');
  expect(openFolders).toHaveBeenCalledWith({ defaultPath: '/home/ada', window: { id: 1 } });
  openFolders.mockRejectedValueOnce(new Error('no display'));
  expect(await picker.openFolderPicker()).toBeNull();
});
