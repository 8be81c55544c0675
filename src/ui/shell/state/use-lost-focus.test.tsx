/*
 * Takes the focused element away in several ways, by deleting, replacing or disabling it, and
 * checks where the hook puts the focus. Each component calls the hook itself, so its listeners on
 * the document last only as long as that component. The hook waits a moment before it chooses a
 * neighbour, which is why most expectations poll.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useLostFocus } from './use-lost-focus.ts';

const button = (name: string) => page.getByRole('button', { name, exact: true });

function Chats() {
  useLostFocus();
  const [names, setNames] = useState(['One', 'Two', 'Three']);
  return (
    <ul>
      {names.map((name) => (
        <li key={name}>
          <button type="button">{name}</button>
          <button type="button" onClick={() => setNames(names.filter((other) => other !== name))}>
            Delete {name}
          </button>
        </li>
      ))}
    </ul>
  );
}

test('the focus goes to the next item when one is deleted, and from the last to the one before', async () => {
  await renderInTheme(<Chats />);
  await button('Delete Two').click();
  await expect.element(button('Three')).toHaveFocus();
  await userEvent.keyboard('{Tab}{Enter}');
  await expect.element(button('One')).toHaveFocus();
});

/** What the rows of a stack are to the browser. */
const rowProps = { role: 'row', tabIndex: -1 };

function Files({ names }: { names: readonly string[] }) {
  useLostFocus();
  return (
    <div>
      {names.map((name) => (
        <div key={name} {...rowProps}>
          {name}
        </div>
      ))}
    </div>
  );
}

test('the focus goes to the next row when somebody else deletes the one that has it', async () => {
  const row = (name: string) => page.getByRole('row', { name });
  const { rerender } = await renderInTheme(<Files names={['One', 'Two', 'Three']} />);
  (row('Two').element() as HTMLElement).focus();
  // Two was at position 1 of three. Three now stands there but was in the list before, so it
  // counts as the next item, not as a replacement.
  await rerender(<Files names={['One', 'Three']} />);
  await expect.element(row('Three')).toHaveFocus();

  // Its menu is still open then.
  const menu = document.createElement('div');
  menu.role = 'menu';
  menu.tabIndex = -1;
  document.body.append(menu);
  // Focus inside a menu leaves the remembered place alone, so the hook still knows row Three.
  menu.focus();
  await rerender(<Files names={['One']} />);
  // The row is gone, but the focus is in the menu and not on the body, so nothing may be moved
  // yet.
  expect(document.activeElement).toBe(menu);
  // Removing the menu drops the focus to the body and is itself the change that wakes the
  // observer. From position 1 no old row is left, so One gets it.
  menu.remove();
  await expect.element(row('One')).toHaveFocus();
});

function Renamed() {
  useLostFocus();
  const [isRenaming, setIsRenaming] = useState(true);
  return (
    <ul>
      {isRenaming ? (
        <li key="field">
          <input aria-label="Name" onKeyDown={() => setIsRenaming(false)} />
        </li>
      ) : (
        <li key="item">
          <button type="button">Renamed</button>
        </li>
      )}
      <li>
        <button type="button">Next</button>
      </li>
    </ul>
  );
}

test('the focus stays at an item that has a new name', async () => {
  await renderInTheme(<Renamed />);
  await page.getByLabelText('Name').click();
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Renamed')).toHaveFocus();
});

function Resting({ isBusy }: { isBusy: boolean }) {
  useLostFocus();
  return (
    <button type="button" disabled={isBusy}>
      Sign in
    </button>
  );
}

test('a button that rested has the focus back, unless the user has pressed something else', async () => {
  const { rerender } = await renderInTheme(<Resting isBusy={false} />);
  const rest = async () => {
    (button('Sign in').element() as HTMLElement).focus();
    await rerender(<Resting isBusy />);
    // The browser may let go of a disabled button a little later. Enabled before that, it would
    // still have the focus and the test would show nothing.
    await expect.poll(() => document.activeElement).toBe(document.body);
  };
  await rest();
  await rerender(<Resting isBusy={false} />);
  await expect.element(button('Sign in')).toHaveFocus();

  await rest();
  // A made-up event moves no focus by itself; it only makes the hook forget the resting button.
  document.body.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  await rerender(<Resting isBusy={false} />);
  // Comes first, because the body has the focus before the button is enabled too.
  await expect.element(button('Sign in')).toBeEnabled();
  expect(document.activeElement).toBe(document.body);
});
