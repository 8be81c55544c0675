import type { Observable } from 'rxjs';
import type { DesktopApp } from '../application/host-app.ts';
import type { Host, HostDiagnostics, HostWindow, HostWindows, ProcessMetrics } from '../host.ts';
import type { HostOptions } from '../host-options.ts';
import type { PageKey } from '../pages/page-messages.ts';
import type { PanelOptions } from '../windows/panel.ts';
import type { X11Connection } from './x11/connection.ts';

/** How `desktop/desktop-services.ts` is called: everything of the desktop that isn't a window. */
export type CreateDesktopServices = (options: DesktopServicesOptions) => Promise<DesktopServices>;

export interface DesktopServices
  extends Pick<
    Host,
    | 'screen'
    | 'power'
    | 'theme'
    | 'menus'
    | 'tray'
    | 'shortcuts'
    | 'dialogs'
    | 'shell'
    | 'clipboard'
    | 'secrets'
    | 'diagnostics'
  > {
  readonly app: DesktopApp;
  /** Gives back shortcuts, tray and bus names; called once, while the application ends. */
  close(): Promise<void>;
}

export interface DesktopServicesOptions {
  /** As users read it. */
  name: string;
  version: string;
  /** Id of the application on the desktop, such as "vesk": name of its .desktop file, window class. */
  desktopId: string;
  userDataPath: string;
  resourcesPath: string;
  /** Program and fixed arguments that start this application; more may follow them. */
  startCommand: readonly string[];
  /** Arguments of this start. */
  arguments: readonly string[];
  /** For the menu entry with the role "quit": what `HostApp.quit` does. */
  quit(): void;
  dialogTexts: HostOptions['dialogTexts'];
  /** Absent on a machine without a display, where only the services that need none are there. */
  display?: DesktopDisplay;
  /** The browser's processes, for the diagnostics; this process itself isn't among them. */
  browserProcesses(): Promise<readonly Pick<ProcessMetrics, 'pid' | 'type'>[]>;
  tracePages: HostDiagnostics['tracePages'];
}

export interface DesktopDisplay {
  /** Such as ":0". */
  name: string;
  /** Shared with the windows. Lives longer than the services. */
  connection: X11Connection;
  /**
   * Pixels of the display for each unit of `host.ts`, where all positions and sizes are independent
   * of the screen's density. One for the whole display, and constant while we run.
   */
  scaleFactor: number;
  windows: HostWindows;
  /** The display's number of a window of ours; undefined while the browser is being started again. */
  nativeId(window: HostWindow): number | undefined;
  /**
   * Keys that were pressed in a window of ours (panels left out) and that its page left unhandled.
   * Only those with Control, Alt or Super, and function keys. The browser's own reaction to them is
   * already prevented, except for editing: cut, copy, paste, select all, undo, redo.
   */
  unhandledKeys$: Observable<{ window: HostWindow; key: PageKey }>;
  /** Makes a hidden window with contents of the host's own, for menus and dialogs. */
  createPanel(options: PanelOptions): Promise<HostWindow>;
}
