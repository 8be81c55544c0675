/** What keyboard shortcuts of a page ask of the application that shows it. */
export interface KeymapActions {
  checkForUpdates(): Promise<void>;
  selectAll(): Promise<void>;
  cut(): Promise<void>;
  copy(): Promise<void>;
  paste(): Promise<void>;
  escape(): Promise<void>;
}

export interface KeymapActionsService extends KeymapActions {
  /** True when the application copies and pastes itself, so that pages leave these keys to it. */
  overrideDefaultBehavior(): Promise<boolean>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'keymap-actions': KeymapActionsService;
  }
}
