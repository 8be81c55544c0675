/*
 * Tests the viewer's controls in a real browser page: the slideshow's duration lock and floating
 * controls, hiding and showing the tools, and the arrow keys. Each test renders into a viewer
 * whose host clients are mocks or left out, then acts by role and label as a user would. What
 * reaches the host is checked on the mocks, and what the user sees on the page.
 */
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { KeyboardBindings } from '../keys/keybinding-registry.tsx';
import { PreviewKeys } from '../keys/preview-keys.tsx';
import { PreviewType } from '../state/preview-type.ts';
import { renderInViewer } from '../testing/render-in-viewer.tsx';
import { ViewerState } from '../testing/viewer-state.tsx';
import { HideToolbarButton } from './floating-tools.tsx';
import { PreviewContent } from './preview-content.tsx';
import { SlideShowButton } from './slideshow-button.tsx';
import { SlideshowControls } from './slideshow-controls.tsx';
import { isSlideshowActiveAtom, isSlideshowDurationLockedAtom } from './tools-state.ts';

// Before the next test: that the screen is no longer full is told late, and ends any slideshow.
test('a host can lock the time that a slideshow stays at a file', async () => {
  const duration = page.getByRole('button', { name: 'Duration Dropdown menu' });
  // The slideshow is switched on through the state directly, so the lock is the one thing that
  // differs between the two renders.
  const show = (isLocked: boolean) => [
    <ViewerState key="active" of={isSlideshowActiveAtom} is={true} />,
    <ViewerState key="lock" of={isSlideshowDurationLockedAtom} is={isLocked} />,
    <SlideshowControls key="controls" previewType={PreviewType.Image} />,
  ];
  const view = await renderInViewer(show(false));
  await expect.element(duration).toBeEnabled();
  // Without this, two duration buttons could be on the page and the locator would no longer point
  // to just one.
  await view.unmount();
  await renderInViewer(show(true));
  await expect.element(duration).toBeDisabled();
});

test('a slideshow floats its controls over the preview until it is left', async () => {
  // Given as the host's navigation client, so the flip is seen as a call and no other file has to
  // load.
  const flipToNextSlideshowFile = vi.fn();
  await renderInViewer(
    <PreviewContent>
      <SlideShowButton previewType={PreviewType.Image} />
      <SlideshowControls previewType={PreviewType.Error} />
    </PreviewContent>,
    { clients: { navigationClient: { flipToNextSlideshowFile } } },
  );
  await page.getByRole('button', { name: 'Slideshow' }).click();
  await page.getByRole('button', { name: 'Navigate to the next slideshow file' }).click();
  expect(flipToNextSlideshowFile).toHaveBeenCalledOnce();
  // A file that can't be shown has no time of its own.
  await expect.element(page.getByRole('button', { name: 'Duration Dropdown menu' })).toBeDisabled();
  // The button to start a slideshow is back once the slideshow has been left.
  await page.getByRole('button', { name: 'Exit slideshow' }).click();
  await expect.element(page.getByRole('button', { name: 'Slideshow' })).toBeVisible();
});

test('hidden tools leave a button that brings them back, and the host remembers', async () => {
  // Stands for the host's memory of the choice.
  const setHiddenState = vi.fn();
  const ui = {
    setHiddenState,
    // Fills in the rest of the client's ui. The test doesn't look at it.
    setLineNumbersAreHidden: () => {},
    toolsAreHiddenInFullscreen: () => false,
  };
  await renderInViewer(
    <PreviewContent>
      <HideToolbarButton />
    </PreviewContent>,
    { clients: { preferencesClient: { ui } } },
  );
  await page.getByRole('button', { name: 'Hide toolbar' }).click();
  // One click has to do both: tell the host here, and put the "Show tools" button on the page for
  // the next step.
  expect(setHiddenState).toHaveBeenCalledWith({ isHidden: true });
  await page.getByRole('button', { name: 'Show tools' }).click();
  await expect.element(page.getByRole('button', { name: 'Hide toolbar' })).toBeVisible();
});

test('keys flip through files, but not for who writes or edits', async () => {
  const flipToNextFile = vi.fn();
  // The first of two files, so there is a next one to flip to and none before it.
  const files = { file_collection_context: { file_index: 0, parent_files_count: 2 } };
  const keys = (
    <PreviewKeys key="keys" fileMetadata={{ file_name: 'a.png', ...files }} isEditing={false} />
  );
  const host = { clients: { navigationClient: { flipToNextFile } } };
  const view = await renderInViewer([keys, <input key="field" aria-label="Field" />], host);
  // The left arrow must not count as a flip forward, so two presses give one call.
  await userEvent.keyboard('{ArrowRight}{ArrowLeft}');
  expect(flipToNextFile).toHaveBeenCalledOnce();
  // With the focus in a text field the arrow belongs to the text.
  await page.getByRole('textbox').click();
  await userEvent.keyboard('{ArrowRight}');
  await view.unmount();
  await renderInViewer(
    [keys, <KeyboardBindings key="own" name="editor" keyboardBindings={[]} scope />],
    host,
  );
  // Now an editor's own key scope is there. It binds nothing, yet the arrow must not get through
  // to the preview.
  await userEvent.keyboard('{ArrowRight}');
  // The mock counts over the whole test: the one call is still the very first press, so neither
  // the field nor the editor's scope let another through.
  expect(flipToNextFile).toHaveBeenCalledOnce();
});
