/*
 * Checks in a browser how a field of several lines shares the arrow keys and the wheel with what
 * surrounds it. The first test types into the whole page omnibox, with rows from a service set up
 * here. The second mounts only the wheel hook, on a bare scrolling element.
 */
import { of } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderHook } from 'vitest-browser-react';
import { PageOmnibox } from '../page/page-omnibox.tsx';
import { provideOmniboxServices } from '../testing/omnibox-services.ts';
import { renderWithPages } from '../testing/render-with-pages.tsx';
import { documentRow, emissionOf, searchRow } from '../testing/sample-rows.ts';
import { useContainedWheelScroll } from './use-contained-wheel-scroll.ts';

// 'Buoys' comes for every query, so there is a row to go to whatever has been typed.
provideOmniboxServices((query) =>
  of(emissionOf(query, [...(query ? [searchRow(query)] : []), documentRow('Buoys')])),
);

beforeEach(() => page.viewport(1120, 760));

test('the arrows go through the lines of the text, then to the rows', async () => {
  const screen = await renderWithPages(<PageOmnibox />, '/');
  const field = screen.getByRole('textbox');
  await field.click();
  const { height } = field.element().getBoundingClientRect();
  await userEvent.keyboard('one{Shift>}{Enter}{/Shift}two');
  await expect.element(field).toHaveValue('one\ntwo');
  expect(field.element().getBoundingClientRect().height).toBeGreaterThan(height);
  const buoys = screen.getByRole('option', { name: 'Buoys' });
  await expect.element(buoys).toBeVisible();
  // The caret starts after 'two'. Up takes it to the end of 'one' and Down back into the last
  // line, so each mark lands in its own line.
  await userEvent.keyboard('{ArrowUp}!{ArrowDown}?');
  await expect.element(field).toHaveValue('one!\ntwo?');
  await expect.element(buoys).toHaveAttribute('aria-selected', 'false');
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(buoys).toHaveAttribute('aria-selected', 'true');
});

// The box is 100 px high, so 500 px of content scroll as far as 400. There a move down is kept and
// a move up isn't. Content of 10 px can't scroll, so the wheel is kept at once.
test.each([
  [10, 0, 1, true],
  [500, 0, -1, true],
  [500, 0, 1, false],
  [500, 400, 1, true],
  [500, 400, -1, false],
])('a wheel over %i px at %i, moved by %i, is kept: %s', async (height, top, deltaY, isKept) => {
  const area = document.createElement('div');
  area.style.cssText = 'height: 100px; overflow: auto';
  area.innerHTML = `<div style="height: ${height}px"></div>`;
  // An element outside the document has no layout, and setting its scrollTop would do nothing.
  document.body.append(area);
  area.scrollTop = top;
  const { unmount } = await renderHook(() => useContainedWheelScroll({ current: area }, true));
  const wheel = () => {
    // Only a cancelable event can report defaultPrevented.
    const event = new WheelEvent('wheel', { deltaY, bubbles: true, cancelable: true });
    area.dispatchEvent(event);
    return event.defaultPrevented;
  };
  expect(wheel()).toBe(isKept);
  await unmount();
  // Once unmounted, the hook must have taken its listener away, even in the cases that were kept
  // before.
  expect(wheel()).toBe(false);
  area.remove();
});
