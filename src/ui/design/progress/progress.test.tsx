/*
 * Checks in a real browser what the bar and the interstitial announce, when they report completion
 * and how they leave. Some tests send the animation or transition event by hand to fix its moment
 * and target; others wait for the browser's own.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Interstitial } from './interstitial.tsx';
import { ProgressBar } from './progress-bar.tsx';

/**
 * Looks the element up anew at each call and throws when there is none, which is why the check for
 * its removal uses `query()` instead.
 */
const bar = () => page.getByRole('progressbar').element();

/**
 * The event has to bubble, because React listens at the root of its tree. It carries no animation
 * name, which is enough for a bar with a value.
 */
function endRound() {
  bar().dispatchEvent(new AnimationEvent('animationiteration', { bubbles: true }));
}

it('fills at most completely and reports it at the end of a round', async () => {
  const onComplete = vi.fn();
  const { rerender } = await renderInTheme(<ProgressBar value={-5} onComplete={onComplete} />);
  expect(bar()).toHaveAttribute('aria-valuenow', '0');
  endRound();
  expect(onComplete).not.toHaveBeenCalled();
  // Goes beyond 100 to cover both the clamped number and the report.
  await rerender(<ProgressBar value={150} onComplete={onComplete} />);
  expect(bar()).toHaveAttribute('aria-valuenow', '100');
  endRound();
  expect(onComplete).toHaveBeenCalledOnce();
});

it('tells no value while it knows none, and leaves in its own time', async () => {
  const onExited = vi.fn();
  const { rerender } = await renderInTheme(
    <ProgressBar isIndeterminate aria-valuetext="Loading" />,
  );
  expect(bar()).not.toHaveAttribute('aria-valuenow');
  expect(bar()).toHaveAttribute('aria-valuetext', 'Loading');
  // The bar must first show its exit stage and still be there; it is removed only when the fade
  // time is over.
  await rerender(<ProgressBar isIndeterminate in={false} onExited={onExited} />);
  expect(bar()).toHaveAttribute('data-stage', 'exit');
  await vi.waitFor(() => expect(page.getByRole('progressbar').query()).toBeNull(), 20_000);
  expect(onExited).toHaveBeenCalledOnce();
});

it('completes an interstitial with its own transition, not with one inside', async () => {
  const onComplete = vi.fn();
  // The real transition must not end in between.
  const endless = { transitionDuration: '1000s' };
  await renderInTheme(<Interstitial value={100} onComplete={onComplete} style={endless} />);
  await vi.waitFor(() => expect(bar()).toHaveClass('tvm-Interstitial--complete'), 20_000);
  const end = () => new TransitionEvent('transitionend', { bubbles: true });
  // Comes from a child and bubbles up to the outer element, where its target gives it away.
  bar().firstElementChild?.dispatchEvent(end());
  expect(onComplete).not.toHaveBeenCalled();
  bar().dispatchEvent(end());
  expect(onComplete).toHaveBeenCalledOnce();
  // The completed look is taken away again after the report, though the value is still 100.
  await expect.element(page.getByRole('progressbar')).not.toHaveClass('tvm-Interstitial--complete');
});

// Starts at 100 and sends no event itself: without the forced layout in the effect, the browser
// might have no earlier look to start from, and `onComplete` would not come.
it('makes a transition to the completed look even when it appears with it', async () => {
  const onComplete = vi.fn();
  await renderInTheme(<Interstitial value={100} onComplete={onComplete} />);
  await vi.waitFor(() => expect(onComplete).toHaveBeenCalledOnce(), 20_000);
});
