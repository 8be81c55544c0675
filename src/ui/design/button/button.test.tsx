/*
 * Checks in a real browser what the buttons promise beyond their looks: focus, roles, disabled
 * behaviour, icon sizes and refused props. Most tests render once, then render again with other
 * props and look at the same element through its locator, which finds it anew by role and name.
 * Assertions that have to wait for the browser or React go through `expect.element` or
 * `vi.waitFor`; plain `expect` reads the page at that moment. Spies on the console are restored at
 * the end of the test that set them.
 */
import { describe, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Check } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Button, type ButtonProps } from './button.tsx';
import { markerSelector } from './button-markers.ts';
import { IconButton } from './icon-button.tsx';
import { ToggleButton, ToggleButtonGroupContext } from './toggle-button.tsx';

describe('Button', () => {
  it('can’t be used while it loads, and keeps its size and its name', async () => {
    const onClick = vi.fn();
    const { rerender } = await renderInTheme(<Button onClick={onClick}>Save</Button>);
    const button = page.getByRole('button', { name: 'Save' });
    const { width } = button.element().getBoundingClientRect();
    // An explicit `disabled={false}` replaces the default that follows `isLoading`, so this checks
    // that loading alone still blocks the button.
    await rerender(
      <Button onClick={onClick} isLoading disabled={false}>
        Save
      </Button>,
    );
    await expect.element(button).toBeDisabled();
    // The hidden label keeps its room and the spinner is out of the flow, so the width must be
    // equal to the pixel.
    expect(button.element().getBoundingClientRect().width).toBe(width);
    // The DOM's own `click()` fires no event on a disabled button, so the handler must stay
    // silent.
    (button.element() as HTMLElement).click();
    expect(onClick).not.toHaveBeenCalled();
  });

  it('has the keyboard again once it has loaded, unless somebody took it', async () => {
    const { rerender } = await renderInTheme(<Button>Save</Button>);
    const button = page.getByRole('button', { name: 'Save' });
    (button.element() as HTMLElement).focus();
    await rerender(<Button isLoading>Save</Button>);
    // The browser takes the focus off a disabled button in its own time. Without this wait the
    // spinner could go before the focus has reached the body, and its return would not be tested.
    await vi.waitFor(() => expect(document.activeElement).toBe(document.body), 20_000);
    await rerender(<Button>Save</Button>);
    await expect.element(button).toHaveFocus();

    // The field stands outside React's tree, so rendering again leaves it and its focus alone.
    const field = document.body.appendChild(document.createElement('input'));
    await rerender(<Button isLoading>Save</Button>);
    field.focus();
    await rerender(<Button>Save</Button>);
    // Waits until the button can take focus again, otherwise the next line would pass before
    // anything could have been stolen.
    await expect.element(button).toBeEnabled();
    expect(document.activeElement).toBe(field);
    field.remove();
  });

  // The first row leaves the size at its default, `medium`, and fails on the size. The second has
  // an allowed size, so only its variant can be the reason.
  it.each<[ButtonProps, string]>([
    [{ variant: 'primary' }, '"large" and "xlarge" sizes'],
    [{ variant: 'transparent', size: 'large' }, 'non-transparent variants'],
  ])('refuses the full width for %j', async (props, message) => {
    // React reports an error thrown while rendering on the console too; the empty spy keeps the
    // expected one out of the output.
    const onError = vi.spyOn(console, 'error').mockImplementation(() => {});
    await expect(renderInTheme(<Button {...props} fullWidth />)).rejects.toThrow(message);
    onError.mockRestore();
  });

  it('is a link with an address, and no link to follow when disabled', async () => {
    const { rerender } = await renderInTheme(
      <Button href="https://example.com/" target="_blank">
        Open
      </Button>,
    );
    const link = page.getByRole('link', { name: 'Open' });
    await expect.element(link).toHaveAttribute('rel', 'noopener noreferrer');
    await rerender(
      <Button href="https://example.com/" disabled>
        Open
      </Button>,
    );
    // The locator still finds the element by its role because a disabled link carries
    // `role="link"`; an anchor without an address has no link role of its own.
    await expect.element(link).not.toHaveAttribute('href');
    await expect.element(link).toHaveAttribute('aria-disabled', 'true');
  });

  it('sets the size of the icons inside and underlines only transparent buttons', async () => {
    const { container } = await renderInTheme(
      <>
        <Button size="small" withIconStart={<UIIcon src={Check} size="large" />} />
        <Button variant="transparent">Undo</Button>
      </>,
    );
    // The icon asks for `large`, yet the small button's 16 pixels win.
    expect(container.querySelector('svg')?.getBoundingClientRect().width).toBe(16);
    const [first, second] = container.querySelectorAll(markerSelector('button'));
    expect(first).not.toHaveClass('tvm-Button--hasUnderline');
    expect(second).toHaveClass('tvm-Button--hasUnderline');
  });
});

it('shows no chevron on a circular icon button and says why', async () => {
  const onError = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { container } = await renderInTheme(
    <IconButton isRounded withDropdownIcon aria-label="Close">
      <UIIcon src={Check} />
    </IconButton>,
  );
  // One `svg` is the icon itself; a chevron would be the second.
  expect(container.querySelectorAll('svg')).toHaveLength(1);
  expect(onError.mock.calls.flat().join()).toContain('non-circular');
  onError.mockRestore();
});

describe('ToggleButton', () => {
  // Reads the attribute at once and does not wait, so call it after the awaited click or render.
  const isPressed = (name: string) =>
    page.getByRole('button', { name }).element().getAttribute('aria-pressed');

  it('keeps its own state until somebody else does', async () => {
    const onSelection = vi.fn();
    const { rerender } = await renderInTheme(
      <ToggleButton aria-label="a" onSelection={onSelection} />,
    );
    await page.getByRole('button').click();
    expect(isPressed('a')).toBe('true');
    expect(onSelection).toHaveBeenLastCalledWith({ isSelected: true, evt: expect.anything() });
    // From here on the prop decides: the click must not leave the button pressed.
    await rerender(<ToggleButton aria-label="a" onSelection={onSelection} isSelected={false} />);
    await page.getByRole('button').click();
    expect(isPressed('a')).toBe('false');
    expect(onSelection).toHaveBeenLastCalledWith({ isSelected: false, evt: expect.anything() });
  });

  // The selection of a group may be one value, a list of values or nothing.
  it.each<[string | string[] | null, string[]]>([
    ['list', ['true', 'false']],
    [
      ['list', 'grid'],
      ['true', 'true'],
    ],
    [null, ['false', 'false']],
  ])('is pressed in a group that selects %j', async (selected, expected) => {
    const onToggleClick = vi.fn();
    await renderInTheme(
      <ToggleButtonGroupContext value={{ isInsideGroup: true, selected, onToggleClick }}>
        <ToggleButton value="list" aria-label="list" />
        <ToggleButton value="grid" aria-label="grid" />
      </ToggleButtonGroupContext>,
    );
    expect([isPressed('list'), isPressed('grid')]).toEqual(expected);
    await page.getByRole('button', { name: 'grid' }).click();
    // The group is told which value was clicked, whether or not that value was selected before.
    expect(onToggleClick).toHaveBeenCalledWith({ value: 'grid', evt: expect.anything() });
  });
});
