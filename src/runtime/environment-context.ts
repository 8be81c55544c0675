/** What every process knows about this run; built once by the main process. */
export interface EnvironmentContext {
  /** Application version with any pre-release suffix. */
  version: string;
  platform: 'darwin' | 'win32' | 'linux';
  environment: string;
  buildChannel: BuildChannel;
  /** Short lower-case name, such as "firefox"; absent when it wasn't detected. */
  defaultBrowser?: string;
  surface: Surface;
  veskExperience: VeskExperience;
  /** Folder that holds the application's own code. */
  appPath: string;
  discoveryProfilerEnabled: boolean;
  /** Absent on systems other than Windows and macOS. */
  osInfo?: OsInfo;
}

export type BuildChannel = 'production' | 'staging' | 'canary' | 'development' | 'test';
export type Surface = 'desktop' | 'web' | 'extension';
export type VeskExperience =
  'vesk_native' | 'vesk_embedded' | 'vesk_chat_only' | 'vesk_unified_entry_point';

export interface OsInfo {
  os: 'windows' | 'macos';
  build?: number;
  /** The whole kernel release text. */
  version: string;
}
