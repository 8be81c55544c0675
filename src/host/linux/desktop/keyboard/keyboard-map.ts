import type { X11Connection } from '../../x11/connection.ts';
import { type Accelerator, keyNameOfSymbol } from './accelerator.ts';

/** What the keys of the display's keyboard mean at present. */
export interface KeyboardMap {
  /** Undefined when the keyboard has no such key. */
  locate(accelerator: Accelerator): KeyPlace | undefined;
  /** What a pressed key means, as pages name it. Undefined for modifiers and the like. */
  nameOf(keycode: number, modifiers: number): string | undefined;
}

/** Where an accelerator is on the keyboard, in the display's numbers. */
export interface KeyPlace {
  keycode: number;
  /** Bits of the modifiers to hold. */
  modifiers: number;
  /** Bits of the locks that leave the accelerator what it is, in each combination. */
  locks: readonly number[];
}

const shiftBit = 1;
const capsLockBit = 2;
const controlBit = 4;
const symbols = { alt: [0xffe9, 0xffea], super: [0xffeb, 0xffec], numLock: [0xff7f] } as const;

export async function readKeyboardMap(connection: X11Connection): Promise<KeyboardMap> {
  const { first, last } = connection.keycodes;
  const [rows, modifierKeys] = await Promise.all([
    connection.call('GetKeyboardMapping', first, last - first + 1),
    connection.call('GetModifierMapping'),
  ]);

  /** Which of the eight modifiers a key with one of the symbols sets. */
  function bitOf(name: keyof typeof symbols): number {
    const index = modifierKeys.findIndex((keycodes) =>
      keycodes.some((keycode) =>
        rows[keycode - first]?.some((symbol) => symbols[name].some((wanted) => wanted === symbol)),
      ),
    );
    return index < 0 ? 0 : 1 << index;
  }
  const bits = { alt: bitOf('alt'), super: bitOf('super'), numLock: bitOf('numLock') };

  /** Each row holds pairs, plain and with Shift: one pair for each layout of the keyboard. */
  function findKey(symbol: number): { keycode: number; isShifted: boolean } | undefined {
    const columns = rows[0]?.length ?? 0;
    const plainFirst = Array.from({ length: columns }, (_, index) => index).sort(
      (one, other) => (one % 2) - (other % 2) || one - other,
    );
    for (const column of plainFirst) {
      const row = rows.findIndex((symbolsOfKey) => symbolsOfKey[column] === symbol);
      if (row >= 0) return { keycode: first + row, isShifted: column % 2 === 1 };
    }
    return undefined;
  }

  return {
    nameOf(keycode, modifiers) {
      const [plain = 0, shifted = 0] = rows[keycode - first] ?? [];
      return keyNameOfSymbol((modifiers & shiftBit && shifted) || plain);
    },
    locate(accelerator) {
      const key = findKey(accelerator.key.symbol);
      if (!key) return undefined;
      if ((accelerator.alt && !bits.alt) || (accelerator.super && !bits.super)) return undefined;
      const modifiers =
        (accelerator.shift || key.isShifted ? shiftBit : 0) |
        (accelerator.control ? controlBit : 0) |
        (accelerator.alt ? bits.alt : 0) |
        (accelerator.super ? bits.super : 0);
      const locks = [0, capsLockBit, bits.numLock, capsLockBit | bits.numLock];
      return { keycode: key.keycode, modifiers, locks };
    },
  };
}
