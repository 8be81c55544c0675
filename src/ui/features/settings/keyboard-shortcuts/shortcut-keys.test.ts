import { expect, test } from 'vitest';
import { addKey, findProblem, keyName } from './shortcut-keys.ts';

const codes: Readonly<Record<string, number>> = { ' ': 32, '!': 49, F5: 116, ö: 222 };

const press = (...pressed: string[]) =>
  pressed.reduce<readonly string[] | string>((keys, key) => {
    if (typeof keys === 'string') return keys;
    const keyCode = codes[key] ?? (key.length === 1 ? key.toUpperCase().charCodeAt(0) : 0);
    const name = keyName({ keyCode, key }, false);
    return name ? addKey(keys, name) : keys;
  }, []);

test.each([
  [['k', 'Shift', 'Control'], 'Control+Shift+K'],
  [['Shift', 'A', 'B'], 'several_letters'],
  [['Alt', 'Alt', ' '], 'Alt+Space'],
  [['Meta', 'Shift', '!'], 'Super+Shift+1'],
  [['Control', 'CapsLock', 'F5'], 'Control+F5'],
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
  expect(findProblem(keys)).toBe(problem);
});
