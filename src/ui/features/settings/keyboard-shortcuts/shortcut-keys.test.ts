import { expect, test } from 'vitest';
import { addKey, findProblem, keyName } from './shortcut-keys.ts';

const press = (...codes: string[]) =>
  codes.reduce<readonly string[] | string>((keys, code) => {
    if (typeof keys === 'string') return keys;
    const key = keyName({ code, key: code.replace(/Left|Right/, '') }, false);
    return key ? addKey(keys, key) : keys;
  }, []);

test.each([
  [['KeyK', 'ShiftLeft', 'ControlLeft'], 'Control+Shift+K'],
  [['ShiftLeft', 'KeyA', 'KeyB'], 'several_letters'],
  [['AltLeft', 'AltLeft', 'Space'], 'Alt+Space'],
  [['ControlLeft', 'AltLeft', 'ShiftLeft', 'KeyA', 'MetaLeft'], 'too_many'],
])('%j is %s', (codes, expected) => {
  const keys = press(...codes);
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
