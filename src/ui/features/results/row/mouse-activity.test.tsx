/*
 * Checks through a small component when pointer events switch the state to the mouse and when they
 * don't.
 */
import { useAtomValue } from 'jotai';
import { expect, test } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { isMouseActiveAtom, useTrackMouseActivity } from './mouse-activity.ts';

function Activity() {
  useTrackMouseActivity();
  return <output>{useAtomValue(isMouseActiveAtom) ? 'mouse' : 'keyboard'}</output>;
}

test('a pointer that only lies there counts for nothing', async () => {
  const screen = await renderInTheme(<Activity />);
  const activity = screen.getByRole('status');
  const move = (screenX: number) =>
    document.dispatchEvent(new MouseEvent('mousemove', { screenX, bubbles: true }));
  // The first move only sets the starting place, and the second is at the same one; 11 is the
  // first real change.
  move(10);
  move(10);
  await expect.element(activity).toHaveTextContent('keyboard');
  move(11);
  await expect.element(activity).toHaveTextContent('mouse');
  // The window comes up below the pointer, which is elsewhere by now.
  window.dispatchEvent(new FocusEvent('focus'));
  // Focus has cleared the known place, so the jump from 11 to 90 is a new start and not a
  // movement.
  move(90);
  await expect.element(activity).toHaveTextContent('keyboard');
  move(91);
  await expect.element(activity).toHaveTextContent('mouse');
});
