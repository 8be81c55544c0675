/*
 * Checks in a real browser what depends on computed styles and layout: the bullets and gaps of a
 * list, and whether a label is cut. Labels report through a callback, and the tests poll its last
 * call, so a report that comes some time after rendering still counts.
 */
import { expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { InlineList } from './inline-list.tsx';

/**
 * A pseudo-element is not in the DOM, so a search for text would miss the bullet; the computed
 * content of each child is read instead.
 */
const bulletsOf = (list: Element) =>
  [...list.children].filter((item) => getComputedStyle(item, '::before').content.includes('•'));

it('separates items by bullets or by half the space, which lists inside take over', async () => {
  await renderInTheme(
    <>
      <InlineList data-testid="bullets">
        <InlineList.Item>a</InlineList.Item>
        <InlineList.Item>b</InlineList.Item>
        <InlineList.Item>c</InlineList.Item>
      </InlineList>
      <InlineList withDividers="blank" size="medium">
        <InlineList data-testid="inner">
          <InlineList.Item>a</InlineList.Item>
          <InlineList.Item>b</InlineList.Item>
        </InlineList>
      </InlineList>
    </>,
  );
  const bullets = page.getByTestId('bullets').element();
  // Three items have two places between them, so one item goes without a bullet.
  expect(bulletsOf(bullets)).toHaveLength(2);
  expect(getComputedStyle(bullets).columnGap).toBe('12px');
  // The inner list sets neither size nor divider, so what it shows here comes from the list around
  // it.
  const inner = page.getByTestId('inner').element();
  expect(bulletsOf(inner)).toHaveLength(0);
  expect(getComputedStyle(inner).columnGap).toBe('8px');
});

it('shows a label whole in a tooltip only while it is cut', async () => {
  const onOverflow = vi.fn();
  const text = 'A label that needs more than a hundred pixels';
  // Only the width changes between the two renders: the text fits into 600 pixels and is cut at
  // 100.
  const list = (width: number) => (
    <div style={{ width, padding: '80px 0' }}>
      <InlineList>
        <InlineList.Item>
          <InlineList.Label as="button" onOverflow={onOverflow}>
            {text}
          </InlineList.Label>
        </InlineList.Item>
      </InlineList>
    </div>
  );
  const { rerender } = await renderInTheme(list(600));
  const label = page.getByRole('button', { name: text });
  // Gives undefined until the first report. That is neither true nor false, so polling goes on
  // waiting.
  const reported = () => onOverflow.mock.lastCall?.[0].isOverflowing;
  await expect.poll(reported).toBe(false);
  await label.hover();
  // The one match is the label itself. A tooltip would add a second, as it does at the end of the
  // test.
  expect(page.getByText(text).elements()).toHaveLength(1);
  // Takes the pointer away, so that the hover after the narrowing enters the label anew.
  await page.getByText(text).unhover();
  await rerender(list(100));
  await expect.poll(reported).toBe(true);
  await label.hover();
  await expect.poll(() => page.getByText(text).elements().length).toBe(2);
});

it('notices another text in a label that stays as wide', async () => {
  const onOverflow = vi.fn();
  // The block stays 100 pixels wide with either text, so a label that watched only its own width
  // would go on reporting the old answer.
  const label = (text: string) => (
    <InlineList.Label style={{ display: 'block', width: 100 }} onOverflow={onOverflow}>
      {text}
    </InlineList.Label>
  );
  const reported = () => onOverflow.mock.lastCall?.[0].isOverflowing;
  const { rerender } = await renderInTheme(label('Short'));
  await expect.poll(reported).toBe(false);
  await rerender(label('A label that needs more than a hundred pixels'));
  await expect.poll(reported).toBe(true);
});
