/*
 * Plays many starts of the application in one process. Each start() builds a new state on the same
 * folder, so counts pass from one to the next only through the file, and a faked clock moves the
 * time between crashes.
 */
import { writeFileSync } from 'node:fs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { startCrashReporting } from '#runtime/errors/crash-reporting.ts';
import { type TemporaryFolder, temporaryFolder } from '#test/desktop.ts';
import { GpuCrashState } from './gpu-crash-state.ts';

const minute = 60_000;
let folder: TemporaryFolder;
const disableHardwareAcceleration = vi.fn();

beforeEach(async () => {
  startCrashReporting();
  folder = await temporaryFolder();
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] });
  disableHardwareAcceleration.mockClear();
});
afterEach(async () => {
  vi.useRealTimers();
  await folder.remove();
});

/** A start of the application. */
function start(platform: 'linux' | 'darwin' = 'linux'): GpuCrashState {
  const state = new GpuCrashState({
    userDataPath: folder.path,
    platform,
    disableHardwareAcceleration,
  });
  state.applyWorkarounds();
  return state;
}

test('after three crashes in a row it draws without the graphics card, for good', () => {
  // Each crash belongs to its own start. The third sets the flag, which takes effect at the next
  // start, so nothing is disabled yet.
  for (let crash = 1; crash <= 3; crash++) start().recordCrash(139);
  expect(disableHardwareAcceleration).not.toHaveBeenCalled();
  start('darwin');
  expect(disableHardwareAcceleration).not.toHaveBeenCalled();

  start().markSuccessfulStartup();
  vi.advanceTimersByTime(10 * minute);
  expect(start().state.consecutiveCrashes).toBe(0);
  // Two Linux starts came after the third crash. The second finds a count of 0 and still disables,
  // as the flag outlasts the count.
  expect(disableHardwareAcceleration).toHaveBeenCalledTimes(2);
});

test('a crash soon after each start does not start the application for ever', () => {
  const answers = Array.from({ length: 11 }, () => {
    const state = start();
    state.markSuccessfulStartup();
    vi.advanceTimersByTime(minute);
    return state.recordCrash(139);
  });
  // A minute is too short to clear the count, so it climbs to 11, one above the limit.
  expect(answers).toEqual([...Array(10).fill(true), false]);
});

test('crashes that are long ago no longer count', () => {
  start().recordCrash(139);
  vi.advanceTimersByTime(30 * minute);
  expect(start().state.consecutiveCrashes).toBe(1);
  // 61 minutes since the crash; the start in between didn't renew its time.
  vi.advanceTimersByTime(31 * minute);
  expect(start().state.consecutiveCrashes).toBe(0);
});

test('a damaged file counts as none', () => {
  const { stateFilePath } = start();
  writeFileSync(stateFilePath, '{"consecutiveCrashes": 2');
  expect(start().state).toEqual({
    consecutiveCrashes: 0,
    lastCrashTimestamp: 0,
    hardwareAccelerationDisabled: false,
  });
});
