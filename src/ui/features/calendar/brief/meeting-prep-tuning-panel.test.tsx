/*
 * Walks one wish through a failed save, a reopened panel, a good save, a reset and a change made
 * elsewhere, against a faked main process. `stored` collects what was written as metadata and
 * `kept` what was put aside as unsent, so the two can be told apart. The steps build on each
 * other, and `isOffline` is switched halfway to let the same write succeed.
 */
import { NEVER } from 'rxjs';
import { expect, test } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { MeetingPrepTuningPanel } from './meeting-prep-tuning-panel.tsx';

let isOffline = true;
const stored: string[] = [];
const kept: string[] = [];
const main = startTestProcess();
main.provide('vesk-auth', { listenForSignIn: () => NEVER });
main.provide('unsent-texts', {
  readText: async () => ({ written: '', sent: '' }),
  keepText: async (_field, { written }) => void kept.push(written),
});
main.provide('user-metadata', {
  // The newest entry is the answer for whichever key is asked, and an empty string before the
  // first write.
  getUserMetadata: async ([key = '']) => ({ [key]: stored.at(-1) ?? '' }),
  async setUserMetadata(metadata) {
    if (isOffline) throw new Error('offline');
    stored.push(...Object.values(metadata));
  },
});

test('a wish counts as saved only once it is stored, and stays in the field until then', async () => {
  let screen = await renderInTheme(<MeetingPrepTuningPanel />);
  const field = screen.getByRole('textbox');
  const save = screen.getByRole('button', { name: 'Save' });
  await expect.element(save).toBeDisabled();
  await field.fill('Be brief');
  await save.click();
  await expect.element(screen.getByText(/Internet connection/)).toBeVisible();
  await expect.element(field).toHaveValue('Be brief');
  await expect.element(screen.getByText(/^Saved!/)).not.toBeInTheDocument();

  // Whoever closes the panel finds the text again.
  await screen.unmount();
  expect(kept.at(-1)).toBe('Be brief');
  screen = await renderInTheme(<MeetingPrepTuningPanel />);
  await expect.element(field).toHaveValue('Be brief');

  isOffline = false;
  await save.click();
  await expect.element(screen.getByText(/^Saved!/)).toBeVisible();
  await expect.element(save).toBeDisabled();
  await screen.getByRole('button', { name: 'Reset' }).click();
  await expect.element(field).toHaveValue('');
  // The refused attempt left no entry, because it threw before the push. Reset stores an empty
  // text as a second entry.
  expect(stored).toEqual(['Be brief', '']);

  // Put in behind the panel's back, so it can appear only through a new read.
  stored.push('From the other machine');
  await screen.unmount();
  screen = await renderInTheme(<MeetingPrepTuningPanel />);
  await expect.element(field).toHaveValue('From the other machine');
});
