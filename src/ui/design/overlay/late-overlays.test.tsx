/*
 * Holds back the module that menus are drawn with, types ahead on the trigger, and then lets the
 * module come. The keys typed meanwhile must choose in the menu, without reaching the page around
 * it.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Button } from '../button/button.tsx';
import { Menu } from '../menu/menu.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { startWithoutOverlays } from '../testing/start-without-overlays.ts';

/**
 * Mocks are moved above the imports, so what their factory uses has to be hoisted as well.
 */
const arrival = vi.hoisted(() => Promise.withResolvers<void>());
vi.mock('./overlay-parts.ts', async (load) => {
  // The import hangs here until the test resolves the promise, and then gets the real module.
  await arrival.promise;
  return load();
});
startWithoutOverlays();

it('chooses by keys that are pressed before the menu has come', async () => {
  const onSelection = vi.fn();
  const onPageKey = vi.fn();
  await renderInTheme(
    // biome-ignore lint/a11y/noStaticElementInteractions: it stands for the page
    <div onKeyDown={onPageKey}>
      <Menu.Wrapper onSelection={onSelection}>
        {({ getTriggerProps, getContentProps }) => (
          <>
            <Button {...getTriggerProps()}>Sort</Button>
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
  trigger.element().focus();
  // The first Enter opens the menu; the arrow and the second Enter are pressed while nothing is
  // drawn yet. Getting "date", the second item, takes both of them.
  await userEvent.keyboard('{Enter}{ArrowDown}{Enter}');
  arrival.resolve();
  await vi.waitFor(() => expect(onSelection).toHaveBeenCalledOnce());
  expect(onSelection).toHaveBeenCalledWith('date', expect.anything());
  // The one that opened the menu.
  expect(onPageKey).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(document.activeElement).toBe(trigger.element()));
  await expect.element(trigger).toHaveAttribute('aria-expanded', 'false');
});
