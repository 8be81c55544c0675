/*
 * Tests which actions a row shows, how a press is reported, and that dismissing a hint lasts. The
 * onboarding service is a map in memory, which the component writes through the service and the
 * tests read directly. The last test renders twice against the same map, so only the stored value
 * can carry the dismissal over.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { Copy } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { type ActionHint, type ResultAction, ResultActions } from './result-actions.tsx';

const seen = new Map<string, unknown>();
const main = startTestProcess();
main.provide('product-logging', { reportQepEvent: async (event) => event });
main.provide('onboarding', {
  get: (async (key: string) => seen.get(key)) as never,
  set: (async (key: string, value: unknown) => void seen.set(key, value)) as never,
});
// Without this a hint dismissed in one test would stay dismissed in the next.
beforeEach(() => seen.clear());

const action = (title: string, more: Partial<ResultAction> = {}): ResultAction => ({
  key: title,
  title,
  icon: <UIIcon src={Copy} />,
  onClick: vi.fn(),
  ...more,
});

it('a quiet row shows only what always shows, and never what is hidden', async () => {
  const displayedActions = [
    action('Pin', { persistent: true }),
    action('Copy'),
    action('Old', { hidden: true }),
    action('Gone', { hidden: true, persistent: true }),
  ];
  const screen = await renderInTheme(<ResultActions displayedActions={displayedActions} />);
  const names = () =>
    screen
      .getByRole('button')
      .elements()
      .map((button) => button.getAttribute('aria-label'));
  expect(names()).toEqual(['Pin']);
  await screen.rerender(<ResultActions displayedActions={displayedActions} showResultActions />);
  // Pin comes first in the input but last in the row, since persistent actions are put behind the
  // others. Gone stays away although it is persistent, as hidden is applied first.
  expect(names()).toEqual(['Copy', 'Pin']);
});

it('tells whether it was clicked or pressed with the keyboard', async () => {
  const copy = action('Copy');
  const screen = await renderInTheme(<ResultActions displayedActions={[copy]} showResultActions />);
  await screen.getByRole('button').click();
  // The click has left the focus on the button, so Enter presses it. The browser then sends a
  // click event whose detail is 0, which is how the two are told apart.
  await userEvent.keyboard('{Enter}');
  expect(vi.mocked(copy.onClick).mock.calls).toEqual([['click'], ['enter']]);
});

it('a hint that was dismissed never comes back', async () => {
  const hint: ActionHint = { key: 'dismissedSummarizeTooltip', title: 'New', message: 'Sums up' };
  const displayedActions = [action('Summarize', { persistent: true, tooltip: async () => hint })];
  const first = await renderInTheme(
    <div style={{ padding: 200 }}>
      <ResultActions displayedActions={displayedActions} />
    </div>,
  );
  await expect.element(first.getByText('Sums up')).toBeVisible();
  await first.getByRole('button', { name: 'Dismiss icon' }).click();
  // The write runs on after the bubble has closed, so the test waits for it before it renders
  // again.
  await expect.poll(() => seen.get(hint.key)).toBe(true);
  await first.unmount();

  const tooltip = vi.fn(async () => hint);
  const again = await renderInTheme(
    <ResultActions displayedActions={[action('Summarize', { persistent: true, tooltip })]} />,
  );
  await again.getByRole('button', { name: 'Summarize' }).hover();
  // The plain tooltip is there in its place.
  await expect.element(again.getByRole('tooltip')).toHaveTextContent('Summarize');
  // Shows that the hint was asked for again, so its absence below comes from the stored dismissal
  // and not from a hint that was never loaded.
  expect(tooltip).toHaveBeenCalled();
  expect(again.getByText('Sums up').query()).toBeNull();
});
