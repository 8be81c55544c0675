import { getNearestPlatform } from '#runtime/environment.ts';
import { keycapSymbol } from './keymaps.ts';

/** A shortcut as the keyboard of this machine calls its keys: "Control+Alt+Space" is "Ctrl + Alt + Space". */
export function getShortcutText(shortcut: string): string {
  const platform = getNearestPlatform();
  const names = shortcut.split('+').map((key) => {
    const name = key
      .toLowerCase()
      .replace('commandorcontrol', platform === 'darwin' ? 'command' : 'ctrl');
    const symbol = keycapSymbol(name, platform);
    if (symbol) return symbol;
    if (key === 'enter') return '⏎';
    return key.length === 1 ? key.toUpperCase() : key;
  });
  return platform === 'darwin' ? names.join('') : names.join(' + ');
}
