/*
 * Renders the extension section against fake settings and compose services and checks both
 * directions: a click reaches the service, and a change in the service reaches the switch. The two
 * fakes push what they are given back through their streams, as the switches show the service's
 * state and not the click itself.
 */
import { BehaviorSubject, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AssistActionSettings } from '#services/compose/contract.ts';
import type { Settings } from '#services/settings/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { ExtensionSection } from './extension-section.tsx';

/**
 * A behavior subject hands its current value to new subscribers, so the section has settings from
 * the start.
 */
const settings = new BehaviorSubject<Partial<Settings>>({ extensionTellsOfSharedStacks: false });
/**
 * A plain subject has no first value. The first state of the action bar comes from
 * getAllAssistActionSettings instead.
 */
const actionSettings = new Subject<AssistActionSettings>();
const main = startTestProcess();
main.provide('settings', {
  listenForSettings: () => settings as never,
  // Replaces the whole value with the one key just set, which is why the test below can compare
  // with that key alone.
  set: async (key, value) => settings.next({ [key]: value }),
});
main.provide('compose', {
  getAllAssistActionSettings: async () => ({
    actionSettings: {},
    actionBarSettings: {},
    perTabSettings: {},
  }),
  assistActionSettingsObservable: () => actionSettings,
  saveAssistActionBarSetting: async (actionBarSettings) =>
    actionSettings.next({ actionSettings: {}, actionBarSettings, perTabSettings: {} }),
});

test('each switch is kept where the extension looks, and shows how it stands there', async () => {
  const screen = await renderInTheme(<ExtensionSection />);
  const told = screen.getByRole('switch', {
    name: 'Notify me when someone shares a Stack with me',
  });
  await expect.element(told).not.toBeChecked();
  const stacks = screen.getByRole('switch', { name: 'Create Stack from tabs' });
  const actions = screen.getByRole('switch', { name: 'Quick actions' });
  for (const row of [stacks, actions]) {
    // Neither has a stored value yet, and a missing value counts as on.
    await expect.element(row).toBeChecked();
    await row.click();
    await expect.element(row).not.toBeChecked();
  }
  await vi.waitFor(() => expect(settings.value).toEqual({ extensionOffersStackFromTabs: false }));
  // Changed elsewhere, such as by the extension itself.
  settings.next({ extensionTellsOfSharedStacks: true });
  await expect.element(told).toBeChecked();

  // No context is provided, so the new-tab row has a button that opens an explanation in place of
  // a switch.
  await screen.getByRole('button', { name: 'Turn off' }).click();
  await expect.element(screen.getByRole('img')).toBeVisible();
});
