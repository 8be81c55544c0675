/*
 * Passes failing and succeeding saves to `tellUnsaved` in turn and looks for the notice on the
 * page.
 */
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { OnlyInCloudError } from '#api/only-in-cloud-error.ts';
import { hideSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { tellUnsaved } from './tell-unsaved.ts';

test('a full disk is told once, until there is room again', async () => {
  const notice = page.getByText(/saved online/);
  await tellUnsaved(Promise.reject(new OnlyInCloudError()));
  await expect.element(notice).toBeVisible();
  // Otherwise the first notice would still be found below.
  hideSnackbar();
  await tellUnsaved(Promise.reject(new OnlyInCloudError()));
  expect(notice.query()).toBeNull();
  // A success makes the next failure count as new.
  await tellUnsaved(Promise.resolve());
  await tellUnsaved(Promise.reject(new Error('ENOSPC')));
  await expect.element(page.getByText(/aren’t saved yet/)).toBeVisible();
});
