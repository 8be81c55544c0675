/*
 * Checks that the navigation collapses while a component calling `useFoldedNavigation` is mounted.
 * The button in `Window` shows the `globalNavIsCollapsed` atom as `aria-pressed` and flips it on
 * click, so each step reads the state off the button.
 */
import { useAtom } from 'jotai';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { globalNavIsCollapsed, useFoldedNavigation } from './navigation-state.ts';

function Draft() {
  useFoldedNavigation();
  return null;
}

function Window({ hasDraft }: { hasDraft: boolean }) {
  const [isCollapsed, setIsCollapsed] = useAtom(globalNavIsCollapsed);
  return (
    <>
      <button
        type="button"
        aria-pressed={isCollapsed}
        onClick={() => setIsCollapsed(!isCollapsed)}
      />
      {hasDraft && <Draft />}
    </>
  );
}

test('the navigation folds beside a draft, unless the user wants both, and comes back', async () => {
  await page.viewport(1120, 760);
  const screen = await renderInTheme(<Window hasDraft={false} />);
  const isFolded = (is: boolean) =>
    expect.element(screen.getByRole('button')).toHaveAttribute('aria-pressed', String(is));
  await isFolded(false);
  await screen.rerender(<Window hasDraft />);
  await isFolded(true);
  await screen.getByRole('button').click();
  await isFolded(false);
  await screen.rerender(<Window hasDraft={false} />);
  await isFolded(false);
  // Unfolding by hand counted for the earlier draft alone: when one mounts again, the navigation
  // folds again.
  await screen.rerender(<Window hasDraft />);
  await isFolded(true);
  // The draft is still mounted, but at 1400 pixels the navigation unfolds beside it.
  await page.viewport(1400, 760);
  await isFolded(false);
  // Neither the folding nor the click has left a stored value.
  expect(localStorage.getItem('globalNavIsCollapsed')).toBeNull();
});
