/*
 * Checks how a failing omnibox behaves: when missing parts reload the page, and that a failure
 * stays inside its boundary. The reload tests hand in a mock function, so the real page of the
 * test never reloads, and they share one storage key that is cleared before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { captureCrashReports } from '#runtime/storage/testing/capture-crash-reports.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { OmniboxErrorBoundary } from './omnibox-error-boundary.tsx';
import { reloadOnChunkLoadFailure } from './reload-on-chunk-load-failure.ts';

const key = 'lastForcedReload';
const failure = new Error('Failed to fetch dynamically imported module: x.js');
const minutesAgo = (minutes: number) => String(Date.now() - minutes * 60_000);

beforeEach(() => localStorage.removeItem(key));

// The last reload goes into storage as text. 30 minutes is less than the hour, so the page stays;
// 61 is more, so it reloads. "yesterday" isn't a number and counts as a full hour.
test.each([
  ['never before', undefined, 1],
  ['half an hour ago', minutesAgo(30), 0],
  ['an hour ago', minutesAgo(61), 1],
  ['nobody knows when', 'yesterday', 1],
])('missing parts reload the page once an hour: %s', (_, last, reloads) => {
  const reports = captureCrashReports();
  if (last) localStorage.setItem(key, last);
  const reload = vi.fn();
  reloadOnChunkLoadFailure(failure, 'Omnibox', reload);
  expect(reload).toHaveBeenCalledTimes(reloads);
  // Either the page reloads or the failure is reported, never both: 1 reload leaves 0 reports, and
  // 0 reloads leave 1.
  expect(reports).toHaveLength(1 - reloads);
});

test('without storage the page would reload for ever, so it stays', () => {
  const getItem = vi.spyOn(Storage.prototype, 'getItem').mockImplementation(() => {
    throw new Error('denied');
  });
  const reload = vi.fn();
  reloadOnChunkLoadFailure(failure, 'Omnibox', reload);
  // Put back before the check, so that a failed expectation can't leave storage broken for later
  // tests.
  getItem.mockRestore();
  expect(reload).not.toHaveBeenCalled();
});

function Broken(): never {
  throw new Error('broken');
}

test('an omnibox that fails leaves the rest of the page alone', async () => {
  captureCrashReports();
  const screen = await renderInTheme(
    <>
      <OmniboxErrorBoundary>
        <Broken />
      </OmniboxErrorBoundary>
      <p>The rest</p>
    </>,
  );
  await expect.element(screen.getByRole('button', { name: 'Try again' })).toBeVisible();
  await expect.element(screen.getByText('The rest')).toBeVisible();
});
