/*
 * Checks in a browser page that followers of a media query share one match list, that widths fall
 * on the right side of each breakpoint, and that room reserved by panels is taken off the window
 * before the breakpoint is chosen. Small components print what the hooks return, so a test can
 * resize the viewport or swap panels and then wait for the text to change. The waiting is needed
 * because resize and change events arrive after the call that causes them.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import {
  breakpointOfWidth,
  useBreakpoint,
  useLeftPanelWidth,
  useReservePanelWidth,
} from './content-breakpoint.tsx';
import { subscribeMediaQuery } from './media-queries.ts';
import { useIsCompactWindow, useIsNarrowWindow } from './window-size.ts';

const { innerWidth, innerHeight } = window;
afterEach(() => page.viewport(innerWidth, innerHeight));

function Panel({ side }: { side: 'left' | 'right' }) {
  useReservePanelWidth({ width: 400, side });
  return null;
}

function Content() {
  return `${useBreakpoint()} ${useLeftPanelWidth()}`;
}

function Window() {
  return `${useIsNarrowWindow() ? 'narrow ' : ''}${useIsCompactWindow() ? 'compact' : ''}`;
}

it('shares one match list among the followers of a query', async () => {
  const matchMedia = vi.spyOn(window, 'matchMedia');
  const query = '(max-width: 611px)';
  const first = vi.fn();
  const second = vi.fn();
  const endFirst = subscribeMediaQuery({ query, listener: first, defaultValue: true });
  // The same function again: listeners are kept in a set, so it is neither added nor called a
  // second time.
  subscribeMediaQuery({ query, listener: first, defaultValue: true });
  const endSecond = subscribeMediaQuery({ query, listener: second, defaultValue: true });
  expect(matchMedia).toHaveBeenCalledOnce();
  expect(first.mock.calls).toEqual([[false]]);

  // The second follower still holds the list, so only the first goes quiet. At 600 pixels the
  // query for at most 611 turns true.
  endFirst();
  await page.viewport(600, 700);
  await vi.waitFor(() => expect(second).toHaveBeenLastCalledWith(true), 20_000);
  expect(first).toHaveBeenCalledOnce();

  endSecond();
  const third = vi.fn();
  const endThird = subscribeMediaQuery({ query, listener: third, defaultValue: false });
  // The second follower was the last, so the third began a new list. Ending the second again must
  // leave that list alone, or the change at 700 pixels would never reach the third.
  endSecond();
  await page.viewport(700, 700);
  await vi.waitFor(() => expect(third).toHaveBeenLastCalledWith(false), 20_000);
  expect(second).toHaveBeenCalledTimes(2);
  endThird();
  matchMedia.mockRestore();
});

it.each([
  [599, 'Xsmall'],
  [600, 'Small'],
  [1023, 'Small'],
  [1024, 'Medium'],
  [1599, 'Medium'],
  [1600, 'Large'],
  [1919, 'Large'],
  [1920, 'Xlarge'],
])('names the breakpoint of %i pixels', (width, name) => {
  expect(breakpointOfWidth(width)).toBe(`tvmBreakpoint${name}`);
});

it('leaves the panels beside the content out', async () => {
  const breakpointClasses = () =>
    [...document.body.classList].filter((name) => name.startsWith('tvmBreakpoint'));

  await page.viewport(1300, 700);
  const { container, rerender } = await render([<Content key="content" />]);
  await vi.waitFor(() => expect(container.textContent).toBe('tvmBreakpointMedium 0'), 20_000);
  // 1300 - 400 = 900 is Small on either side, but only a left panel counts in the second number.
  // The key stays the same, so the panel moves its room from one side to the other.
  for (const [side, left] of [
    ['right', 0],
    ['left', 400],
  ] as const) {
    await rerender([<Content key="content" />, <Panel key="panel" side={side} />]);
    await vi.waitFor(
      () => expect(container.textContent).toBe(`tvmBreakpointSmall ${left}`),
      10_000,
    );
    expect(breakpointClasses()).toEqual(['tvmBreakpointSmall']);
  }
  // Two panels on one side add up: 1300 - 800 = 500 is Xsmall.
  const [first, second] = ['first', 'second'].map((key) => <Panel key={key} side="right" />);
  const content = <Content key="content" />;
  await rerender([content, first, second]);
  await vi.waitFor(() => expect(container.textContent).toBe('tvmBreakpointXsmall 0'), 20_000);
  // The one that stays keeps its room.
  await rerender([content, first]);
  await vi.waitFor(() => expect(container.textContent).toBe('tvmBreakpointSmall 0'), 20_000);
  await rerender([content]);
  await vi.waitFor(() => expect(container.textContent).toBe('tvmBreakpointMedium 0'), 20_000);
  expect(breakpointClasses()).toEqual(['tvmBreakpointMedium']);
});

it.each([
  [950, 600, 'compact'],
  [950, 700, ''],
  [790, 900, 'narrow compact'],
])('judges a window of %i by %i pixels', async (width, height, expected) => {
  await page.viewport(width, height);
  const { container } = await render(<Window />);
  await vi.waitFor(() => expect(container.textContent).toBe(expected), 20_000);
});
