/*
 * Checks that the actions appear when their card is loaded under a pointer that already rests
 * there and so sends no further enter event.
 */
import { useRef } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { openStackPage, StackPage, sampleStack } from '../../stacks/testing/stack-page.tsx';
import { StackGridCardActions } from './stack-grid-card-actions.tsx';

/**
 * The fixed height gives the empty article an area to hover before the actions are in it.
 */
function Card({ isLoaded }: { isLoaded: boolean }) {
  const ref = useRef<HTMLElement>(null);
  return (
    <article ref={ref} style={{ height: 200 }}>
      {isLoaded && <StackGridCardActions stack={sampleStack} useV2Apis={false} ownerRef={ref} />}
    </article>
  );
}

test('a card that comes below the pointer has its buttons', async () => {
  using _run = openStackPage();
  const show = (isLoaded: boolean) => (
    <StackPage>
      <Card isLoaded={isLoaded} />
    </StackPage>
  );
  const { rerender } = await render(show(false));
  // Has to come before the rerender: only the check for :hover on mounting can then bring the
  // buttons.
  await userEvent.hover(page.getByRole('article'));
  await rerender(show(true));
  await expect.element(page.getByRole('button', { name: 'Pin Plans Stack' })).toBeVisible();
});
