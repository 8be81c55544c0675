import type { PageKey } from '../../../pages/page-messages.ts';

/** A combination of keys, read from a text such as "CommandOrControl+Shift+P". */
export interface Accelerator extends Modifiers {
  key: Key;
}

export interface Modifiers {
  control: boolean;
  alt: boolean;
  shift: boolean;
  super: boolean;
}

export interface Key {
  /** The keyboard event's `key` in a page; letters in lower case. */
  name: string;
  /** Number of the key's symbol on X11. */
  symbol: number;
  /** As menus show it. */
  label: string;
}

/** Undefined for what is no combination with exactly one key. */
export function parseAccelerator(text: string): Accelerator | undefined {
  const modifiers: Modifiers = { control: false, alt: false, shift: false, super: false };
  // The plus key itself may stand at the end as "+".
  const parts = text.replace(/\+\+$|^\+$/, (end) => `${end.slice(1)}Plus`).split('+');
  const last = parts.pop()?.trim() ?? '';
  for (const part of parts) {
    const modifier = modifierNames.get(part.trim().toLowerCase());
    if (!modifier) return undefined;
    modifiers[modifier] = true;
  }
  const key = keyByName(last);
  return key && { ...modifiers, key };
}

/** Such as "Ctrl+Shift+P". */
export function acceleratorLabel(accelerator: Accelerator): string {
  const labels = { control: 'Ctrl', alt: 'Alt', shift: 'Shift', super: 'Super' } as const;
  const names = (['super', 'control', 'alt', 'shift'] as const).filter((name) => accelerator[name]);
  return [...names.map((name) => labels[name]), accelerator.key.label].join('+');
}

export function isPressed(accelerator: Accelerator, pressed: PageKey): boolean {
  if (
    accelerator.control !== pressed.ctrlKey ||
    accelerator.alt !== pressed.altKey ||
    accelerator.super !== pressed.metaKey
  ) {
    return false;
  }
  const { name } = accelerator.key;
  // Characters such as "+" need Shift on some keyboards and not on others.
  const isShiftFree = /^[^\p{L}\p{N}\s]$/u.test(name) && !accelerator.shift;
  if (!isShiftFree && accelerator.shift !== pressed.shiftKey) return false;
  // People leave the Shift out that a plus needs.
  const key = name === '+' && pressed.key === '=' ? '+' : pressed.key.toLowerCase();
  if (key === name.toLowerCase()) return true;
  // Other alphabets, and digits that the keyboard gives only with Shift: the key's place decides.
  return !/^[a-z]$/.test(key) && pressed.code.replace(/^(Key|Digit)/, '').toLowerCase() === name;
}

const modifierNames: ReadonlyMap<string, keyof Modifiers> = new Map(
  Object.entries({
    commandorcontrol: 'control',
    cmdorctrl: 'control',
    control: 'control',
    ctrl: 'control',
    alt: 'alt',
    option: 'alt',
    shift: 'shift',
    super: 'super',
    meta: 'super',
  } as const),
);

function keyByName(text: string): Key | undefined {
  const named = namedKeys.get(text.toLowerCase());
  if (named) return named;
  const functionKey = /^f(\d{1,2})$/i.exec(text);
  if (functionKey) {
    const number = Number(functionKey[1]);
    if (number < 1 || number > 24) return undefined;
    return { name: `F${number}`, symbol: 0xffbd + number, label: `F${number}` };
  }
  const [character, ...more] = text;
  if (!character || more.length > 0 || /\s/.test(character)) return undefined;
  const name = character.toLowerCase();
  const code = name.codePointAt(0) ?? 0;
  // Symbols of the first 256 characters are those characters, the others are marked so.
  return { name, symbol: code < 0x100 ? code : 0x1000000 + code, label: character.toUpperCase() };
}

/** By their names in accelerators, in lower case. */
const namedKeys: ReadonlyMap<string, Key> = new Map(
  Object.entries({
    space: { name: ' ', symbol: 0x20, label: 'Space' },
    plus: { name: '+', symbol: 0x2b, label: '+' },
    backspace: { name: 'Backspace', symbol: 0xff08, label: 'Backspace' },
    tab: { name: 'Tab', symbol: 0xff09, label: 'Tab' },
    enter: { name: 'Enter', symbol: 0xff0d, label: 'Enter' },
    return: { name: 'Enter', symbol: 0xff0d, label: 'Enter' },
    esc: { name: 'Escape', symbol: 0xff1b, label: 'Esc' },
    escape: { name: 'Escape', symbol: 0xff1b, label: 'Esc' },
    home: { name: 'Home', symbol: 0xff50, label: 'Home' },
    left: { name: 'ArrowLeft', symbol: 0xff51, label: '←' },
    up: { name: 'ArrowUp', symbol: 0xff52, label: '↑' },
    right: { name: 'ArrowRight', symbol: 0xff53, label: '→' },
    down: { name: 'ArrowDown', symbol: 0xff54, label: '↓' },
    pageup: { name: 'PageUp', symbol: 0xff55, label: 'Page Up' },
    pagedown: { name: 'PageDown', symbol: 0xff56, label: 'Page Down' },
    end: { name: 'End', symbol: 0xff57, label: 'End' },
    printscreen: { name: 'PrintScreen', symbol: 0xff61, label: 'Print Screen' },
    insert: { name: 'Insert', symbol: 0xff63, label: 'Insert' },
    delete: { name: 'Delete', symbol: 0xffff, label: 'Delete' },
  }),
);

/** The keyboard event's `key` for a symbol of X11; undefined for modifiers and the like. */
export function keyNameOfSymbol(symbol: number): string | undefined {
  const keypadEnter = 0xff8d;
  if (symbol === keypadEnter) return 'Enter';
  const isCharacter = symbol >= 0x20 && symbol < 0x100;
  if (isCharacter) return String.fromCodePoint(symbol);
  if (symbol > 0x1000000) return String.fromCodePoint(symbol - 0x1000000);
  return [...namedKeys.values()].find((key) => key.symbol === symbol)?.name;
}
