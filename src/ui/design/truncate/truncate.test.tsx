/*
 * Renders truncated texts in a real browser, where fonts and layout decide the cut. The tests
 * cover the shortened text and its report, the width left over by neighbours, and the tooltip,
 * which depends on whether anything is cut.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Truncate } from './truncate.tsx';

const sentence = 'Launch plan for the third quarter, with budget, owners and open questions.pdf';
/**
 * A locator looks the element up at each use, so it serves every test and rendering.
 */
const text = page.getByTestId('tvmTruncateTooltipTrigger');

it('shortens in the middle, tells it, and follows the room that is there', async () => {
  const onBeforeTruncateChange = vi.fn();
  const { rerender } = await renderInTheme(
    <div style={{ width: 200 }}>
      <Truncate location={0.5} onBeforeTruncateChange={onBeforeTruncateChange}>
        <b>{sentence}</b>
      </Truncate>
    </div>,
  );
  // The shortening needs the font and the width first, so the text is polled until both ends of
  // the sentence surround an ellipsis.
  await vi.waitFor(() => expect(text.element().textContent).toMatch(/^Launch.*….*\.pdf$/), 20_000);
  const shorter = text.element().textContent ?? '';
  // `original` is the plain text, although the child is an element.
  expect(onBeforeTruncateChange).toHaveBeenLastCalledWith({ current: shorter, original: sentence });
  await rerender(
    <div style={{ width: 300 }}>
      <Truncate location={0.5}>{sentence}</Truncate>
    </div>,
  );
  // 100 pixels more leave room for more characters, so the cut text has to grow.
  await vi.waitFor(
    () => expect(text.element().textContent?.length).toBeGreaterThan(shorter.length),
    10_000,
  );
});

it('takes the room that its neighbours leave', async () => {
  await renderInTheme(
    <div
      style={{ display: 'flex', columnGap: 10, width: 400, boxSizing: 'border-box', padding: 20 }}
    >
      <Truncate location={0.5} observeParent>
        {sentence}
      </Truncate>
      <div style={{ flex: 'none', width: 100, marginLeft: 5 }} />
    </div>,
  );
  await vi.waitFor(() => expect(text.element().textContent).toContain('…'), 20_000);
  // 400 less the padding, the neighbour with its margin, and the gap; the ink may reach 1 px over.
  expect(text.element().scrollWidth).toBeLessThanOrEqual(400 - 40 - 105 - 10 + 2);
});

it('shows the whole text in a tooltip, but only when it is cut', async () => {
  const onTooltipShown = vi.fn();
  // Even an empty object turns the tooltip on; without one none is rendered.
  const props = { maxWidth: 120, tooltipControlProps: {}, onTooltipShown };
  const { rerender } = await renderInTheme(<Truncate {...props}>Short</Truncate>);
  // The short text fits, so pointing at it neither opens the tooltip nor reports it.
  await text.hover();
  expect(onTooltipShown).not.toHaveBeenCalled();
  await rerender(<Truncate {...props}>{sentence}</Truncate>);
  // The pointer already rests on the text, so it has to leave before it can enter again.
  await userEvent.unhover(text);
  await text.hover();
  await expect.element(page.getByRole('tooltip')).toHaveTextContent(sentence);
  // Entering fires both pointerover and pointerenter, and the component lets only the first of
  // them report.
  expect(onTooltipShown).toHaveBeenCalledOnce();
});
