/*
 * Checks which action a keydown runs in one group of the keymap, and whether the event is then
 * kept from the page. In the table and the "/" test, press fires the event at an element and hands
 * it to the dispatcher with handlers that only record their names. The last test calls the
 * dispatcher directly, with a handler that throws.
 */
import { expect, it } from 'vitest';
import { dispatchKeyboardShortcut } from './dispatch-keyboard-shortcut.ts';
import { buildKeymaps, type KeyboardPlatform } from './keymaps.ts';

/** What the keys run in a group of the keymap, and whether the page keeps them. */
function press(
  init: KeyboardEventInit,
  group: 'typeahead' | 'resultItem' | 'common',
  { platform, hasControlKeys = true, target = document.body }: Surroundings = {},
) {
  // Holds names in the order the handlers ran, so a key that ran two actions would fail the
  // comparison too.
  const calls: string[] = [];
  // The fallback is for the keymap alone: without a platform the dispatcher still gets undefined,
  // which is the case of a browser.
  const keymap = buildKeymaps(platform ?? 'win32', hasControlKeys)[group];
  const handlers = Object.fromEntries(
    Object.keys(keymap).map((name) => [name, () => void calls.push(name)]),
  );
  // Unless the event is cancelable, preventDefault does nothing and each result would end in "left
  // to the page".
  const event = new KeyboardEvent('keydown', { ...init, bubbles: true, cancelable: true });
  // Dispatching from a listener gives the event its target, which is null before that. The
  // listener goes after one event because document.body is shared between calls.
  target.addEventListener(
    'keydown',
    () => dispatchKeyboardShortcut<string>(event, keymap, handlers, platform),
    { once: true },
  );
  target.dispatchEvent(event);
  return event.defaultPrevented ? calls : [...calls, 'left to the page'];
}

interface Surroundings {
  platform?: KeyboardPlatform;
  hasControlKeys?: boolean;
  target?: HTMLElement;
}

const mac = { platform: 'darwin' } as const;
const windows = { platform: 'win32' } as const;
const none = ['left to the page'];

// Modifiers have to match exactly: on darwin command+s is summarize, and only command+control+s is
// commitSearchIntent. With hasControlKeys false, moveDown is bound to the arrow alone, so
// Control+N finds nothing.
it.each<[KeyboardEventInit, 'typeahead' | 'resultItem', Surroundings, string[]]>([
  [{ key: 's', metaKey: true, ctrlKey: true }, 'typeahead', mac, ['commitSearchIntent']],
  [{ key: 's', altKey: true, ctrlKey: true }, 'typeahead', windows, ['commitSearchIntent']],
  [{ key: 'P', shiftKey: true, metaKey: true }, 'resultItem', mac, ['preview']],
  [{ key: 'n', ctrlKey: true }, 'resultItem', mac, ['moveDown']],
  [{ key: 'n', ctrlKey: true }, 'resultItem', { ...mac, hasControlKeys: false }, none],
  [{ key: 'Control', ctrlKey: true }, 'resultItem', windows, none],
  [{ key: 'Enter', isComposing: true }, 'typeahead', windows, none],
  // In a browser the names are its own, and none of ours is spelt so.
  [{ key: 'Enter' }, 'typeahead', {}, none],
])('%o in %s with %o', (keys, group, surroundings, result) => {
  expect(press(keys, group, surroundings)).toEqual(result);
});

it('"/" is typed where text is typed, and leads to the search elsewhere', () => {
  const field = document.createElement('input');
  document.body.append(field);
  expect(press({ key: '/' }, 'common', { ...windows, target: field })).toEqual(none);
  expect(press({ key: '/' }, 'common', windows)).toEqual(['focusOmnibox']);
  field.remove();
});

it('a handler that fails harms nobody', () => {
  const keymap = buildKeymaps('win32', false).resultItem;
  const event = new KeyboardEvent('keydown', { key: 'Enter', cancelable: true });
  const launch = () => {
    throw new Error('gone');
  };
  // An error that got out of the dispatcher would end the test here; the key still counts as
  // handled.
  dispatchKeyboardShortcut(event, keymap, { launch }, 'win32');
  expect(event.defaultPrevented).toBe(true);
});
