/*
 * Stands in for screen, menus, shortcuts, dialogs and clipboard where there is no display.
 * Questions get an immediate answer, mostly an empty one or that of a user who cancels, and
 * messages go to the console instead. Writing to the clipboard fails openly, while reading gives
 * an empty text.
 */
import { NEVER } from 'rxjs';
import type {
  Display,
  HostClipboard,
  HostDialogs,
  HostMenus,
  HostScreen,
  HostShortcuts,
} from '../../host.ts';

/** What a machine without a display answers: nothing hangs, and nobody is told that it worked. */
export const withoutDisplay: {
  screen: HostScreen;
  menus: HostMenus;
  shortcuts: HostShortcuts;
  dialogs: HostDialogs;
  clipboard: HostClipboard;
  close(): void;
} = {
  screen: {
    pointer: async () => ({ x: 0, y: 0 }),
    displays: () => [imaginedDisplay()],
    primaryDisplay: imaginedDisplay,
    displayNearest: imaginedDisplay,
    displayMatching: imaginedDisplay,
    changes$: NEVER,
  },
  menus: {
    setApplicationMenu: () => undefined,
    popup: async () => undefined,
  },
  shortcuts: {
    register: async () => 'not available',
    unregister: () => undefined,
    unregisterAll: () => undefined,
  },
  dialogs: {
    async messageBox({ message, detail = '', buttons = ['OK'], cancelId }) {
      console.warn(`${message}\n${detail}`.trim());
      // Without a cancelId the last button counts as chosen: 2 of three buttons, and 0 for the
      // single "OK".
      return { response: cancelId ?? buttons.length - 1 };
    },
    errorBox: (title, content) => console.error(`${title}\n${content}`),
    saveFile: async () => undefined,
    openFolders: async () => [],
  },
  clipboard: {
    write: async () => {
      throw new Error('This machine has no clipboard');
    },
    readText: async () => '',
  },
  close: () => undefined,
};

/** Windows are made somewhere even if nobody can see them. */
function imaginedDisplay(): Display {
  const bounds = { x: 0, y: 0, width: 1440, height: 900 };
  return { id: 'none', bounds, workArea: bounds, scaleFactor: 1, isPrimary: true };
}
