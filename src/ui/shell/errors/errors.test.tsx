/*
 * Checks how a window answers to error reports and to a spinner that stays too long. The first two
 * tests replace `globalThis.onBroadcastError`, send reports through the listener it is given, and
 * read the outcome from the page. The last one drives the watchdog hook with faked time and a stub
 * crash reporter. The account and the `exit` mock are shared by the whole file, so the account
 * chosen in the second test stays for what runs later.
 */
import { BehaviorSubject } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { serialize } from '#mesh/errors.ts';
import { setCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import type { ErrorReport, ErrorSeverity } from '#runtime/errors/error-report.ts';
import { getRecentErrors } from '#runtime/errors/recent-errors.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { provideAccounts } from '#ui/page/sign-in/testing/provide-accounts.ts';
import { useSpinnerWatchdog } from './use-spinner-watchdog.ts';

const account = new BehaviorSubject<Account>({
  account_id: 'a',
  email: 'maya@brightwater.example',
});
/**
 * The rest parameter gives the mock a type that takes arguments, so that its calls can be compared
 * with some.
 */
const exit = vi.fn(async (..._call: unknown[]) => {});
const main = startTestProcess();
provideAccounts(main, account as never);
main.provide('setting-actions', { exit });

// Stands here and not at the end of the test that fakes the time, so that real timers come back
// even when that test fails.
afterEach(() => vi.useRealTimers());

async function openWindow() {
  // Loaded at the call, so the component's module first runs after the services above are
  // provided. A static import would run before them.
  const { BroadcastErrorListener } = await import('./broadcast-error-listener.tsx');
  let broadcast: (report: ErrorReport) => void = () => {};
  // Keeps the listener that the component hands over. Until it has subscribed, `broadcast` does
  // nothing, so reports must wait for the rendering.
  globalThis.onBroadcastError = (listener) => {
    broadcast = listener;
    return () => {};
  };
  const screen = await renderInTheme(<BroadcastErrorListener />);
  const report = (severity: ErrorSeverity, text: string, message?: string) =>
    broadcast({
      severity,
      error: serialize(new Error(text)),
      ...(message && { message }),
      context: { app: 'pelloc', process: 'main' },
      timestamp: Date.now(),
    });
  return { screen, report };
}

test('each window says what has gone wrong, by how bad it is', async () => {
  const { screen, report } = await openWindow();
  // Three reports in a row: one for the log, one that the next replaces, and one whose `message`
  // is shown in place of its error's text.
  report('logOnly', 'For developers');
  report('nonFatal', 'The first');
  report('nonFatal', 'EACCES', 'The second');
  // All in one moment, as the notice goes away by itself.
  await vi.waitFor(() => {
    const notice = screen.getByRole('alert').element();
    // The text of the notice and the label of its button run together: "The second" and "Dismiss".
    expect(notice.textContent).toBe('The secondDismiss');
    expect(notice.getBoundingClientRect().bottom).toBeLessThanOrEqual(innerHeight);
    notice.querySelector('button')?.click();
  }, 20_000);
  expect(document.body.textContent).not.toMatch(/For developers|The first|EACCES/);
  // What was not shown, or was replaced, still counts among the recent errors.
  expect(getRecentErrors()).toHaveLength(3);
  await expect.element(screen.getByText('The second')).not.toBeInTheDocument();

  report('fatal', 'The database is damaged');
  const dialog = screen.getByRole('dialog', { name: 'Something went wrong' });
  await expect.element(dialog.getByText('An unexpected error occurred.')).toBeVisible();
  await expect.element(dialog.getByText('The database is damaged')).toBeVisible();
  await screen.getByRole('button', { name: 'Restart' }).click();
  // The empty string is the reason that `exitApp` passes on when a restart names none.
  await vi.waitFor(() => expect(exit).toHaveBeenCalledWith('restart', ''), 20_000);
  // The mocked `exit` ends nothing, so the dialog still stands and its other answer can be tried
  // as well.
  await screen.getByRole('button', { name: 'Ignore' }).click();
  await expect.element(dialog).not.toBeInTheDocument();
});

test('the maker’s own people can look at the details and come back', async () => {
  // The button for the details depends on the account, so this one is set before the window is
  // drawn.
  account.next({ account_id: 'b', email: 'zoe@havlund.example' });
  const { screen, report } = await openWindow();
  report('fatal', 'No space left');
  await screen.getByRole('button', { name: 'View details' }).click();
  const details = screen.getByRole('dialog', { name: 'Error details' });
  await expect.element(details).toBeVisible();
  expect(details.element().textContent).toContain('Error: No space left\n\nError:');
  await details.getByRole('button', { name: 'Back' }).click();
  await screen.getByRole('button', { name: 'Ignore' }).click();
});

test('a spinner that stays is told of at each step, and hands over once', async () => {
  const told = vi.fn();
  const client = { captureMessage: told, captureException: vi.fn(), setUser: vi.fn() };
  setCrashReporterClient({
    withScope: (run) => run({ setTag: vi.fn(), setExtra: vi.fn() } as never),
    setTag: vi.fn(),
    getClient: () => client,
  });
  // `setTimeout` stays real, so that rendering can go on. `Date` is faked along with the interval
  // because the hook measures elapsed time by the clock.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  const onError = vi.fn();
  const { rerender } = await renderHook(() =>
    useSpinnerWatchdog('chat', () => onError(), 2000, 4000),
  );
  // At 2000 ms the first warning is due and the threshold moves to 4000; at 3000 ms nothing more
  // has happened.
  vi.advanceTimersByTime(3000);
  expect(onError).not.toHaveBeenCalled();
  // Another function for the same end.
  await rerender();
  // The tick at 4000 ms warns again, reports the failure and stops the interval, so the 19 seconds
  // after it add nothing.
  vi.advanceTimersByTime(20_000);
  expect(onError).toHaveBeenCalledOnce();
  const text = (ms: number) => `Spinner chat visible for over threshold ${ms}ms`;
  expect(told.mock.calls.map(([message, level]) => [message, level])).toEqual([
    [text(2000), 'warning'],
    [text(4000), 'warning'],
    ['Spinner chat caused error page', 'error'],
  ]);
});
