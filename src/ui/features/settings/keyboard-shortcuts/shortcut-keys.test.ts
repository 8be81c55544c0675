/*
 * Feeds sequences of pressed keys through keyName and addKey as on a keyboard that isn't a Mac's,
 * and checks the resulting shortcut or problem. findProblem is tested apart, on finished lists.
 */
import { expect, test } from 'vitest';
import { addKey, findProblem, keyName } from './shortcut-keys.ts';

/** Those after F5 are on American, German, French and Greek keyboards. */
const codes = new Map<string, number>([
  [' ', 32],
  ['!', 49],
  ['F5', 116],
  [':', 186],
  ['ü', 186],
  ['Ü', 186],
  ['#', 191],
  ["'", 191],
  ['+', 187],
  ['&', 49],
  ['§', 223],
  ['Dead', 221],
]);

const press = (...pressed: string[]) =>
  pressed.reduce<readonly string[] | string>((keys, key) => {
    // A problem ends the sequence: later keys can't undo it.
    if (typeof keys === 'string') return keys;
    // A letter gets the code of its capital, so k gives 75; keys such as Shift or CapsLock get 0.
    const keyCode = codes.get(key) ?? (key.length === 1 ? key.toUpperCase().charCodeAt(0) : 0);
    // Shift counts as held once it is among the keys, so it has to precede the sign it changes:
    // Shift and then ! gives 1.
    const shiftKey = typeof keys !== 'string' && keys.includes('Shift');
    const name = keyName({ keyCode, key, shiftKey }, false);
    return name ? addKey(keys, name) : keys;
  }, []);

test.each([
  [['k', 'Shift', 'Control'], 'Control+Shift+K'],
  [['Shift', 'A', 'B'], 'several_letters'],
  [['Alt', 'Alt', ' '], 'Alt+Space'],
  [['Meta', 'Shift', '!'], 'Super+Shift+1'],
  [['Control', 'CapsLock', 'F5'], 'Control+F5'],
  [['Control', 'Alt', 'ü'], 'Control+Alt+Ü'],
  [['Control', 'Shift', 'Ü'], 'Control+Shift+Ü'],
  [['Control', '#'], 'Control+#'],
  [['Control', '&'], 'Control+&'],
  [['Control', '+'], 'Control+Plus'],
  [['Control', '§'], 'Control+§'],
  [['Control', 'Shift', ':'], 'Control+Shift+;'],
  // Nobody knows what these keys give without Shift, or by themselves.
  [['Control', 'Shift', "'"], 'Control+Shift'],
  [['Control', 'Dead'], 'Control'],
  [['Control', 'Alt', 'Shift', 'a', 'Meta'], 'too_many'],
])('%j is %s', (pressed, expected) => {
  const keys = press(...pressed);
  expect(typeof keys === 'string' ? keys : keys.join('+')).toBe(expected);
});

test.each([
  [['Shift', 'A'], 'no_modifier'],
  [['Control', 'Alt'], 'no_character'],
  [['Control', 'C'], 'reserved'],
  [['Control', 'Alt', 'C'], undefined],
])('%j has the problem %s', (keys, problem) => {
  // Reserved combinations have to match exactly, so Alt added to Control and C makes them free.
  expect(findProblem(keys)).toBe(problem);
});
