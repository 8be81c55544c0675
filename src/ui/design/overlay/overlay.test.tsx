/*
 * Checks overlays and outside clicks in a real browser, by measured rectangles and real mouse
 * clicks. The overlay tests share `Anchored`, an anchor of fixed size with a box and an arrow, and
 * vary its place and options. The click tests share `renderArea`, which returns only once the area
 * listens. Positions and reports come asynchronously, so the assertions on them are repeated until
 * they hold.
 */
import { useRef } from 'react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Layer } from '../layout/layer.tsx';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { ClickOutside, type ClickOutsideProps } from './click-outside.tsx';
import { Overlay, type OverlayProps } from './overlay.tsx';

const anchorSize = { width: 100, height: 20 };

/**
 * The box measures 200 by 80 pixels by its content. Tests may replace the placement and other
 * options, but not the two refs, which come after the spread.
 */
function Anchored({
  left = 300,
  top = 300,
  ...props
}: Partial<OverlayProps> & { left?: number; top?: number }) {
  const anchorRef = useRef<HTMLDivElement>(null);
  const arrowRef = useRef<HTMLDivElement>(null);
  return (
    <>
      <div
        ref={anchorRef}
        data-testid="anchor"
        style={{ position: 'absolute', left, top, ...anchorSize }}
      />
      <Overlay
        placement="bottom-start"
        data-testid="box"
        {...props}
        anchorRef={anchorRef}
        arrowRef={arrowRef}
      >
        <div style={{ width: 200, height: 80 }}>box</div>
        <div
          ref={arrowRef}
          data-testid="arrow"
          style={{ position: 'absolute', width: 10, height: 10 }}
        />
      </Overlay>
    </>
  );
}

describe('Overlay', () => {
  it('stands at its distance from the anchor, with the arrow on the facing edge', async () => {
    await renderInTheme(
      <Anchored placement="top-start" offsetDistance={10} hasStaticArrowOffset />,
    );
    // The anchor's top is at 300, so a distance of 10 puts the bottom of the box at 290. The
    // static arrow stands 12 pixels from the aligned left edge and reaches 5 pixels out of the
    // bottom one.
    await vi.waitFor(() => {
      expect(rectOf('box').left).toBe(300);
      expect(rectOf('box').bottom).toBe(290);
      expect(rectOf('arrow').left - rectOf('box').left).toBe(12);
      expect(rectOf('arrow').bottom - rectOf('box').bottom).toBe(5);
    }, 20_000);
  });

  it('changes sides at the edge of the window and says so', async () => {
    const onChangePlacement = vi.fn();
    // Below the anchor the box would reach down to 760 + 20 + 80 = 860 pixels. Only with `auto`
    // does it flip and report its placement.
    await renderInTheme(
      <Anchored top={760} left={1000} auto onChangePlacement={onChangePlacement} />,
    );
    await vi.waitFor(() => {
      expect(onChangePlacement).toHaveBeenLastCalledWith('top-start');
    }, 20_000);
    expect(page.getByTestId('box').element()).toHaveClass('tvm-Overlay--top-start');
  });

  it('takes the width of its anchor', async () => {
    // The content stays 200 pixels wide, so a width of 100 can only come from the anchor.
    await renderInTheme(<Anchored setWidthSameAsAnchor />);
    await vi.waitFor(() => expect(rectOf('box').width).toBe(100), 20_000);
  });

  it('hides while its anchor is out of view, without going away', async () => {
    await renderInTheme(
      <div data-testid="scroller" style={{ position: 'relative', height: 100, overflow: 'auto' }}>
        <div style={{ height: 1000 }}>
          <Anchored top={10} left={10} shouldHideOnAnchorHidden />
        </div>
      </div>,
    );
    // Taken once and used for both checks: the same element has to hide and come back.
    const box = page.getByTestId('box').element();
    // The anchor lies 10 pixels below the top of the scrolled content, so this moves it out of the
    // visible 100 pixels.
    page.getByTestId('scroller').element().scrollTop = 500;
    await vi.waitFor(() => expect(getComputedStyle(box).visibility).toBe('hidden'), 20_000);
    page.getByTestId('scroller').element().scrollTop = 0;
    await vi.waitFor(() => expect(getComputedStyle(box).visibility).toBe('visible'), 20_000);
  });
});

describe('ClickOutside', () => {
  const onClickOutside = vi.fn();
  const onPageClick = vi.fn();
  // Both mocks are shared by the tests below, which count calls from zero.
  beforeEach(() => vi.clearAllMocks());

  async function renderArea(props: Partial<ClickOutsideProps> = {}) {
    // Set before rendering, so that it sees the area's listeners being added. The one for
    // "contextmenu" is added last: once it is there, the one for "click" is too.
    const listen = vi.spyOn(document, 'addEventListener');
    await renderInTheme(
      <>
        <button type="button" onClick={onPageClick}>
          outside
        </button>
        <label htmlFor="none">label</label>
        <ClickOutside isActive onClickOutside={onClickOutside} {...props}>
          <button type="button">inside</button>
          <Layer _elevateByZ={11}>
            <button type="button">portalled</button>
          </Layer>
        </ClickOutside>
      </>,
    );
    // The component listens only after the click that opened it has passed.
    await vi.waitFor(
      () => expect(listen).toHaveBeenCalledWith('contextmenu', expect.any(Function), true),
      10_000,
    );
    listen.mockRestore();
  }

  it('counts what it opened elsewhere as inside', async () => {
    // Without a backdrop, the last click reaches the button on the page as well as being reported.
    await renderArea({ shouldPropagateMouseEvents: true });
    await page.getByRole('button', { name: 'inside' }).click();
    await page.getByRole('button', { name: 'portalled' }).click();
    await page.getByText('label').click();
    await page.getByRole('button', { name: 'outside' }).click();
    await vi.waitFor(() => expect(onClickOutside).toHaveBeenCalled(), 20_000);
    // Clicks are judged in their order, so by now the first three have been judged too. The
    // label's click is skipped because a label's click normally comes again on its field.
    expect(onClickOutside).toHaveBeenCalledOnce();
    expect(onPageClick).toHaveBeenCalledOnce();
  });

  it('catches the click with a backdrop unless told otherwise', async () => {
    await renderArea();
    const { left, top } = page
      .getByRole('button', { name: 'outside' })
      .element()
      .getBoundingClientRect();
    // A point just inside the button's corner, where the backdrop must now lie on top.
    const hit = document.elementFromPoint(left + 2, top + 2);
    expect(hit).toHaveClass('tvm-ClickOutside--backdrop');
    // The backdrop is a child of the area, so this event is first marked as inside; its own
    // handler takes that mark away again. A right click gives a context-menu event and no ordinary
    // click, hence one report.
    await page.getByTestId('tvmClickOutsideisActiveLayer').click({ button: 'right' });
    await vi.waitFor(() => expect(onClickOutside).toHaveBeenCalledOnce(), 20_000);
    expect(onPageClick).not.toHaveBeenCalled();
  });
});

/**
 * Measures afresh at each call, and throws while the element isn't there, which makes a
 * surrounding `waitFor` try again.
 */
function rectOf(testId: string): DOMRect {
  return page.getByTestId(testId).element().getBoundingClientRect();
}
