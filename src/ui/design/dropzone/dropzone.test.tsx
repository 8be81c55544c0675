/*
 * Checks the dropzone in a real browser: how long a drag counts as active, when a click or key
 * asks for files, and which buttons exist. Drags are dispatched as plain DOM events, whereas
 * clicks and keys go through the browser driver. Class checks are awaited because React may render
 * after the event has returned.
 */
import { expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Info } from '../icons/component-glyphs.ts';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { Dropzone, type DropzoneProps } from './dropzone.tsx';

const zone = page.getByTestId('zone');
const label = page.getByText('Drop files');

function Zone(props: Partial<DropzoneProps>) {
  return (
    <Dropzone
      data-testid="zone"
      label="Drop files"
      errorLabel="Too large"
      pictogram={Info}
      onDrop={() => {}}
      {...props}
    />
  );
}

/**
 * Bubbling lets an event sent to an inner part reach the zone's handlers, and cancelable lets
 * preventDefault show in defaultPrevented. Dispatch is synchronous, so the returned event already
 * carries the result.
 */
function drag(type: string, element: Element) {
  const event = new DragEvent(type, { bubbles: true, cancelable: true });
  element.dispatchEvent(event);
  return event;
}

it('stays active while a drag crosses its parts, until it leaves or drops', async () => {
  const onDragLeave = vi.fn();
  const onDrop = vi.fn();
  await renderInTheme(<Zone onDragLeave={onDragLeave} onDrop={onDrop} />);
  const [outer, inner] = [zone.element(), label.element()];
  const active = 'tvm-Dropzone-container--dragActive';

  // The entered set grows to outer and inner, then shrinks to inner alone, so the zone stays
  // active. Only leaving inner empties it and reports the leave.
  drag('dragenter', outer);
  drag('dragenter', inner);
  drag('dragleave', outer);
  await expect.element(zone).toHaveClass(active);
  expect(onDragLeave).not.toHaveBeenCalled();
  drag('dragleave', inner);
  await expect.element(zone).not.toHaveClass(active);
  expect(onDragLeave).toHaveBeenCalledOnce();

  // No dragleave follows this time: the drop itself has to end the active state.
  drag('dragenter', inner);
  await expect.element(zone).toHaveClass(active);
  expect(drag('dragover', inner).defaultPrevented).toBe(true);
  expect(drag('drop', inner).defaultPrevented).toBe(true);
  await expect.element(zone).not.toHaveClass(active);
  expect(onDrop).toHaveBeenCalledOnce();
});

it('asks for files by click and by key, but not after an error or during an upload', async () => {
  const onClick = vi.fn();
  const { rerender } = await renderInTheme(<Zone onClick={onClick} />);
  // One call comes from this click and one from Enter, whose click on the hidden button bubbles up
  // to the zone.
  await label.click();
  await userEvent.tab();
  await expect.element(page.getByRole('button', { name: 'Select files to upload' })).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  expect(onClick).toHaveBeenCalledTimes(2);

  // The count has to stay at 2 through both blocked states.
  await rerender(<Zone onClick={onClick} isError />);
  await page.getByText('Too large').click();
  await rerender(<Zone onClick={onClick} isUploading uploadProgress={40} />);
  await zone.click();
  expect(onClick).toHaveBeenCalledTimes(2);
  await expect.element(page.getByRole('progressbar')).toHaveAttribute('aria-valuenow', '40');
  // Zero is treated like a missing value, so the bar is indeterminate and states no number.
  await rerender(<Zone isUploading uploadProgress={0} />);
  await expect.element(page.getByRole('progressbar')).not.toHaveAttribute('aria-valuenow');
});

// A visible button replaces the hidden one, or the keyboard would meet two for the same task.
it('has one button for the files', async () => {
  await renderInTheme(<Zone withCTA={<button type="button">Choose</button>} />);
  expect(page.getByRole('button').elements()).toEqual([
    page.getByRole('button', { name: 'Choose' }).element(),
  ]);
});
