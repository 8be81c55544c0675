/** Lets the user choose a folder. */
export interface FolderPickerService {
  /** The path of the folder that the user has chosen, or null when they chose none. */
  openFolderPicker(): Promise<string | null>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-folder-picker': FolderPickerService;
  }
}
