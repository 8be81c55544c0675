/** At most so many keys at once. */
export const MAX_KEYSTROKES = 4;

const modifiers = ['Command', 'Super', 'Control', 'Alt', 'Shift'];

export const isModifier = (key: string) => modifiers.includes(key);

/**
 * By the code of what the key means in the user's layout, whatever Shift makes of it. Names are those
 * that the main process registers.
 */
const namedKeys: Readonly<Record<number, string>> = {
  8: 'Backspace',
  32: 'Space',
  33: 'PageUp',
  34: 'PageDown',
  35: 'End',
  36: 'Home',
  37: 'Left',
  38: 'Up',
  39: 'Right',
  40: 'Down',
  45: 'Insert',
  46: 'Delete',
  186: ';',
  187: '=',
  188: ',',
  189: '-',
  190: '.',
  191: '/',
  192: '`',
  219: '[',
  220: '\\',
  221: ']',
  222: "'",
};
/** What Shift makes of them on keyboards that have them where those names say. */
const shiftedKeys: Readonly<Record<number, string>> = {
  186: ':',
  187: '+',
  188: '<',
  189: '_',
  190: '>',
  191: '?',
  192: '~',
  219: '{',
  220: '|',
  221: '}',
  222: '"',
};
/** Keys beyond those of the American keyboard, such as the French one with the exclamation mark. */
const furtherKeys = [223, 226];
const firstDigit = 48;
const lastDigit = 57;
const lastLetter = 90;
const f1 = 112;
const f24 = 135;

/** What every program needs for itself. */
const reserved = new Set(
  ['C', 'V', 'X', 'A', 'Z', 'S', 'Q', 'W', 'N', 'T'].flatMap((key) => [
    `Control+${key}`,
    `Command+${key}`,
  ]),
).add('Alt+F4');

export type ShortcutProblem =
  'no_modifier' | 'no_character' | 'several_letters' | 'too_many' | 'reserved';

/** The name of a pressed key in a shortcut; undefined for keys that can't be part of one. */
export function keyName(
  { keyCode, key, shiftKey }: Pick<KeyboardEvent, 'keyCode' | 'key' | 'shiftKey'>,
  isMac: boolean,
): string | undefined {
  if (key === 'Meta') return isMac ? 'Command' : 'Super';
  if (modifiers.includes(key)) return key;
  // There Alt makes other characters of all keys.
  const character = isMac ? undefined : characterKey({ keyCode, key, shiftKey });
  if (character !== undefined) return character || undefined;
  const named = namedKeys[keyCode];
  if (named) return named;
  if (keyCode >= firstDigit && keyCode <= lastLetter) return String.fromCharCode(keyCode);
  return keyCode >= f1 && keyCode <= f24 ? `F${keyCode - f1 + 1}` : undefined;
}

/**
 * Keyboards of many languages have their own characters where the American one has its signs and digits.
 * Empty for a key that can't be told by its character, undefined where its code says enough.
 */
function characterKey({
  keyCode,
  key,
  shiftKey,
}: Pick<KeyboardEvent, 'keyCode' | 'key' | 'shiftKey'>): string | undefined {
  const isDigit = keyCode >= firstDigit && keyCode <= lastDigit;
  if (!isDigit && !(keyCode in shiftedKeys) && !furtherKeys.includes(keyCode)) return undefined;
  // Accents that wait for their letter.
  if ([...key].length !== 1) return '';
  if (/\p{L}/u.test(key)) return key.toUpperCase();
  if (!shiftKey) return key === '+' ? 'Plus' : key;
  return isDigit || shiftedKeys[keyCode] === key ? undefined : '';
}

/** Adds a key, in the order in which shortcuts are written. Says what is wrong with it instead. */
export function addKey(keys: readonly string[], key: string): readonly string[] | ShortcutProblem {
  if (keys.length >= MAX_KEYSTROKES) return 'too_many';
  if (keys.includes(key)) return keys;
  const all = [...keys, key].sort((a, b) => rank(a) - rank(b));
  return all.filter((name) => !modifiers.includes(name)).length > 1 ? 'several_letters' : all;
}

/** What keeps the keys from being a shortcut. */
export function findProblem(keys: readonly string[]): ShortcutProblem | undefined {
  // Shift alone writes capital letters.
  if (!keys.some((key) => modifiers.includes(key) && key !== 'Shift')) return 'no_modifier';
  if (keys.every((key) => modifiers.includes(key))) return 'no_character';
  return reserved.has(keys.join('+')) ? 'reserved' : undefined;
}

function rank(key: string): number {
  const index = modifiers.indexOf(key);
  return index < 0 ? modifiers.length : index;
}
