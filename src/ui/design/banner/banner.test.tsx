/*
 * Renders both banners in a real browser and checks what a user or a stylesheet would meet: the
 * icon, the role, the close button and where things stand. Icons are looked up by readable class
 * names, so the tests depend on a module-wide switch that is put back after each one. The layout
 * tests compare measured boxes instead of styles.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { setHumanReadableAttributes } from '../element/readable-attributes.ts';
import { Info } from '../icons/component-glyphs.ts';
import { PictogramIcon } from '../icons/pictogram-icon.tsx';
import { UIIcon } from '../icons/ui-icon.tsx';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Banner, type BannerProps } from './banner.tsx';
import { SystemBanner, type SystemBannerProps } from './system-banner.tsx';

// One test turns readable names off and others spy on `console.error`; without this, both would
// leak into the tests that follow.
afterEach(() => {
  setHumanReadableAttributes(true);
  vi.restoreAllMocks();
});

describe('Banner', () => {
  // Each row holds the name of the case, the props, and the class expected on the icon, or null
  // for no icon.
  it.each<[string, BannerProps, string | null]>([
    ['none for a neutral one', {}, null],
    ['the icon of the type', { type: 'alert' }, 'tvm-UIIcon'],
    ['none when not wanted', { type: 'alert', withLeftIcon: false }, null],
    ['a given icon', { withLeftIcon: <UIIcon src={Info} /> }, 'tvm-UIIcon'],
    ['no picture for a neutral one', { variant: 'rich' }, null],
    ['the picture of the type', { variant: 'rich', type: 'attention' }, 'tvm-PictogramIcon'],
    ['no picture', { variant: 'rich', type: 'attention', withLeftPictogram: null }, null],
    [
      'a given picture',
      { variant: 'rich', withLeftPictogram: <PictogramIcon src={Info} /> },
      'tvm-PictogramIcon',
    ],
  ])('has before its message: %s', async (_, props, expected) => {
    const complain = vi.spyOn(console, 'error');
    const { container } = await renderInTheme(<Banner {...props}>text</Banner>);
    // The child selector makes sure that the svg stands directly in the wrapper, and null also
    // covers a wrapper that isn't rendered at all.
    const icon = container.querySelector('.tvm-Banner-icon > svg');
    if (expected) expect(icon).toHaveClass(expected);
    else expect(icon).toBeNull();
    // The given icons are of the right component, so the type check must stay silent.
    expect(complain).not.toHaveBeenCalled();
  });

  it('shows a wrong icon all the same, and complains', async () => {
    // Silenced, because the complaint is expected here.
    const complain = vi.spyOn(console, 'error').mockImplementation(() => {});
    await renderInTheme(<Banner withLeftIcon={<b>!</b>}>text</Banner>);
    await expect.element(page.getByText('!')).toBeVisible();
    expect(complain).toHaveBeenCalledWith(
      'tvm-components:',
      'The Banner component only accepts `<UIIcon />` in the `withLeftIcon` prop.',
    );
  });

  it('asks to be closed, with or without readable names', async () => {
    setHumanReadableAttributes(false);
    const onRequestClose = vi.fn();
    const { container } = await renderInTheme(
      <Banner type="alert" withCloseButton="Close" onRequestClose={onRequestClose}>
        <Banner.Message>text</Banner.Message>
      </Banner>,
    );
    await page.getByRole('button', { name: 'Close' }).click();
    expect(onRequestClose).toHaveBeenCalledOnce();
    // The optional hyphen catches class names such as `tvm-Banner-close` as well as the test id
    // `tvmBannerCloseButton`.
    expect(container.innerHTML).not.toMatch(/tvm-?Banner/);
  });
});

describe('SystemBanner', () => {
  // `props` is spread last, so a case can replace the close button. The fixed width around the
  // banner decides whether its content wraps.
  async function renderBanner(props: SystemBannerProps, width = 700) {
    await renderInTheme(
      <div style={{ width }}>
        <SystemBanner
          data-testid="banner"
          withCloseButton={<SystemBanner.CloseButton aria-label="Close" />}
          {...props}
        >
          <span>message</span>
        </SystemBanner>
      </div>,
    );
  }

  // After the props come the expected role, whether there is an icon, and whether it can be
  // closed. The warning and the alert turn the accessory off and still have it, and a given role
  // wins over the one from the tone.
  it.each<[SystemBannerProps, string | null, boolean, boolean]>([
    [{ tone: 'attention', withAccessory: false }, null, false, true],
    [{ tone: 'success' }, null, true, true],
    [{ tone: 'warning', withAccessory: false }, 'alert', true, true],
    [{ tone: 'alert', withAccessory: false }, 'alert', true, false],
    [{ tone: 'alert', role: 'status' }, 'status', true, false],
  ])('follows its tone: %o', async (props, role, hasIcon, canClose) => {
    await renderBanner(props);
    expect(page.getByTestId('banner').element().getAttribute('role')).toBe(role);
    expect(page.getByTestId('tvmSystemBannerAccessoryIcon').query() !== null).toBe(hasIcon);
    expect(page.getByRole('button', { name: 'Close' }).query() !== null).toBe(canClose);
  });

  const action = <button type="button">Action</button>;

  // The last two values are the width and whether the actions stand beside the message. The second
  // row shows that a title alone doesn't force wrapping when there are actions. In the last row a
  // box of 200 pixels for the actions leaves too little of the 300 for the title.
  it.each<[string, SystemBannerProps, number, boolean]>([
    ['there is room', { withActions: action }, 700, true],
    ['there is a title', { withActions: action, withTitle: 'Title' }, 700, true],
    ['it should wrap', { withActions: action, shouldWrap: true }, 700, false],
    [
      'there is no room',
      { withActions: <div style={{ width: 200 }}>{action}</div>, withTitle: 'A long title' },
      300,
      false,
    ],
  ])(
    'puts the actions beside the message or below it when %s',
    async (_, props, width, isBeside) => {
      await renderBanner(props, width);
      const message = page.getByText('message').element().getBoundingClientRect();
      const button = page.getByRole('button', { name: 'Action' }).element().getBoundingClientRect();
      // The button shares the row if it begins above the lower edge of the message.
      expect(button.top < message.bottom).toBe(isBeside);
      const banner = page.getByTestId('banner').element().getBoundingClientRect();
      const close = page.getByRole('button', { name: 'Close' });
      // Tried repeatedly, because the close button moves only after the banner has measured its
      // rows. The banner's own box can be read once beforehand, as that measurement doesn't change
      // its size.
      await vi.waitFor(() => {
        const { top, bottom } = close.element().getBoundingClientRect();
        // In a single row the middles of button and banner agree to within a pixel; otherwise the
        // button stays near the top.
        const isCentred = Math.abs((top + bottom) / 2 - (banner.top + banner.bottom) / 2) < 1;
        expect(isCentred).toBe(isBeside);
      }, 20_000);
    },
  );
});
