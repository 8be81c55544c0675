/*
 * Checks in a real browser what depends on style sheets and layout: which layer takes a click,
 * where the focus goes, which colour is computed and how wide an element gets.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { BreakoutContents } from './breakout-contents.tsx';
import { Card } from './card.tsx';

it('follows its link wherever it is clicked, but for its actions', async () => {
  // Keeps the click from changing the address of the test page.
  const onLink = vi.fn((event) => event.preventDefault());
  const onAction = vi.fn();
  await renderInTheme(
    <Card isLink borderRadius="Large" data-testid="card" style={{ width: 300 }}>
      <Card.Media style={{ height: 100 }}>
        <img alt="" src="data:," />
      </Card.Media>
      <Card.Content>
        <Card.Link isOverlay href="#there" onClick={onLink}>
          Open
        </Card.Link>
      </Card.Content>
      <Card.Actions>
        <button type="button" onClick={onAction}>
          Share
        </button>
      </Card.Actions>
    </Card>,
  );
  const card = page.getByTestId('card');
  // This point is on the picture near the right edge, away from the link's text, so the click
  // reaches the link just through the layer it spreads over the card.
  await card.click({ position: { x: 290, y: 10 } });
  expect(onLink).toHaveBeenCalledTimes(1);
  await page.getByRole('button', { name: 'Share' }).click();
  expect(onAction).toHaveBeenCalledTimes(1);
  // Still one: the button lies above that layer, and its click doesn't count for the link.
  expect(onLink).toHaveBeenCalledTimes(1);
  // The link takes the focus, so the card must not become a second stop for the Tab key.
  expect(card.element().getAttribute('tabindex')).toBeNull();
});

it('tells when the focus comes and goes, not of its steps inside', async () => {
  const calls: string[] = [];
  await renderInTheme(
    <>
      <Card onFocusWithin={() => calls.push('in')} onBlurWithin={() => calls.push('out')}>
        <button type="button">a</button>
        <button type="button">b</button>
      </Card>
      <button type="button">c</button>
    </>,
  );
  // The first Tab reaches a and the second b. The step between them stays inside the card, so it
  // must add neither an 'in' nor an 'out'.
  await userEvent.tab();
  await userEvent.tab();
  await expect.element(page.getByText('b')).toHaveFocus();
  expect(calls).toEqual(['in']);
  // Moves on to c, which stands outside the card.
  await userEvent.tab();
  expect(calls).toEqual(['in', 'out']);
});

it('draws what lies on a visible scrim in the dark mode', async () => {
  // The colour reads a variable of the theme, so it changes with the mode around the text.
  const text = <span style={{ color: 'var(--tvm-color__text__base)' }}>text</span>;
  const { rerender } = await renderInTheme(<Card.Scrim>{text}</Card.Scrim>);
  // Looks the text up anew on each call, because a scrim that becomes visible wraps it in a theme
  // and React then makes a new element.
  const color = () => getComputedStyle(page.getByText('text').element()).color;
  const bright = color();
  await rerender(<Card.Scrim isVisible>{text}</Card.Scrim>);
  expect(color()).not.toBe(bright);
});

it('lets content reach past the padding of its container', async () => {
  await renderInTheme(
    <div style={{ width: 200 }}>
      <BreakoutContents breakout="small" data-testid="contents">
        {({ breakoutSpacing }) => breakoutSpacing}
      </BreakoutContents>
    </div>,
  );
  const contents = page.getByTestId('contents');
  await expect.element(contents).toHaveTextContent('Micro Small');
  // The container's 200 and 8 more on each side.
  expect(contents.element().getBoundingClientRect().width).toBe(216);
});
