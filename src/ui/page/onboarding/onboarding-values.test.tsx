/*
 * Checks that dismissals and other onboarding values reach the hooks, survive a failed write and
 * expire on time. An in-memory service keeps `stored`, and its `set` announces the whole record
 * through `changes`, which is how a second hook learns what the first one did. `gate` delays the
 * answer of `getAll` and `isWritable` makes `set` fail. The service is provided once for all
 * tests, so `beforeEach` has to put this shared state back. The last test needs no service, only a
 * faked clock.
 */
import { Subject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { OnboardingValues } from '#services/onboarding/contract.ts';
import { DurationDismissPolicy, EscalatingDismissPolicy } from './dismiss-policies.ts';
import { setOnboardingValue, useOnboardingValues } from './onboarding-values.ts';
import { useDismissableModule } from './use-dismissable-module.ts';

const patience = { timeout: 20_000 };
const hourMs = 3_600_000;
const changes = new Subject<OnboardingValues>();
let stored: Record<string, unknown> = {};
/** Holds back reads and writes until a test lets them go. */
let gate: Promise<unknown> = Promise.resolve();
let isWritable = true;
startTestProcess().provide('onboarding', {
  getAll: async () => {
    // The copy is taken before the wait, so a read that is let go late still answers with what was
    // stored when it was asked.
    const values = { ...stored };
    await gate;
    return values as unknown as OnboardingValues;
  },
  onboardingValuesObservable: () => changes,
  set: async (key, value) => {
    // Thrown before `stored` and `changes` are touched: a failed write leaves no trace in the
    // service.
    if (!isWritable) throw new Error('The disk is full');
    stored = { ...stored, [key]: value };
    changes.next(stored as unknown as OnboardingValues);
  },
});

beforeEach(() => {
  stored = {};
  gate = Promise.resolve();
  isWritable = true;
  vi.useRealTimers();
});

test('what is dismissed hides at once, here and elsewhere, and is never seen before it is known', async () => {
  const open = Promise.withResolvers<void>();
  gate = open.promise;
  const first = await renderHook(() => useDismissableModule('dismissedStacksBanner'));
  const other = await renderHook(() => useDismissableModule('dismissedStacksBanner'));
  const known = await renderHook(() => useOnboardingValues().hasLoadedOnboardingValues);
  // `getAll` still hangs on the gate, so the hook shows its initial `true`.
  expect(first.result.current.dismissed).toBe(true);
  open.resolve();
  await vi.waitFor(() => expect(first.result.current.dismissed).toBe(false), patience);
  await vi.waitFor(() => expect(other.result.current.dismissed).toBe(false), patience);
  expect(known.result.current).toBe(true);

  await first.act(() => first.result.current.setDismissed(true));
  expect(stored).toEqual({ dismissedStacksBanner: true });
  await vi.waitFor(() => expect(other.result.current.dismissed).toBe(true), patience);
  // Brought back in another window: the user of this one has decided.
  stored = {};
  // Both hooks get this record, but the first one set its `decided` ref when it dismissed, so only
  // the other follows.
  changes.next(stored as unknown as OnboardingValues);
  await vi.waitFor(() => expect(other.result.current.dismissed).toBe(false), patience);
  expect(first.result.current.dismissed).toBe(true);
});

test('what can’t be stored stays as the user has it, and the caller hears of it', async () => {
  const { result } = await renderHook(() => useOnboardingValues().onboardingValues);
  await vi.waitFor(() => expect(result.current).toEqual({}), patience);
  isWritable = false;
  await expect(setOnboardingValue('smartChipsTourStep', 2)).rejects.toThrow('The disk is full');
  // The value is in no store. It comes from `ownChanges`, which is fed before the service is
  // asked.
  await vi.waitFor(() => expect(result.current).toEqual({ smartChipsTourStep: 2 }), patience);
});

test('a dismissal holds for its time, and longer each time where that is wanted', () => {
  // Only `Date` is faked. The clock then moves just by the calls below.
  vi.useFakeTimers({ toFake: ['Date'] });
  const day = new DurationDismissPolicy('24h');
  const once = day.dismiss(true, false);
  vi.advanceTimersByTime(23 * hourMs);
  expect(day.isDismissed(once)).toBe(true);
  // 23 + 2 = 25 hours have passed, one more than the 24 of the policy.
  vi.advanceTimersByTime(2 * hourMs);
  expect(
    [once, false, undefined, day.dismiss(false, once)].map((it) => day.isDismissed(it)),
  ).toEqual([false, false, false, false]);
  const growing = new EscalatingDismissPolicy((count) => count * 24 * hourMs);
  // The second dismissal builds on the first, so its count is 2 and it holds for 2 × 24 = 48
  // hours: still at 47, no longer at 49.
  const twice = growing.dismiss(true, growing.dismiss(true, undefined));
  vi.advanceTimersByTime(47 * hourMs);
  expect(growing.isDismissed(twice)).toBe(true);
  vi.advanceTimersByTime(2 * hourMs);
  expect(growing.isDismissed(twice)).toBe(false);
  expect(() => new DurationDismissPolicy('soon')).toThrow('"soon" is no duration');
});
