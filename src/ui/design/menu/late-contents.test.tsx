/*
 * Holds back a menu's preparation with a promise, types ahead while it is pending, and checks that
 * the keys take effect once it resolves.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Menu } from './menu.ts';

test('who presses keys before the rows have come chooses the row they mean, and the page gets none', async () => {
  const arrival = Promise.withResolvers<void>();
  const choose = vi.fn();
  // Records the keys that bubble out of the menu to the element around it.
  const pageKeys = vi.fn();
  await renderInTheme(
    // biome-ignore lint/a11y/noStaticElementInteractions: stands for the page
    <div onKeyDown={({ key }) => pageKeys(key)}>
      <Menu.Wrapper prepare={() => arrival.promise} onSelection={choose}>
        {({ getTriggerProps, getContentProps }) => (
          <>
            <button type="button" {...getTriggerProps()}>
              Sort
            </button>
            <Menu.Content {...getContentProps()}>
              <Menu.ActionItem value="name">Name</Menu.ActionItem>
              <Menu.ActionItem value="date">Date</Menu.ActionItem>
            </Menu.Content>
          </>
        )}
      </Menu.Wrapper>
    </div>,
  );
  const trigger = page.getByRole('button', { name: 'Sort' });
  (trigger.element() as HTMLElement).focus();
  await userEvent.keyboard('{ArrowDown}');
  // The menu has been asked to open but still counts as closed, so the next keys fall into the
  // wait.
  await expect.element(trigger).toHaveAttribute('aria-expanded', 'false');
  await userEvent.keyboard('{ArrowDown}{Enter}');
  arrival.resolve();
  // The first ArrowDown stands for Name, the second moves on to Date, and Enter chooses it.
  await expect.poll(() => choose.mock.lastCall?.[0]).toBe('date');
  expect(choose).toHaveBeenCalledOnce();
  // Three keys were pressed and the page hears one: those typed during the wait are kept from it,
  // or they could scroll or trigger something there.
  expect(pageKeys.mock.calls).toEqual([['ArrowDown']]);
});
