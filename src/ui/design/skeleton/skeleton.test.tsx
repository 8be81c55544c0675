/*
 * Checks the skeletons in a real browser, because sizes, computed delays and running animations
 * come from its layout and style engine. The writing loader is watched from outside, through the
 * inline widths of its lines.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { MotionContext } from '../motion/motion-context.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { SearchResultsSkeletonLoader } from './search-results-skeleton-loader.tsx';
import { Skeleton } from './skeleton.tsx';
import { WritingSkeletonLoader } from './writing-skeleton-loader.tsx';

it('keeps boxes within what the light on them covers', async () => {
  await renderInTheme(
    <div style={{ width: 900 }}>
      <Skeleton.Box data-testid="box" height={500} width={1000} withBorderRadius={false} />
      <Skeleton.Avatar data-testid="avatar" size="large" />
    </div>,
  );
  // The box asks for 1000 by 500 and has 900 pixels of room, so it is the limits that cut it to
  // 330 by 200.
  const box = page.getByTestId('box').element();
  expect(box.getBoundingClientRect()).toMatchObject({ width: 330, height: 200 });
  expect(box.className).not.toContain('tvm-Skeleton--withBorderRadius-');
  const avatar = page.getByTestId('avatar').element();
  expect(avatar.getBoundingClientRect()).toMatchObject({ width: 40, height: 40 });
});

/**
 * The inline style holds the width of a line, which is enough to tell the lines of this test
 * apart.
 */
const widths = () =>
  page
    .getByTestId('line-skeleton-container')
    .elements()
    .map((line) => line.getAttribute('style'));

it('goes on writing: the first line leaves, another one comes', async () => {
  await renderInTheme(<WritingSkeletonLoader rows={3} />);
  const before = widths();
  expect(before).toHaveLength(3);
  // The sine of index 0 is 0, which leaves exactly the middle width.
  expect(before[0]).toContain('77.5%');
  // The first line goes after one extension of 900 ms and one shift of 400 ms, so the test has to
  // wait for it.
  await vi.waitFor(() => expect(widths()).not.toContain(before[0]), 20_000);
  expect(widths()).toHaveLength(3);
});

it('writes nothing for users who prefer no motion', async () => {
  const { container } = await renderInTheme(
    <MotionContext value={{ hasReducedMotion: true }}>
      <WritingSkeletonLoader />
    </MotionContext>,
  );
  // The moving elements are descendants of the container, hence `subtree`.
  expect(container.getAnimations({ subtree: true })).toEqual([]);
});

it('lights up the results one after another', async () => {
  await renderInTheme(<SearchResultsSkeletonLoader numResults={4} />);
  const delays = page
    .getByTestId('skeleton-result')
    .elements()
    .map((row) => row.firstElementChild && getComputedStyle(row.firstElementChild).animationDelay);
  expect(delays).toEqual(['0s', '0.2s', '0.4s', '0.6s']);
});
