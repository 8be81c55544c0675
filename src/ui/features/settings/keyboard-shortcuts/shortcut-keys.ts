/** At most so many keys at once. */
export const MAX_KEYSTROKES = 4;

const modifiers = ['Command', 'Super', 'Control', 'Alt', 'Shift'];

/** By the code of the key, whatever the layout or Shift make of it. */
const namedKeys: Readonly<Record<string, string>> = {
  Space: 'Space',
  ArrowUp: 'Up',
  ArrowDown: 'Down',
  ArrowLeft: 'Left',
  ArrowRight: 'Right',
  Comma: ',',
  Period: '.',
  Slash: '/',
  Semicolon: ';',
  Minus: '-',
  Equal: '=',
};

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
  { code, key }: Pick<KeyboardEvent, 'code' | 'key'>,
  isMac: boolean,
): string | undefined {
  if (key === 'Meta') return isMac ? 'Command' : 'Super';
  if (modifiers.includes(key)) return key;
  const [, character] = /^(?:Key|Digit)([A-Z0-9])$/.exec(code) ?? [];
  if (character) return character;
  if (/^F\d{1,2}$/.test(code)) return code;
  return namedKeys[code];
}

/** Adds a key, in the order in which shortcuts are written. Says what is wrong with it instead. */
export function addKey(keys: readonly string[], key: string): readonly string[] | ShortcutProblem {
  if (keys.includes(key)) return keys;
  if (keys.length >= MAX_KEYSTROKES) return 'too_many';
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
