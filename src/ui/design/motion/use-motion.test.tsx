/*
 * Mounts a small panel in a browser and checks when `useMotion` reports a motion's start and end,
 * and how long the panel's element stays. The panel writes its callbacks to `report` and the
 * running flag of every render to `renders`, two module-level arrays emptied before each test.
 * Tests change the state by rerendering, end the animations by hand, then wait for the reports.
 */
import { useRef } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { motionTokens } from '../tokens/motion-tokens.ts';
import { MotionContext } from './motion-context.ts';
import { setMotionOn } from './motion-switch.ts';
import { type MotionStates, useMotion } from './use-motion.ts';

type State = 'open' | 'close';

const ease = motionTokens.Easing.Enter;
/** Nothing ends by itself: the tests say when. */
const duration = 1_000_000;
/**
 * Kept outside the component because the hook compares definitions by identity: a new object in
 * each render would start the motion again.
 */
const states: MotionStates<State> = {
  open: { keyFrames: { opacity: [0, 1] }, options: { duration, ease } },
  close: { keyFrames: { opacity: 0 }, options: { duration, ease } },
};

function finishMotion(container: HTMLElement) {
  // Finishing fires `onfinish`, which resolves the promise behind `playKeyframes` and so leads to
  // the end report.
  for (const animation of container.getAnimations({ subtree: true })) animation.finish();
}

const report: string[] = [];
const renders: boolean[] = [];

beforeEach(() => {
  report.length = 0;
  renders.length = 0;
});
// The switch is module state, so a test that turns it off would otherwise affect the next.
afterEach(() => setMotionOn(true));

function Panel({ state, interrupts = false }: { state: State; interrupts?: boolean }) {
  const elementRef = useRef<HTMLDivElement>(null);
  const { isMotionRunning } = useMotion({
    elementRef,
    states,
    currentState: state,
    onTransitionStart: ({ currentState }) => report.push(`start ${currentState}`),
    onTransitionComplete: ({ currentState }) => report.push(`end ${currentState}`),
    invokeCompleteOnInterrupt: interrupts,
  });
  renders.push(isMotionRunning);
  return state === 'open' || isMotionRunning ? <div ref={elementRef}>panel</div> : null;
}

it('keeps the element until it has left', async () => {
  const { container, rerender } = await render(<Panel state="close" />);
  // With no element to animate, the hook returns before it reports a start.
  expect(container.textContent).toBe('');
  await rerender(<Panel state="open" />);
  finishMotion(container);
  await vi.waitFor(() => expect(report.at(-1)).toBe('end open'), 20_000);
  renders.length = 0;
  await rerender(<Panel state="close" />);
  // The first render with the new state must already say true, before any effect has run;
  // otherwise the panel would unmount without its leaving motion.
  expect(renders[0]).toBe(true);
  expect(container.textContent).toBe('panel');
  finishMotion(container);
  await vi.waitFor(() => expect(container.textContent).toBe(''), 20_000);
  expect(report).toEqual(['start open', 'end open', 'start close', 'end close']);
});

it.each([
  [false, ['start open', 'start close', 'start open', 'end open']],
  [true, ['start open', 'end open', 'start close', 'end close', 'start open', 'end open']],
])('reports replaced motions: %s', async (interrupts, expected) => {
  const { container, rerender } = await render(<Panel state="open" interrupts={interrupts} />);
  await rerender(<Panel state="close" interrupts={interrupts} />);
  // Replacing a motion cancels its animation, which still resolves its promise, but `complete`
  // ignores a motion that is no longer the current one.
  await rerender(<Panel state="open" interrupts={interrupts} />);
  finishMotion(container);
  await vi.waitFor(() => expect(report).toEqual(expected), 20_000);
});

it.each([
  ['users who prefer no motion', true, true],
  ['an environment where nothing can move', false, false],
])('reports both ends without animating for %s', async (_, hasReducedMotion, isOn) => {
  const animate = vi.spyOn(Element.prototype, 'animate');
  setMotionOn(isOn);
  await render(
    <MotionContext value={{ hasReducedMotion }}>
      <Panel state="open" />
    </MotionContext>,
  );
  // Reduced motion reports its end only after a promise settles, hence the wait.
  await vi.waitFor(() => expect(report).toEqual(['start open', 'end open']), 20_000);
  expect(animate).not.toHaveBeenCalled();
  animate.mockRestore();
});
