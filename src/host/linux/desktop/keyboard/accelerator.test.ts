/*
 * Checks accelerators in three tables: how a parsed text is labelled, which texts are refused, and
 * which key events match. The helper throws on a text that doesn't parse, so a wrong row fails
 * with that text in its error.
 */
import { expect, test } from 'vitest';
import { acceleratorLabel, isPressed, parseAccelerator } from './accelerator.ts';

const accelerator = (text: string) => {
  const parsed = parseAccelerator(text);
  if (!parsed) throw new Error(`${text} is no accelerator`);
  return parsed;
};

// Labels have a fixed order of modifiers, whatever the text's order. In "Ctrl++" the last plus is
// read as the key, as if it were "Ctrl+Plus".
test.each([
  ['CommandOrControl+Alt+Space', 'Ctrl+Alt+Space'],
  ['shift+cmdorctrl+p', 'Ctrl+Shift+P'],
  ['Super+f12', 'Super+F12'],
  ['Ctrl++', 'Ctrl++'],
  ['Control+Plus', 'Ctrl++'],
  ['Control+,', 'Ctrl+,'],
  ['Esc', 'Esc'],
])('%s is shown as %s', (text, label) => {
  expect(acceleratorLabel(accelerator(text))).toBe(label);
});

// "Control+" leaves an empty key, and F24 is the last function key. "constructor" would be found
// if names were looked up in a plain object instead of a Map.
test.each(['', 'Control', 'Control+', 'Hyper+A', 'Control+AB', 'Control+F25', 'constructor'])(
  '"%s" is no accelerator',
  (text) => {
    expect(parseAccelerator(text)).toBeUndefined();
  },
);

// The place counts only if the key isn't a Latin letter: "a" on KeyQ is no Control+Q, but "&" on
// Digit1 is Control+1.
test.each([
  // The text, what is held, the key in the page and its place on the keyboard.
  ['Control+N', 'ctrl', 'n', 'KeyN', true],
  ['Control+N', 'ctrl shift', 'N', 'KeyN', false],
  ['Control+N', 'ctrl alt', 'n', 'KeyN', false],
  ['Control+Shift+P', 'ctrl shift', 'P', 'KeyP', true],
  // Cyrillic letters: the place decides. French ones: the letter does.
  ['Control+N', 'ctrl', 'т', 'KeyN', true],
  ['Control+Q', 'ctrl', 'a', 'KeyQ', false],
  ['Control+A', 'ctrl', 'a', 'KeyQ', true],
  ['Control+1', 'ctrl', '&', 'Digit1', true],
  ['Control+Shift+1', 'ctrl shift', '!', 'Digit1', true],
  // The plus needs Shift on some keyboards, and people leave it out.
  ['Control+Plus', 'ctrl shift', '+', 'Equal', true],
  ['Control+Plus', 'ctrl', '=', 'Equal', true],
  ['Control+,', 'ctrl', ',', 'Comma', true],
  ['Alt+F4', 'alt', 'F4', 'F4', true],
  ['Alt+F4', 'alt meta', 'F4', 'F4', false],
  ['Alt+Space', 'alt', ' ', 'Space', true],
])('%s with %s and the key %s (%s) is pressed: %s', (text, held, key, code, expected) => {
  const pressed = {
    key,
    code,
    ctrlKey: held.includes('ctrl'),
    shiftKey: held.includes('shift'),
    altKey: held.includes('alt'),
    metaKey: held.includes('meta'),
  };
  expect(isPressed(accelerator(text), pressed)).toBe(expected);
});
