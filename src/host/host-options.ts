import type { PageSource } from './pages/page-server.ts';

export interface HostOptions {
  /** As users read it. */
  name: string;
  version: string;
  /** Id on the desktop, such as "vesk": of the .desktop file, the windows and the bus. */
  desktopId: string;
  /** Built and started as users do, not from sources. */
  isPackaged: boolean;
  /** Folder of the application itself. */
  appPath: string;
  /** Folder of the files that are handed to the desktop, such as the icon. */
  resourcesPath: string;
  /** Folder for all that is stored. Two applications with different ones never meet. */
  userDataPath: string;
  /** Scheme of the application's own links, such as "vesk". */
  urlScheme: string;
  pages: PageSource;
  /**
   * Hosts that pages may reach: "api.example.com", "*.example.com", "127.0.0.1:8080". A function is
   * asked only by the first instance, since others end at once. Pages wait for its answer.
   */
  allowedHosts: readonly string[] | (() => Promise<readonly string[]>);
  /** Asked each time, since the user may have chosen another language. */
  dialogTexts(): Promise<DialogTexts>;
  /** Arguments of this start; those of the process when absent. */
  arguments?: readonly string[];
  /** Program and fixed arguments that start the application again; as now when absent. */
  startCommand?: readonly string[];
  /** What a start by the desktop has to find in its environment to be this same application. */
  startEnvironment?: Readonly<Record<string, string>>;
  /** The browser that draws the windows; looked for in the usual places when absent. */
  browser?: string;
}

/** What the dialogs for files and folders say. */
export interface DialogTexts {
  cancel: string;
  save: string;
  replace: string;
  choose: string;
  chooseFolder: string;
  /** These three texts are for screen readers. */
  name: string;
  places: string;
  contents: string;
  home: string;
  computer: string;
  nameWithSlash: string;
  /** "{name}" stands for the file's name. */
  fileExists: string;
  noPermission: string;
  folderIsGone: string;
  noFolder: string;
}
