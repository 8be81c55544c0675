/*
 * Runs the menu in a real browser and checks where the focus goes, which callbacks run and what
 * stays on the page. Most tests render Example, whose callbacks are mocks shared by the whole
 * module and cleared before each test. Keyboard tests go through press, which sends a key and then
 * waits until the expected text has the focus, so the next key cannot arrive too early. Assertions
 * on mock.calls compare the full list, so a callback that runs twice fails as surely as one that
 * never runs.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Menu } from './menu.ts';
import type { MenuWrapperProps } from './menu-wrapper.tsx';

const onSelection = vi.fn();
const onToggle = vi.fn();
const onClick = vi.fn();
const onSubmenuOpened = vi.fn();
const onSubmenuClosed = vi.fn();
// The mocks live as long as the module, so without this the calls of one test would be counted in
// the next.
beforeEach(() => vi.clearAllMocks());

/**
 * The order Name, Off, Link, More matters: the keyboard tests count on Name being first and More
 * last. Props come after the defaults, so a test can replace either callback.
 */
function Example(props: Partial<MenuWrapperProps>) {
  // Passes on the value alone. The wrapper may hand over further arguments, and the tests compare
  // calls with lists such as [['name']].
  return (
    <Menu.Wrapper onSelection={(value) => onSelection(value)} onToggle={onToggle} {...props}>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <button type="button" {...getTriggerProps()}>
            Sort
          </button>
          <Menu.Content {...getContentProps()}>
            <Menu.ActionItem value="name" onClick={onClick}>
              Name
            </Menu.ActionItem>
            <Menu.ActionItem value="off" disabled style={{ minWidth: 240 }}>
              Off
            </Menu.ActionItem>
            <Menu.LinkItem value="link" href="#chosen">
              Link
            </Menu.LinkItem>
            <Menu.Submenu
              id="more"
              withTriggerContent="More"
              onSubmenuOpened={onSubmenuOpened}
              onSubmenuClosed={onSubmenuClosed}
            >
              <Menu.ActionItem value="oldest">Oldest</Menu.ActionItem>
              <Menu.ActionItem value="newest">Newest</Menu.ActionItem>
            </Menu.Submenu>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

/**
 * Locators look the element up when they are used, so they can be made here before anything is
 * rendered.
 */
const trigger = page.getByRole('button', { name: 'Sort' });
const item = (name: string) => page.getByRole('menuitem', { name });

/**
 * Compares the whole text of the focused element and tries again for up to 20 seconds, since the
 * focus may move some time after the key.
 */
async function focusedText(text: string) {
  await vi.waitFor(() => expect(document.activeElement?.textContent).toBe(text), 20_000);
}

/**
 * Returns only once the focus has arrived, because the next key goes to whatever element has it
 * then.
 */
async function press(key: string, focused: string) {
  await userEvent.keyboard(key);
  await focusedText(focused);
}

describe('by keyboard', () => {
  // Focuses the trigger without a click, so each of these tests starts with a closed menu.
  beforeEach(async () => {
    await renderInTheme(<Example />);
    (trigger.element() as HTMLElement).focus();
  });

  // ArrowUp on the trigger opens the menu at its last row, More. ArrowDown from there has no row
  // left and goes round to Name, and ArrowUp goes back to More.
  it('opens at either end and goes round', async () => {
    await press('{ArrowUp}', 'More');
    await press('{ArrowDown}', 'Name');
    await press('{ArrowUp}', 'More');
    await press('{Home}', 'Name');
    await press('{End}', 'More');
    await press('l', 'Link');
    await press('{Escape}', 'Sort');
    // Moving between the rows must add no calls: one for the opening and one for the closing.
    expect(onToggle.mock.calls).toEqual([[{ isOpen: true }], [{ isOpen: false }]]);
  });

  // The first press only opens the menu at Name, and the second chooses it. Had the opening press
  // also chosen the row, the list of selections would hold two entries.
  it.each(['{Enter}', ' '])('chooses with %j, once, and gives the focus back', async (key) => {
    await press(key, 'Name');
    await press(key, 'Sort');
    expect(onSelection.mock.calls).toEqual([['name']]);
    expect(onClick).toHaveBeenCalledOnce();
    await expect.element(trigger).toHaveAttribute('aria-expanded', 'false');
  });

  it('reaches disabled rows but never chooses them', async () => {
    await press('{ArrowDown}', 'Name');
    await press('{ArrowDown}', 'Off');
    // Sent without press, as no move of the focus is expected.
    await userEvent.keyboard('{Enter}');
    expect(onSelection).not.toHaveBeenCalled();
    await press('{Tab}', 'Sort');
  });

  it('lets a link follow itself', async () => {
    await press('{ArrowDown}', 'Name');
    await press('l', 'Link');
    // Browsers follow a focused link on Enter but not on Space, so the menu has to activate it for
    // this key.
    await userEvent.keyboard(' ');
    await vi.waitFor(() => expect(location.hash).toBe('#chosen'), 20_000);
    expect(onSelection.mock.calls).toEqual([['link']]);
    // The blank resolves to the present address without its hash, and replacing the entry adds
    // nothing to the history. The next test thus does not start at #chosen.
    history.replaceState(null, '', ' ');
  });

  // ArrowLeft and Escape lead back to the row that opened the submenu, while a choice closes both
  // levels and returns the focus to the outermost trigger.
  it('goes into a submenu and out again, and chooses there', async () => {
    await press('{ArrowUp}', 'More');
    await press('{ArrowRight}', 'Oldest');
    await press('{End}', 'Newest');
    await press('{Home}', 'Oldest');
    await press('n', 'Newest');
    await press('{ArrowLeft}', 'More');
    // Checked at this point because the submenu is opened and closed again below.
    expect(onSubmenuClosed.mock.calls).toEqual([['more']]);
    await press('{Enter}', 'Oldest');
    await press('{Escape}', 'More');
    await press(' ', 'Oldest');
    await press('{ArrowDown}', 'Newest');
    await press('{Enter}', 'Sort');
    expect(onSelection.mock.calls).toEqual([['newest']]);
    await vi.waitFor(() => expect(item('Name').query()).toBeNull(), 20_000);
  });
});

describe('by pointer', () => {
  it('opens without choosing a row, and closes on a choice or a click outside', async () => {
    await renderInTheme(<Example />);
    await trigger.click();
    // After a click the panel itself has the focus, not a row, unlike an opening by key.
    await vi.waitFor(() => expect(document.activeElement?.role).toBe('menu'), 20_000);
    await item('Name').click();
    expect(onSelection.mock.calls).toEqual([['name']]);
    expect(onClick).toHaveBeenCalledOnce();
    await expect.element(trigger).toHaveAttribute('aria-expanded', 'false');
    await vi.waitFor(() => expect(item('Name').query()).toBeNull(), 20_000);

    await trigger.click();
    await expect.element(item('Name')).toBeVisible();
    // The backdrop starts to listen one timer after the click that opened the menu.
    await vi.waitFor(() => {
      // The backdrop may not be there yet, hence the optional call. Each retry sends a fresh click
      // until the trigger reports that the menu is closed.
      page.getByTestId('tvmClickOutsideisActiveLayer').query()?.dispatchEvent(newClick());
      expect(trigger.element()).toHaveAttribute('aria-expanded', 'false');
    }, 20_000);
  });

  it('opens a submenu on its row and closes it on another', async () => {
    await renderInTheme(<Example />);
    await trigger.click();
    await item('More').hover();
    await expect.element(item('Oldest')).toBeVisible();
    expect(onSubmenuOpened.mock.calls).toEqual([['more']]);
    // Moving to another row must close the submenu and also bring the focus to that row.
    await item('Name').hover();
    await vi.waitFor(() => expect(item('Oldest').query()).toBeNull(), 20_000);
    expect(onSubmenuClosed.mock.calls).toEqual([['more']]);
    await focusedText('Name');
  });

  it('leaves the keyboard alone while it rests where the menu appears', async () => {
    await renderInTheme(<Example />);
    await trigger.click();
    // The pointer is not moved after this, so the same row lies under it when the keyboard opens
    // the menu again.
    await item('More').hover();
    await userEvent.keyboard('{Escape}{Escape}');
    await vi.waitFor(() => expect(item('Name').query()).toBeNull(), 20_000);
    await press('{ArrowDown}', 'Name');
    // Proves that the row really is under the pointer. Without this the last assertion could pass
    // merely because the menu appeared elsewhere.
    await expect.poll(() => item('More').element().matches(':hover')).toBe(true);
    await press('{ArrowDown}', 'Off');
    // By the pointer that came to it before.
    expect(onSubmenuOpened).toHaveBeenCalledOnce();
  });
});

// The second click must not undo the first, so the list of toggles holds a single opening before
// the Escape.
it('stays open after a double click on its trigger, and the keyboard is in it', async () => {
  await renderInTheme(<Example />);
  await trigger.dblClick({ delay: 50 });
  await expect.element(item('Name')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.element(item('Name')).not.toBeInTheDocument();
  expect(onToggle.mock.calls).toEqual([[{ isOpen: true }], [{ isOpen: false }]]);
});

it('gives the keyboard back to its trigger when a screen reader has pressed a row', async () => {
  await renderInTheme(<Example />);
  await trigger.click();
  await expect.element(item('Name')).toBeVisible();
  // A call of click() sends a click with no pointer or key events before it, so the menu cannot
  // rely on those to return the focus.
  (item('Name').element() as HTMLElement).click();
  await focusedText('Sort');
  expect(onSelection.mock.calls).toEqual([['name']]);
});

it('slides a submenu into the place of its menu and back', async () => {
  await renderInTheme(<Example slideSubmenu />);
  // Visibility is inherited, so the text of a row tells whether the panel around it is hidden.
  const outer = () => getComputedStyle(page.getByText('Name').element()).visibility;
  (trigger.element() as HTMLElement).focus();
  await press('{ArrowUp}', 'More');
  // The row that leads back comes first.
  await press('{ArrowRight}', 'More');
  await vi.waitFor(() => expect(outer()).toBe('hidden'), 20_000);
  // A hidden panel keeps its layout and can still be measured. Height is left out, because the two
  // panels hold different rows.
  const [outerPlace, place] = ['Name', 'Oldest'].map((row) => {
    const panel = page.getByText(row).element().closest('nav')?.getBoundingClientRect();
    return { x: panel?.x, y: panel?.y, width: panel?.width };
  });
  expect(place).toEqual(outerPlace);
  await press('{ArrowDown}', 'Oldest');
  // In sliding mode Escape leads to the outermost trigger, not to the row More. The outer panel is
  // visible again afterwards, and a second Escape closes it.
  await press('{Escape}', 'Sort');
  await vi.waitFor(() => expect(outer()).toBe('visible'), 20_000);
  await press('{Escape}', 'Sort');
  await vi.waitFor(() => expect(item('Name').query()).toBeNull(), 20_000);
});

it('leaves the keys to a word that is being written in its panel', async () => {
  await renderInTheme(<Example />);
  await trigger.click();
  const panel = page.getByRole('menu');
  await expect.element(panel).toBeVisible();
  const escapeKey = { key: 'Escape', bubbles: true, cancelable: true };
  // Hides the helper of the same name: this one sends a bare keydown to the panel and waits for
  // nothing. The event must bubble to reach React's listener at the root.
  const press = (isComposing: boolean) =>
    panel.element().dispatchEvent(new KeyboardEvent('keydown', { ...escapeKey, isComposing }));
  // While a word is being composed, Escape belongs to the input method and must not close the
  // menu.
  press(true);
  expect(trigger.element()).toHaveAttribute('aria-expanded', 'true');
  press(false);
  await expect.element(trigger).toHaveAttribute('aria-expanded', 'false');
});

it('keeps the panel as wide as its trigger, and rows in the order of the page', async () => {
  const { rerender } = await renderInTheme(<Ordered withMiddle={false} />);
  await trigger.click();
  await vi.waitFor(
    () => expect(page.getByRole('menu').element().getBoundingClientRect().width).toBe(300),
    10_000,
  );
  // Middle is added while the menu is open, later than Last, yet the arrows must find it between
  // the other two. Rows kept in order of arrival would give First, Last, Middle.
  await rerender(<Ordered withMiddle />);
  await press('{ArrowDown}', 'First');
  await press('{ArrowDown}', 'Middle');
  await press('{ArrowDown}', 'Last');
});

/**
 * The trigger has a fixed width of 300 pixels, which the panel is expected to match.
 */
function Ordered({ withMiddle }: { withMiddle: boolean }) {
  return (
    <Menu.Wrapper matchContainingWidth>
      {({ getTriggerProps, getContentProps }) => (
        <>
          <button type="button" style={{ width: 300 }} {...getTriggerProps()}>
            Sort
          </button>
          <Menu.Content {...getContentProps()}>
            <Menu.ActionItem>First</Menu.ActionItem>
            {withMiddle && <Menu.ActionItem>Middle</Menu.ActionItem>}
            <Menu.ActionItem>Last</Menu.ActionItem>
          </Menu.Content>
        </>
      )}
    </Menu.Wrapper>
  );
}

/**
 * A function, not a shared event, so that each retry dispatches a new one.
 */
const newClick = () => new MouseEvent('click', { bubbles: true, cancelable: true });
