/*
 * Maps menu roles to the label, shortcut and action they have on Linux. An action receives the
 * window the command is for, if there is one, and a `quit` callback. Small builders make the
 * entries: `onWindow` drops the command when no window came, and `editing` and `zoom` pass it on
 * to the window's page. Nothing is remembered here, so toggles and zoom steps start from what the
 * window or page reports at that moment.
 */
import type { HostPage, HostWindow, MenuRole } from '../../../host.ts';

interface Role {
  label: string;
  accelerator?: string;
  /** The page does it by itself when the keys are pressed, so the menu must not do it again. */
  isKeyOfPage?: boolean;
  run(target: { window?: HostWindow; quit: () => void }): void;
}

/**
 * Without a window, the command does nothing and raises no error.
 */
const onWindow = (act: (window: HostWindow) => void): Role['run'] => {
  return ({ window }) => {
    if (window) act(window);
  };
};

/**
 * The accelerator is still given, so a menu can show it, while `isKeyOfPage` marks the key as one
 * the page handles itself.
 */
const editing = (label: string, accelerator: string, act: (page: HostPage) => void): Role => ({
  label,
  accelerator,
  isKeyOfPage: true,
  run: onWindow((window) => act(window.page)),
});

/** Ten steps make a page two and a half times as large. */
const zoomStep = 1.2 ** 0.5;

const zoom = (label: string, accelerator: string, next: (factor: number) => number): Role => ({
  label,
  accelerator,
  run: onWindow(({ page }) => {
    // The factor stays between 0.25 and 5. From 4.8 a step in would give about 5.26 and is cut to
    // 5; a step out then leads to about 4.56, not back to 4.8.
    page.zoomFactor = Math.min(5, Math.max(0.25, next(page.zoomFactor)));
  }),
});

/** What each role does here. Those that aren't listed belong to other systems. */
export const menuRoles: Readonly<Partial<Record<MenuRole, Role>>> = {
  undo: editing('Undo', 'Control+Z', (page) => page.undo()),
  redo: editing('Redo', 'Control+Shift+Z', (page) => page.redo()),
  cut: editing('Cut', 'Control+X', (page) => page.cut()),
  copy: editing('Copy', 'Control+C', (page) => page.copy()),
  paste: editing('Paste', 'Control+V', (page) => page.paste()),
  pasteAndMatchStyle: editing('Paste as plain text', 'Control+Shift+V', (page) =>
    page.pasteAndMatchStyle(),
  ),
  selectAll: editing('Select all', 'Control+A', (page) => page.selectAll()),

  resetZoom: zoom('Actual size', 'Control+0', () => 1),
  zoomIn: zoom('Zoom in', 'Control+Plus', (factor) => factor * zoomStep),
  zoomOut: zoom('Zoom out', 'Control+-', (factor) => factor / zoomStep),

  reload: {
    label: 'Reload',
    accelerator: 'Control+R',
    run: onWindow((window) => window.reload().catch(() => undefined)),
  },
  forceReload: {
    label: 'Force reload',
    accelerator: 'Control+Shift+R',
    run: onWindow((window) => window.reload().catch(() => undefined)),
  },
  toggleDevTools: {
    label: 'Developer tools',
    accelerator: 'Control+Shift+I',
    run: onWindow(({ page: { developerTools } }) => {
      // The state is read at each run, so tools that were closed by other means open again on the
      // first press.
      if (developerTools.isOpen) developerTools.close();
      else developerTools.open();
    }),
  },
  togglefullscreen: {
    label: 'Full screen',
    accelerator: 'F11',
    run: onWindow((window) => window.setFullScreen(!window.isFullScreen())),
  },
  minimize: { label: 'Minimise', run: onWindow((window) => window.minimize()) },
  close: {
    label: 'Close window',
    accelerator: 'Control+W',
    run: onWindow((window) => window.close()),
  },
  quit: { label: 'Quit', accelerator: 'Control+Q', run: ({ quit }) => quit() },
};
