/*
 * Checks how the page's view follows from the local choice, the stack's layout and the sections'
 * own layouts, and that changing one section keeps the others as they were shown.
 */
import { expect, test } from 'vitest';
import { type LocalView, resolveStackPageView, withSectionView } from './views.ts';

const grid = { id: 'a', layout: { '.tag': 'stack_section_grid' } } as const;
const list = { id: 'b', layout: { '.tag': 'stack_section_list' } } as const;
const display = (name: string) => ({ '.tag': `stack_section_${name}` });
/**
 * Differs from the layout of `a`, so that "list" as the result proves that the local choice wins.
 */
const mixed: LocalView = { kind: 'mixed', views: { a: 'list', b: 'list' } };

// In each row: name, sections, local choice, the stack's layout, expected view.
test.each([
  ['no sections', [], undefined, undefined, 'list'],
  ['each its own', [grid, list], undefined, display('none'), 'mixed'],
  ['one of the stack', [grid, list], undefined, display('grid'), 'grid'],
  ['chosen here for all', [grid, list], { kind: 'uniform', view: 'list' }, display('grid'), 'list'],
  ['chosen here for each', [grid, list], mixed, display('grid'), 'list'],
  // A section that has come since follows the stack.
  ['and another', [grid, list, { id: 'c' }], mixed, display('grid'), 'mixed'],
] as const)('%s', (_name, sections, local, displayLayout, expected) => {
  expect(resolveStackPageView(sections, local, displayLayout)).toBe(expected);
});

test('one section changes, the others stay as they are', () => {
  // The stack shows both as grid. `b` becomes a list, and `a` has its grid written down.
  const after = withSectionView([grid, list], ['b', 'list'], undefined, display('grid'));
  expect(after).toEqual({ kind: 'mixed', views: { a: 'grid', b: 'list' } });
});
