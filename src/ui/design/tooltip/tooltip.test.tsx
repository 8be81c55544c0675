/*
 * Tries the tooltip and the toggletip in a browser with keyboard and pointer, because focus,
 * places and measured sizes are what counts here. Bubbles are looked up by their role in the whole
 * page, wherever they are mounted. That a bubble has gone is waited for, since it stays in the
 * document until its closing motion has ended.
 */
import { describe, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Toggletip } from './toggletip.tsx';
import { Tooltip, type TooltipProps } from './tooltip.tsx';

/**
 * Locators search anew at each use, so these two can be shared and also find what is rendered
 * later.
 */
const bubble = page.getByRole('tooltip');
const trigger = page.getByRole('button', { name: 'Share' });

/**
 * The padding leaves room for a bubble on each side. The first button gives the focus a stop ahead
 * of the trigger: from the start of the page, one Tab reaches "Before" and the second "Share".
 */
function Example(props: TooltipProps) {
  return (
    <div style={{ padding: 200 }}>
      <button type="button">Before</button>
      <Tooltip title="Anyone can read it" {...props}>
        <button type="button">Share</button>
      </Tooltip>
    </div>
  );
}

describe('Tooltip', () => {
  it('opens at once, and the Escape that closes it reaches the dialog around', async () => {
    const onKeyDown = vi.fn();
    await renderInTheme(
      // biome-ignore lint/a11y/noStaticElementInteractions: it stands for a dialog around
      <div onKeyDown={onKeyDown}>
        <Example />
      </div>,
    );
    await page.getByRole('button', { name: 'Before' }).click();
    await userEvent.keyboard('{Tab}');
    await expect.element(bubble).toBeVisible();
    await expect
      .element(bubble)
      .toHaveAttribute('id', expect.stringMatching(/^tvm-Tooltip-[\da-f-]{36}$/));
    await userEvent.keyboard('{Escape}');
    // A tooltip lets the key pass on, whereas a toggletip stops it while its bubble is open.
    expect(onKeyDown).toHaveBeenLastCalledWith(expect.objectContaining({ key: 'Escape' }));
    await vi.waitFor(() => expect(bubble.query()).toBeNull(), 20_000);
  });

  it('describes its trigger by the text of its title, and closes when it is disabled', async () => {
    const title = (
      <>
        Shared with <b>{3}</b> people
      </>
    );
    const { rerender } = await renderInTheme(<Example title={title} />);
    // Nothing has been opened yet: the description is there from the start, with the elements of
    // the title flattened to their text.
    await expect.element(trigger).toHaveAttribute('aria-description', 'Shared with 3 people');
    await userEvent.keyboard('{Tab}{Tab}');
    await expect.element(bubble).toBeVisible();
    await rerender(<Example title={title} isDisabled />);
    await vi.waitFor(() => expect(bubble.query()).toBeNull(), 20_000);
  });
});

// The button gets its name once from `aria-label` and once from its content. Both equal the title,
// which as a description would be read a second time.
it.each([{ 'aria-label': 'Copy link' }, { children: 'Copy link' }])(
  'says nothing twice: the name of %j is no description',
  async (props) => {
    await renderInTheme(
      <Tooltip title="Copy link">
        <button type="button" {...props} />
      </Tooltip>,
    );
    const button = page.getByRole('button', { name: 'Copy link' });
    await expect.element(button).not.toHaveAttribute('aria-description');
  },
);

it('covers nothing when the keyboard has opened it', async () => {
  await renderInTheme(<Example />);
  await userEvent.keyboard('{Tab}{Tab}');
  const content = page.getByTestId('tvmTooltipContent');
  await expect.element(content).toBeVisible();
  const { x, y, width, height } = content.element().getBoundingClientRect();
  // `elementFromPoint` passes over elements without pointer events, so at the middle of the bubble
  // it finds what lies below.
  const below = document.elementFromPoint(x + width / 2, y + height / 2);
  expect(content.element().contains(below)).toBe(false);
  // With the pointer on the trigger the bubble takes pointer events again.
  await trigger.hover();
  await expect.element(content).toHaveStyle({ pointerEvents: 'auto' });
});

it('breaks a long word, such as an address', async () => {
  await renderInTheme(<Example placement="right" title={'a'.repeat(300)} />);
  await trigger.hover();
  const content = page.getByTestId('tvmTooltipContent');
  await expect.element(content).toBeVisible();
  // A range measures the text itself, which could run out of a box that is narrow enough. 300
  // letters without a space have to stay near the 256 pixels that a bubble has as its usual limit.
  const text = document.createRange();
  text.selectNodeContents(content.element());
  expect(text.getBoundingClientRect().width).toBeLessThan(260);
});

it('keeps the arrow of a bubble off its corners', async () => {
  await renderInTheme(<Example placement="top-start" title={'long text '.repeat(10)} />);
  await userEvent.keyboard('{Tab}{Tab}');
  const content = page.getByTestId('tvmTooltipContent');
  await expect.element(content).toBeVisible();
  const arrow = content.element().nextElementSibling as HTMLElement;
  // 14 is the padding that `arrowPadding` gives a basic bubble above its trigger. The arrow may
  // get its place only after the content is visible, hence the wait.
  await vi.waitFor(
    () => expect(Number.parseFloat(arrow.style.left)).toBeGreaterThanOrEqual(14),
    10_000,
  );
  expect(arrow.style.bottom).toBe('-5px');
});

it('opens a toggletip by a click and reads it aloud', async () => {
  await renderInTheme(<Toggletip title="Only you see it" aria-label="About" />);
  const button = page.getByRole('button', { name: 'About' });
  await button.click();
  // The live region has the text only while the toggletip is open, so it is empty again after
  // Escape.
  await expect.element(page.getByRole('log')).toHaveTextContent('Only you see it');
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('log')).toHaveTextContent('');
  await vi.waitFor(() => expect(bubble.query()).toBeNull(), 20_000);
  await button.click();
  // Closes the second opening by a click outside; the first was closed by the key.
  await page.getByTestId('tvmToggletipBackdrop').click();
  await expect.element(button).toHaveAttribute('aria-expanded', 'false');
});
