/*
 * Checks the menu's pure calculations without rendering anything: which row a key leads to, how
 * high a list may grow, and which motion a panel plays next. Each group is a table of inputs with
 * the expected result, so a new case is usually one more line.
 */
import { describe, expect, it } from 'vitest';
import { nextPanelMotion, type PanelSituation, panelMotion } from './menu-motion.ts';
import { type MenuRowRecord, nextRow, previousRow, rowByKey } from './row-navigation.ts';
import { capFor } from './use-menu-max-height.ts';

/**
 * A leading dash makes a row that cannot take the focus; the dash stays part of its text.
 */
function rows(...texts: readonly string[]): MenuRowRecord[] {
  return texts.map((textContent) => ({
    textContent,
    disabled: false,
    focusable: !textContent.startsWith('-'),
  }));
}

describe('row navigation', () => {
  // Rows 1, 2 and 4 can take the focus; 0 and 3 have to be skipped.
  const list = rows('-label', 'Name', 'Newest', '-off', 'Owner');

  // Columns are the start, the next and the previous row. Both directions wrap: after 4 comes 1,
  // and before 1 comes 4. From -2, which stands for no row, they give the first and the last.
  it.each([
    [1, 2, 4],
    [2, 4, 1],
    [4, 1, 2],
    [-2, 1, 4],
  ])('from row %i', (position, next, previous) => {
    expect(nextRow(list, position)).toBe(next);
    expect(previousRow(list, position)).toBe(previous);
  });

  it('finds no row where none can take the focus', () => {
    expect(nextRow(rows('-a', '-b'), 0)).toBe(-2);
    expect(previousRow([], -2)).toBe(-2);
  });

  // The search starts after the selected row, wraps and ignores case: `n` leads from 1 to 2, and
  // `N` from 2 back to 1. Without a match the selection stays at 2, while -2 becomes 0.
  it.each([
    ['n', 1, 2],
    ['N', 2, 1],
    ['o', -2, 4],
    ['x', 2, 2],
    ['x', -2, 0],
  ])('by the key %s from row %i', (key, selected, expected) => {
    expect(rowByKey(list, selected, key)).toBe(expected);
  });
});

// The caps fit nine tenths of the room below the top: 800 - 700 leaves 100, hence 90, and 800 -
// 100 leaves 700, hence 630. A smaller request stands, and so does one whose top lies below the
// window.
it.each([
  [200, 700, 800, 90],
  [200, 900, 800, 200],
  [200, 100, 800, 200],
  [undefined, 100, 800, 630],
])('caps a list of %s px at top %i in a window of %i px', (requested, top, height, cap) => {
  expect(capFor(requested, top, height)).toBe(cap);
});

describe('the motion of a panel', () => {
  const { slideInFromLeft, slideInFromRight, slideOutToLeft, slideOutToRight, rest, open, close } =
    panelMotion;
  // The later situations spread this one, so a case names only what differs from it.
  const closed: PanelSituation = {
    current: rest,
    isOpen: false,
    hasJustOpened: false,
    hasActiveSubmenu: false,
    isRootMenuOpen: false,
    isSubmenu: false,
    slides: false,
  };
  const shown = { ...closed, isOpen: true, isRootMenuOpen: true };
  const outer = { ...shown, slides: true };
  const inner = { ...outer, isSubmenu: true };

  // Each case is a single step from `current`. The waiting submenu starts at rest and still gets
  // `slideOutToRight`, since that is the state it later slides in from.
  it.each<[string, PanelSituation, number]>([
    ['stays at rest', closed, rest],
    ['opens', shown, open],
    ['closes', { ...closed, current: open }, close],
    [
      'slides out for its submenu',
      { ...outer, current: open, hasActiveSubmenu: true },
      slideOutToLeft,
    ],
    ['comes back after it', { ...outer, current: slideOutToLeft }, slideInFromLeft],
    ['opens again while it closes', { ...outer, current: close }, open],
    ['waits beside its parent', { ...inner, isOpen: false }, slideOutToRight],
    ['slides in as a submenu', { ...inner, current: slideOutToRight }, slideInFromRight],
    [
      'closes with the whole menu',
      { ...inner, isOpen: false, isRootMenuOpen: false, current: slideInFromRight },
      close,
    ],
  ])('%s', (_, situation, expected) => expect(nextPanelMotion(situation)).toBe(expected));
});
