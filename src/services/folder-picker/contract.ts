/** Lets the user choose a folder. */
export interface FolderPickerService {
  /** Its path, or null when they chose none. */
  openFolderPicker(): Promise<string | null>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-folder-picker': FolderPickerService;
  }
}
