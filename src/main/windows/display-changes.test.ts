/*
 * Takes shouldRecenterWindow through each of its reasons, one row apiece, and expects a yes only
 * for a changed geometry on the window's own display.
 */
import { expect, test } from 'vitest';
import { type DisplayMetric, shouldRecenterWindow } from './display-changes.ts';
import { FakeHost, FakeWindow } from './testing/fake-host.ts';

test.each<[reason: string, state: string, display: string, metrics: DisplayMetric[]]>([
  ['window_destroyed', 'destroyed', 'left', ['bounds']],
  ['window_hidden', 'hidden', 'left', ['bounds']],
  ['non_geometry_change', 'visible', 'left', ['scaleFactor']],
  ['different_display', 'visible', 'right', ['workArea']],
  ['geometry_change', 'visible', 'left', ['scaleFactor', 'workArea']],
])('%s', async (reason, state, changedDisplay, metrics) => {
  const fake = new FakeHost();
  const window = new FakeWindow(fake, {});
  // A new window is hidden. The destroyed one is shown before its end, so hiding can't be what
  // rules it out.
  if (state !== 'hidden') await window.show();
  if (state === 'destroyed') window.destroy();
  expect(shouldRecenterWindow(fake.host.screen, window, changedDisplay, metrics)).toEqual({
    shouldRecenter: reason === 'geometry_change',
    reason,
  });
});
