import { getNearestPlatform } from '#runtime/environment.ts';
import { keycapSymbol } from './keymaps.ts';

/** A shortcut as the keyboard of this machine calls its keys: "Control+Alt+Space" is "Ctrl + Alt + Space". */
export function getShortcutText(shortcut: string): string {
  const platform = getNearestPlatform();
  const names = shortcut.split('+').map((key) => {
    const name = key
      .toLowerCase()
      .replace('commandorcontrol', platform === 'darwin' ? 'command' : 'ctrl');
    return keycapSymbol(name, platform) ?? (key === 'enter' ? '⏎' : key);
  });
  return platform === 'darwin' ? names.join('') : names.join(' + ');
}
