/*
 * Deletes items of a small list by their own buttons, which vanish together with the focus they
 * hold, and checks which item the hook chooses next.
 */
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useFocusStaysInLists } from './use-focus-stays-in-lists.ts';

function Chats() {
  useFocusStaysInLists();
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
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  await button('Delete Two').click();
  await expect.element(button('Three')).toHaveFocus();
  // Tab leads from the name to "Delete Three". Its item is at position 1 of One and Three; nothing
  // from there on is left, so the search turns back to One.
  await userEvent.keyboard('{Tab}{Enter}');
  await expect.element(button('One')).toHaveFocus();
});
