/*
 * Runs the main window's layout in a real browser around a small test page, and checks what
 * depends on focus, scrolling and the width of the window. Each test opens the layout at /stacks
 * through an in-memory router, then acts on it with clicks, keys and changes of the viewport. The
 * page prints its own address, which is how the tests see whether Escape or a click has led
 * somewhere. It also holds the fields, the dialog and the button for the side panel that the cases
 * need.
 */
import { MemoryRouter, Route, Routes, useLocation, useNavigate } from 'react-router';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Modal } from '#ui/design/modal/modal.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { MainLayout } from './main-layout.tsx';
import { useCorvaneSidePanel } from './state/side-panel.ts';

/**
 * Given to the waits that poll plain DOM values through vi.waitFor.
 */
const patience = { timeout: 20_000 };

// Some tests narrow the window, so each one has to start from the wide form again.
beforeEach(() => page.viewport(1280, 800));

/**
 * Taller than the viewport, so that the main element has something to scroll. The output element
 * has the role "status", by which the tests find the address, and the search "?dialog" is what
 * opens the modal.
 */
function Page() {
  const { pathname, search } = useLocation();
  const navigate = useNavigate();
  const { openCorvaneSidePanel } = useCorvaneSidePanel();
  return (
    <div style={{ height: 3000 }}>
      <output>{pathname + search}</output>
      <input aria-label="Text" />
      <input type="checkbox" aria-label="Switch" />
      <button type="button" onClick={() => navigate('?more')} style={{ marginTop: 2000 }}>
        More
      </button>
      <button
        type="button"
        onClick={() => openCorvaneSidePanel({ title: 'Brief', content: <Brief /> })}
      >
        Show
      </button>
      <span data-testid="placed" style={{ position: 'absolute' }} />
      <Modal open={search === '?dialog'}>A question</Modal>
    </div>
  );
}

function Brief() {
  return (
    <>
      All about it
      <input aria-label="Question" />
    </>
  );
}

/**
 * The catch-all route shows the same page at every address, so going home changes the printed path
 * but not what is rendered.
 */
const open = (path: string) =>
  renderInTheme(
    <MemoryRouter initialEntries={[path]}>
      <Routes>
        <Route element={<MainLayout />}>
          <Route path="*" element={<Page />} />
        </Route>
      </Routes>
    </MemoryRouter>,
  );

test('escape leads home, but not out of a text or from behind a dialog', async () => {
  const screen = await open('/stacks');
  const place = screen.getByRole('status');
  await screen.getByRole('textbox', { name: 'Text' }).click();
  await userEvent.keyboard('{Escape}');
  await expect.element(place).toHaveTextContent('/stacks');
  // A checkbox is an input too, but Escape means nothing to it, so the selector in the layout
  // leaves it out and the key leads home.
  await screen.getByRole('checkbox', { name: 'Switch' }).click();
  await userEvent.keyboard('{Escape}');
  await expect.element(place).toHaveTextContent('/');
  // A second layout beside this one would listen for Escape on the same document, and its output
  // would be the first that querySelector finds.
  await screen.unmount();

  const other = await open('/stacks?dialog');
  await expect.element(other.getByRole('dialog')).toBeVisible();
  // Sent to the body, the event has a target outside the dialog. What must hold it back is the
  // class that an open modal puts on the body, not the check of the target's ancestors.
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  expect(document.querySelector('output')?.textContent).toBe('/stacks?dialog');
});

test('each navigation begins at the top of the page', async () => {
  const screen = await open('/stacks');
  const main = screen.getByRole('main').element();
  // Or the window itself could scroll, and never back.
  expect((screen.getByTestId('placed').element() as HTMLElement).offsetParent).toBe(main);
  // The button below changes the search and not the path. The layout scrolls up on any new
  // location, so this counts as a navigation as well.
  main.scrollTo(0, 1500);
  await screen.getByRole('button', { name: 'More' }).click();
  await vi.waitFor(() => expect(main.scrollTop).toBe(0), patience);
});

test('the side panel stands beside the page, or over it in a narrow window', async () => {
  const screen = await open('/stacks');
  await screen.getByRole('button', { name: 'Show' }).click();
  const panel = screen.getByRole('complementary', { name: 'Brief' });
  await expect.element(panel.getByText('All about it')).toBeVisible();
  // The same content changes its role with the width: a complementary region beside the page
  // becomes a dialog over it.
  await page.viewport(700, 800);
  const drawer = screen.getByRole('dialog', { name: 'Brief' });
  await drawer.getByRole('button', { name: 'Collapse' }).click();
  await expect.element(drawer).not.toBeInTheDocument();
});

test.each(['a field in it', 'the page'])(
  'escape closes the side panel before it leads home, from %s',
  async (place) => {
    const screen = await open('/stacks');
    const show = screen.getByRole('button', { name: 'Show' });
    await show.click();
    const panel = screen.getByRole('complementary', { name: 'Brief' });
    await expect.element(panel).toBeVisible();
    // The two cases differ in where focus is when the key is pressed: in a text field of the
    // panel, or still on the button that opened it.
    if (place !== 'the page') await panel.getByRole('textbox', { name: 'Question' }).click();
    await userEvent.keyboard('{Escape}');
    await expect.element(panel).not.toBeInTheDocument();
    await expect.element(screen.getByRole('status')).toHaveTextContent('/stacks');
    // Focus has to come back to the button. Were it lost in a text field, the next Escape would
    // belong to that field and not lead home.
    await expect.element(show).toHaveFocus();
    await userEvent.keyboard('{Escape}');
    await expect.element(screen.getByRole('status')).not.toHaveTextContent('stacks');
  },
);

test('the navigation gives way to the page: whole, its icons, a bar', async () => {
  const screen = await open('/stacks');
  // Measured anew at each call, because the viewport changes between the checks.
  const main = () => screen.getByRole('main').element().getBoundingClientRect();
  const navigation = screen.getByRole('navigation');
  const expand = screen.getByRole('button', { name: 'Expand navigation' });
  await expect.element(navigation.getByText('Home')).toBeVisible();
  await page.viewport(700, 800);
  await expect.element(navigation.getByText('Home')).not.toBeInTheDocument();
  // Of 700 pixels the navigation may keep less than 60, which is room for icons but not for their
  // names.
  expect(main().width).toBeGreaterThan(640);

  // What a page of 960 pixels has at 400 %.
  await page.viewport(240, 400);
  // The full width means that the bar stands above the page and takes nothing from its side.
  await vi.waitFor(() => expect(main().width).toBe(240), patience);
  await expand.click();
  const drawer = screen.getByRole('dialog', { name: 'Havlund Vesk' });
  await userEvent.keyboard('{Escape}');
  await expect.element(drawer).not.toBeInTheDocument();
  await expect.element(expand).toHaveFocus();
  // The drawer is opened twice because it has two ways to close: Escape, which gives focus back to
  // the button, and a choice in it, which also navigates.
  await expand.click();
  await drawer.getByRole('button', { name: 'Home' }).click();
  await expect.element(drawer).not.toBeInTheDocument();
  await expect.element(screen.getByRole('status')).toHaveTextContent('/');
});
