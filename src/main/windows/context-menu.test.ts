/*
 * Opens the context menu of a fake page over a field, a selection and blank text, and compares the
 * entries as one string, first with the developer tools closed and then open.
 */
import { expect, test } from 'vitest';
import { attachContextMenu } from './context-menu.ts';
import { FakeHost, FakeWindow } from './testing/fake-host.ts';

test.each([
  {
    at: 'a field',
    isEditable: true,
    selectionText: '',
    items: 'undo redo - cut copy paste selectAll',
  },
  { at: 'a selection', isEditable: false, selectionText: 'some text', items: 'copy' },
  { at: 'plain text', isEditable: false, selectionText: ' \n', items: '' },
])('offers what can be done with $at', ({ isEditable, selectionText, items }) => {
  const fake = new FakeHost();
  const window = new FakeWindow(fake, {});
  attachContextMenu(fake.host, window);
  const click = () => {
    // The splice below empties the recorded menus, so a click sees only its own; no popup gives an
    // empty string.
    window.page.contextMenu$.next({ x: 3, y: 4, linkUrl: '', isEditable, selectionText });
    const names = fake.menus.splice(0).flat();
    return names
      .map(({ role, type, label }) => role ?? (type === 'separator' ? '-' : label))
      .join(' ');
  };
  expect(click()).toBe(items);
  window.page.tools = 'detached';
  // Without items the inspector stands alone, with no separator before it.
  expect(click()).toBe(`${items && `${items} - `}Inspect element`);
});
