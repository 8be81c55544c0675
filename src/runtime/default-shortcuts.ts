/** The keys that call up the windows from anywhere, until the user sets others. */
export const defaultShortcuts = {
  appShortcut: 'Control+Alt+Space',
  persistentAppShortcut: 'Control+Alt+V',
} as const;
