/*
 * Drives the timing hook without a tooltip: fake timers stand in for waiting, and a helper renders
 * the hook, plays a list of calls and pauses, and returns the final open state. The cases compare
 * that state just before and just after each delay runs out.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { type TooltipTimingOptions, useTooltipTiming } from './use-tooltip-timing.ts';

// Promises stay real, so the awaited rendering can still settle.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] }));
afterEach(() => void vi.useRealTimers());

type Step = 'openByHover' | 'openByFocus' | 'closeByHover' | 'close' | 'keep' | number;

/** Takes the steps in turn; a number lets so many milliseconds pass. Tells whether it is open. */
async function isOpenAfter(steps: readonly Step[], options: Partial<TooltipTimingOptions> = {}) {
  const { result, act } = await renderHook(() =>
    useTooltipTiming({
      openDelay: 0,
      openHoverDelay: 300,
      closeHoverDelay: 200,
      isDisabled: false,
      ...options,
    }),
  );
  // Each step has an `act` of its own, so `result.current` holds the functions of the latest
  // rendering when the next step calls one.
  for (const step of steps) {
    await act(() => {
      if (typeof step === 'number') vi.advanceTimersByTime(step);
      else result.current[step]();
    });
  }
  return result.current.isOpen;
}

// `keep` at 199 ms cancels the closing planned for 200, so another 999 ms change nothing. `close`
// plans a timeout of 0, which needs the final step of 0 to fire.
it.each<[string, readonly Step[], boolean]>([
  ['not before the pointer has rested', ['openByHover', 299], false],
  ['then', ['openByHover', 300], true],
  ['not when it left in between', ['openByHover', 299, 'closeByHover', 1000], false],
  ['at once for the keyboard', ['openByFocus'], true],
  ['still, shortly after the pointer left', ['openByFocus', 'closeByHover', 199], true],
  ['no longer after that', ['openByFocus', 'closeByHover', 200], false],
  [
    'still, with the pointer on the bubble',
    ['openByFocus', 'closeByHover', 199, 'keep', 999],
    true,
  ],
  ['until the next timer when the focus goes', ['openByFocus', 'close', 0], false],
])('is open: %s', async (_, steps, expected) => {
  expect(await isOpenAfter(steps)).toBe(expected);
});

it('waits for every opening when it has a delay of its own, and never opens while disabled', async () => {
  expect(await isOpenAfter(['openByFocus', 49], { openDelay: 50 })).toBe(false);
  expect(await isOpenAfter(['openByFocus', 50], { openDelay: 50 })).toBe(true);
  // Without a delay the opening is immediate, but the hook reports open only while it isn't
  // disabled.
  expect(await isOpenAfter(['openByFocus', 50], { isDisabled: true })).toBe(false);
});
