/*
 * Checks the breadcrumb in a real browser, since which links are hidden depends on measured
 * widths. The tests cover moving links into the menu and back, choosing hidden places by key, and
 * dragging onto them.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Breadcrumb, type BreadcrumbProps } from './breadcrumb.tsx';

/**
 * A locator looks the button up anew at each use, so it can stand here before anything is
 * rendered.
 */
const more = page.getByRole('button', { name: 'More' });

/**
 * The width is that of the box around the path; the second link takes onChoose as its href.
 */
function Path({
  width,
  onChoose,
  ...props
}: Partial<BreadcrumbProps> & { width: number; onChoose?: (event: unknown) => void }) {
  return (
    <div style={{ width }}>
      <Breadcrumb overflowTriggerProps={{ 'aria-label': 'More' }} {...props}>
        <Breadcrumb.Link href="#root">Root</Breadcrumb.Link>
        <Breadcrumb.Link id="folder" href={onChoose}>
          A folder with a long name
        </Breadcrumb.Link>
        <Breadcrumb.Link href="#parent">Parent folder</Breadcrumb.Link>
        <Breadcrumb.Link isCurrentPath>The place where we are</Breadcrumb.Link>
      </Breadcrumb>
    </div>
  );
}

/** What assistive technology finds on the line. */
const shown = () =>
  [...page.getByRole('link').elements(), ...document.querySelectorAll('nav [aria-current]')].map(
    (element) => element.textContent,
  );

it('moves links into a menu and back as the line gets narrower and wider', async () => {
  const { rerender } = await renderInTheme(<Path width={900} />);
  const all = ['Root', 'A folder with a long name', 'Parent folder', 'The place where we are'];
  // Polls, because the width of the line arrives from an observer after rendering.
  await expect.poll(shown).toEqual(all);
  expect(more.query()).toBeNull();

  // The link after the root is the first to leave.
  await rerender(<Path width={420} />);
  await expect.poll(shown).toEqual(['Root', 'Parent folder', 'The place where we are']);
  await rerender(<Path width={120} alwaysShowRoot />);
  await expect.poll(shown).toEqual(['Root', 'The place where we are']);
  const line = page.getByRole('navigation').element();
  // Two links don't fit here at full width, so this holds only because the last one shrinks.
  expect(line.scrollWidth).toBeLessThanOrEqual(120);
  await rerender(<Path width={120} />);
  await expect.poll(shown).toEqual(['The place where we are']);
  await rerender(<Path width={900} />);
  await expect.poll(shown).toEqual(all);
});

it('leads to hidden places by key, also where a function is the address', async () => {
  const onChoose = vi.fn();
  // A count of 1 leaves just the current place on the line, however wide, so the other three are
  // in the menu.
  await renderInTheme(<Path width={900} linksDisplayed={1} onChoose={onChoose} />);
  await more.click();
  const item = page.getByRole('menuitem', { name: 'A folder with a long name' });
  // The item has the link's own id, not that of the measuring copy.
  await expect.element(item).toHaveAttribute('id', 'folder');
  await expect.element(item).not.toHaveAttribute('href');
  await expect
    .element(page.getByRole('menuitem', { name: 'Parent folder' }))
    .toHaveAttribute('href', '#parent');
  await item.hover();
  // Enter goes to the focused element, so the key has to wait until hovering has moved the focus.
  await expect.element(item).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(onChoose).toHaveBeenCalledOnce(), 20_000);
});

it('opens the menu for what is dragged, and takes drops on hidden places', async () => {
  const onDrop = vi.fn();
  await renderInTheme(
    <Breadcrumb
      linksDisplayed={1}
      overflowTriggerProps={{ 'aria-label': 'More' }}
      overflowEventHandlers={{ onDragEnterTrigger: (open) => open }}
    >
      <Breadcrumb.Link onDrop={onDrop}>Root</Breadcrumb.Link>
      <Breadcrumb.Link isCurrentPath>Here</Breadcrumb.Link>
    </Breadcrumb>,
  );
  // The event must bubble, as React listens at the root of its tree.
  more.element().dispatchEvent(new DragEvent('dragenter', { bubbles: true }));
  const item = page.getByRole('menuitem', { name: 'Root' });
  await expect.element(item).toBeVisible();
  // Being over the item is enough for the highlight, without a dragenter before it.
  item.element().dispatchEvent(new DragEvent('dragover', { bubbles: true }));
  await expect.element(item).toHaveClass('tvm-Breadcrumb-overlfow-item--dragged-over');
  // A drop ends the highlight and reaches the handler that was given to the hidden link.
  item.element().dispatchEvent(new DragEvent('drop', { bubbles: true }));
  await expect.element(item).not.toHaveClass('tvm-Breadcrumb-overlfow-item--dragged-over');
  expect(onDrop).toHaveBeenCalledOnce();
});
