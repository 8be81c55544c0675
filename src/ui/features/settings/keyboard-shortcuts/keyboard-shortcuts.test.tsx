/*
 * Exercises the shortcuts tab with real key presses in a browser, on top of a fake settings
 * service. What the page writes lands in stored and is sent back through changes, as the page
 * expects of the service. Most tests begin with edit(), which opens the editor of Quick search and
 * waits until recording has begun; then they press keys and look at stored, the focus or the
 * notices. The state is shared by the module, so beforeEach sets it back.
 */
import { MemoryRouter } from 'react-router';
import { BehaviorSubject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { startTestProcess } from '#runtime/test-process.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { Tab } from './tab.tsx';

const patience = { timeout: 20_000 };
const defaults = { appShortcut: '', persistentAppShortcut: 'Control+Alt+V' };
let stored: Record<string, unknown> = {};
let isDiskFull = false;
/**
 * Replays its latest value to a new listener, so a test can set the present keys before it renders
 * the tab.
 */
const changes = new BehaviorSubject<Record<string, unknown>>({});
startTestProcess().provide('settings', {
  listenForSettings: () => changes as never,
  set: async (key, value) => {
    if (isDiskFull) throw new Error('ENOSPC');
    stored[key] = value;
    // Passes on the changed key alone, not the whole of the settings.
    changes.next({ [key]: value });
  },
});

beforeEach(() => {
  stored = {};
  isDiskFull = false;
  changes.next(defaults);
});

/**
 * The second input gives the focus somewhere to go outside the editor.
 */
async function edit() {
  const screen = await renderInTheme(
    <MemoryRouter>
      <Tab />
      <input aria-label="Elsewhere" />
    </MemoryRouter>,
  );
  await screen.getByRole('button', { name: /^Edit Quick search/ }).click();
  const field = screen.getByRole('textbox', { name: /Type a keyboard shortcut for Quick search/ });
  await expect.element(field).toHaveFocus();
  // Opening the editor switches the global shortcuts off. Keys pressed before that has been stored
  // might come too early.
  await vi.waitFor(() => expect(stored.disableGlobalShortcut).toBe(true), patience);
  const save = screen.getByRole('button', { name: 'Save keyboard shortcut' });
  return { screen, field, save };
}

test('a second letter is refused, and neither that nor another notice ends the recording', async () => {
  const { screen, field, save } = await edit();
  await userEvent.keyboard('{Shift>}a{/Shift}b');
  await expect.element(screen.getByText('Only one letter permitted')).toBeVisible();
  // The refused b has not wiped out Shift and A, which the Control pressed below completes.
  expect(document.querySelector('form')?.textContent).toContain('Shift');
  showSnackbar({ title: 'Something else', buttons: [{ label: 'Undo', onClick: () => {} }] });
  await expect.element(screen.getByRole('button', { name: 'Undo' })).toBeVisible();
  await expect.element(field).toHaveFocus();
  await userEvent.keyboard('{Control>}{/Control}');
  await expect.element(save).toBeEnabled();
  await userEvent.keyboard('{Enter}');
  // Control was pressed last and still comes first: keys are put in the written order, not that of
  // pressing.
  await vi.waitFor(() => expect(stored.appShortcut).toBe('Control+Shift+A'), patience);
  await vi.waitFor(() => expect(stored.disableGlobalShortcut).toBe(false), patience);
  await expect.element(screen.getByRole('button', { name: /^Edit Quick search/ })).toHaveFocus();
});

test('keys that lead through the editor are not recorded, and a combination is said once', async () => {
  const { screen, field } = await edit();
  // Without keys the save button is disabled, so Tab passes over it; Shift and Tab then lead back
  // to the field. Neither may be left behind as part of the combination.
  await userEvent.keyboard('{Tab}{Shift>}{Tab}{/Shift}');
  await expect.element(field).toHaveFocus();
  // Now the keys are valid and the save button can take the focus, so the second Tab is needed to
  // reach the reset.
  await userEvent.keyboard('{Control>}{Alt>}k{/Alt}{/Control}{Tab}{Tab}');
  const said = () => document.querySelector('[aria-live="polite"]:not([role])')?.textContent;
  await vi.waitFor(() => expect(said()).toBe('Ctrl Alt K'), patience);
  await expect.element(screen.getByRole('button', { name: /^Reset/ })).toHaveFocus();
  // Pressed on the reset button, the space bar is a click and no key to record.
  await userEvent.keyboard(' ');
  await vi.waitFor(() => expect(stored.appShortcut).toBe('Control+Alt+Space'), patience);
});

test('Enter brings back the present keys, and says what others lack', async () => {
  changes.next({ appShortcut: 'Control+Alt+P' });
  const { screen, field } = await edit();
  await userEvent.keyboard('{Enter}');
  const keys = () => field.element().closest('form')?.textContent;
  await vi.waitFor(() => expect(keys()).toMatch(/Ctrl.*Alt.*P/), patience);
  await userEvent.keyboard('{Enter}');
  await expect.element(field).toHaveFocus();
  // Two buttons bear this name while keys are shown: the one around the keys and the one with the
  // cross. The last is the cross.
  await screen.getByRole('button', { name: 'Cancel editing Quick search' }).last().click();

  await screen.getByRole('button', { name: /^Edit Quick search/ }).click();
  await userEvent.keyboard('{Shift>}a{/Shift}{Enter}');
  await expect.element(screen.getByText('Missing modifier key')).toBeVisible();
  // The keys set at the start went through changes and not through the service, so stored shows
  // that nothing was saved.
  expect(stored.appShortcut).toBeUndefined();
});

test('keys of the other window are refused, and the next ones taken; the reset brings back the default ones', async () => {
  changes.next({ appShortcut: 'Control+Alt+P' });
  const { screen, field } = await edit();
  // These are the default keys of persistentAppShortcut.
  await userEvent.keyboard('{Control>}{Alt>}v{/Alt}{/Control}{Enter}');
  const text = 'This shortcut is already used by Open desktop app';
  await expect.element(screen.getByText(text)).toBeVisible();
  await expect.element(field).toHaveFocus();
  // The refused keys needn't be cleared by hand: the next press starts a new combination.
  await userEvent.keyboard('{Control>}{Alt>}j{/Alt}{/Control}{Enter}');
  await vi.waitFor(() => expect(stored.appShortcut).toBe('Control+Alt+J'), patience);
  await screen.getByRole('button', { name: /^Edit Quick search/ }).click();
  await screen.getByRole('button', { name: 'Reset to default shortcut' }).click();
  await vi.waitFor(() => expect(stored.appShortcut).toBe('Control+Alt+Space'), patience);
});

test('a modifier counts that was let go in another window before, and seems to repeat', async () => {
  const { field } = await edit();
  const control = { key: 'Control', keyCode: 17, repeat: true, bubbles: true };
  // Sent straight to the field because a keyboard command could not mark its first press as a
  // repeat. It bubbles to the form, which does the recording.
  field.element().dispatchEvent(new KeyboardEvent('keydown', control));
  await userEvent.keyboard('j{Enter}');
  await vi.waitFor(() => expect(stored.appShortcut).toBe('Control+J'), patience);
});

test('keys that can’t be stored stay, for another try', async () => {
  const { screen, field, save } = await edit();
  // Set after edit(), since opening the editor has to store disableGlobalShortcut first.
  isDiskFull = true;
  await userEvent.keyboard('{Control>}{Alt>}j{/Alt}{/Control}{Enter}');
  await expect.element(screen.getByText(/Something went wrong/)).toBeVisible();
  await expect.element(field).toHaveFocus();
  isDiskFull = false;
  await expect.element(save, patience).toBeEnabled();
  // Enter is pressed again on each round until the keys are stored.
  await vi.waitFor(async () => {
    await userEvent.keyboard('{Enter}');
    expect(stored.appShortcut).toBe('Control+Alt+J');
  }, patience);
});

test('whoever goes elsewhere has not changed anything', async () => {
  const { screen, field } = await edit();
  await userEvent.keyboard('{Control>}p{/Control}');
  await screen.getByRole('textbox', { name: 'Elsewhere' }).click();
  await expect.element(field).not.toBeInTheDocument();
  await expect.element(screen.getByRole('textbox', { name: 'Elsewhere' })).toHaveFocus();
  // Control and P were recorded, but leaving the editor doesn't save them.
  expect(stored.appShortcut).toBeUndefined();
});

test('without a display only the keys of the page are listed', async () => {
  vi.stubGlobal('IS_WITHOUT_DISPLAY', true);
  const screen = await renderInTheme(
    <MemoryRouter>
      <Tab />
    </MemoryRouter>,
  );
  await expect.element(screen.getByText('Search', { exact: true })).toBeVisible();
  expect(screen.getByRole('button', { name: /^Edit/ }).query()).toBeNull();
  vi.unstubAllGlobals();
});
