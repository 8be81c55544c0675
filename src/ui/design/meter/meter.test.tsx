/*
 * Checks the meter in a real browser by what ends up on the page: measured widths, ARIA attributes
 * and computed colours.
 */
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { MotionContext } from '../motion/motion-context.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Meter } from './meter.tsx';

const widthOf = (element: Element | null | undefined) => element?.getBoundingClientRect().width;

// The track is 200 pixels wide, so one per cent is 2 pixels: 140 is capped at 100 and measures
// 200, while 40 measures 80.
it.each([
  [140, 100],
  [-5, 0],
  [40, 40],
])('fills its track: %d gives %d per cent', async (value, shown) => {
  await renderInTheme(
    <div style={{ width: 200 }}>
      <Meter aria-label="Storage" value={value} animationDelayOrder={2} withSubtext="below" />
    </div>,
  );
  const meter = page.getByRole('meter', { name: 'Storage' });
  await expect.element(meter).toHaveAttribute('aria-valuenow', String(shown));
  const track = meter.element().firstElementChild;
  // Polled because the bar first waits for its turn and then grows through a transition.
  await expect.poll(() => widthOf(track?.firstElementChild)).toBe(shown * 2);
  expect(track?.nextElementSibling?.textContent).toBe('below');
});

it('is full at once for those who want less motion', async () => {
  await renderInTheme(
    <MotionContext value={{ hasReducedMotion: true }}>
      <Meter.Track>
        <Meter.Bar value={50} label="Films" />
        <Meter.Bar value={10} label="Films" aria-labelledby="elsewhere" />
      </Meter.Track>
    </MotionContext>,
  );
  // Finds just one bar: the second has `aria-labelledby`, so its label isn't used as its name.
  const films = page.getByRole('img', { name: 'Films' });
  // Read once, without polling, as no growth may come first.
  expect(films.element().getAttribute('style')).toContain('50%');
});

it('gives legend entries without a colour one of four by position', async () => {
  // Five entries for four colours: the fifth has position 4, and 4 % 4 = 0 gives the first colour
  // again.
  const data = ['a', 'b', 'c', 'd', 'e'].map((label) => ({ label }));
  const { container } = await renderInTheme(<Meter.Legend data={data} />);
  // The swatch is the empty element with an inline style.
  const colors = [...(container.querySelector('[aria-hidden]')?.children ?? [])].map(
    (item) => getComputedStyle(item.querySelector('[style]:empty') ?? item).backgroundColor,
  );
  expect(colors).toEqual([
    'rgb(0, 97, 254)',
    'rgb(249, 163, 75)',
    'rgb(69, 174, 139)',
    'rgb(192, 193, 205)',
    'rgb(0, 97, 254)',
  ]);
});
