import type { EnvironmentContext } from '#runtime/environment-context.ts';

/** The systems whose keys differ. Those of Linux are like those of Windows. */
export type KeyboardPlatform = Extract<EnvironmentContext['platform'], 'darwin' | 'win32'>;

/** What each action is bound to: any of these combinations. */
export type KeymapGroup<Action extends string = string> = Readonly<
  Record<Action, readonly string[]>
>;

/**
 * The keys of the interface. A combination names its keys in lower case, modifiers first in the order
 * meta, control, alt, shift.
 *
 * @param hasControlKeyNavigation Control+N and Control+P move as the arrows do, as all texts of macOS
 *   know it.
 */
export function buildKeymaps(platform: KeyboardPlatform, hasControlKeyNavigation: boolean) {
  const isMac = platform === 'darwin';
  const main = isMac ? 'command' : 'ctrl';
  const intent = isMac ? 'command+control' : 'ctrl+alt';
  const extra = isMac && hasControlKeyNavigation;
  const moves = {
    moveUp: ['arrowup', ...(extra ? ['control+p'] : [])],
    moveDown: ['arrowdown', ...(extra ? ['control+n'] : [])],
  };
  return {
    common: {
      select: [`${main}+a`],
      cut: [`${main}+x`],
      copy: [`${main}+c`],
      paste: [`${main}+v`],
      quit: [isMac ? 'command+q' : 'alt+f4'],
      escape: ['escape'],
      checkForUpdates: [`${main}+u`],
      settings: [`${main}+,`],
      focusOmnibox: ['/'],
      focusSearch: [`${main}+k`],
    },
    search: {
      copySelected: [`${main}+c`],
      launchResult: ['enter'],
    },
    typeahead: {
      copySelected: [`${main}+c`],
      launchResult: ['enter'],
      summarize: [`${main}+s`],
      ...moves,
      clearInput: ['escape'],
      searchQuery: [`${main}+enter`],
      addToStack: [`${main}+g`],
      commitSearchIntent: [`${intent}+s`],
      commitChatIntent: [`${intent}+c`],
    },
    resultItem: {
      launch: ['enter'],
      copy: [`${main}+c`],
      ...moves,
      addToStack: [`${main}+g`],
      summarize: [`${main}+s`],
      preview: [`${main}+shift+p`],
    },
    launchResult: ['Enter'],
  } as const satisfies Record<string, KeymapGroup | readonly string[]>;
}

export type Keymaps = ReturnType<typeof buildKeymaps>;

/** What a key says on its cap. Undefined for those that are called the same everywhere. */
export function keycapSymbol(key: string, platform: KeyboardPlatform): string | undefined {
  return keycapSymbols[platform].get(key);
}

const keycapSymbols: Record<KeyboardPlatform, ReadonlyMap<string, string>> = {
  darwin: new Map([
    ['command', '⌘'],
    ['alt', '⌥'],
    ['control', '⌃'],
    ['shift', '⇧'],
    ['enter', '↩'],
    ['up', '↑'],
    ['down', '↓'],
    ['right', '→'],
    ['left', '←'],
  ]),
  win32: new Map([
    ['alt', 'Alt'],
    ['control', 'Ctrl'],
    ['ctrl', 'Ctrl'],
    ['super', 'Win'],
    ['shift', 'Shift'],
    ['tab', 'Tab'],
    ['up', 'Up'],
    ['down', 'Down'],
    ['right', 'Right'],
    ['left', 'Left'],
  ]),
};
