/*
 * Checks `keepPreferences` against a real store and a partial client: changes in the store must
 * reach the matching setter, a missing group must do no harm, and nothing may arrive after the
 * end.
 */
import { expect, test, vi } from 'vitest';
import { volumeAtom } from '../media/media-state.ts';
import { areLineNumbersHiddenAtom } from '../text/text-state.ts';
import { keepPreferences } from './keep-preferences.ts';
import { isRightSidebarKeptAtom, rightSidebarAtom } from './sidebars.ts';
import { createViewerStore } from './viewer-store.ts';

test('a host learns what the user has chosen, as far as it keeps that', () => {
  const store = createViewerStore();
  const [setLineNumbersAreHidden, setRightSidebarState] = [vi.fn(), vi.fn()];
  const end = keepPreferences(store, {
    ui: {
      setLineNumbersAreHidden,
      setHiddenState() {},
      toolsAreHiddenInFullscreen: () => false,
    },
    sidebar: { setRightSidebarState, setLeftSidebarState() {} },
  });
  // There is nobody who would keep it.
  store.set(volumeAtom, 0.5);
  store.set(areLineNumbersHiddenAtom, true);
  expect(setLineNumbersAreHidden).toHaveBeenCalledWith(true);

  store.set(rightSidebarAtom, 'comments');
  // The right sidebar is not being kept yet, so "comments" stays in the store.
  expect(setRightSidebarState).not.toHaveBeenCalled();
  store.set(isRightSidebarKeptAtom, true);
  store.set(rightSidebarAtom, 'transcript');
  // Turning the keeping on sends nothing by itself: "comments" is not delivered late, and
  // "transcript" is the first call.
  expect(setRightSidebarState.mock.calls).toEqual([['transcript']]);
  end();
  store.set(rightSidebarAtom, '');
  expect(setRightSidebarState).toHaveBeenCalledOnce();
});
