import type { Observable } from 'rxjs';
import type { LocalFilesSettings, SearchFolder } from '#services/settings/contract.ts';

/** What became of a folder that the user wanted to add. Names are those that users see. */
export type AddFolderResult =
  | { status: 'cancelled' }
  | { status: 'duplicate'; folderName: string; existingName: string }
  /** The folder lies in `parentName`, which is searched already or, denied, can't be read. */
  | {
      status: 'covered_by_system_folder' | 'covered_by_user_folder' | 'permission_denied';
      folderName: string;
      parentName: string;
    }
  | { status: 'added'; folder: SearchFolder };

/** Which folders of this machine are searched. Runs in the main process. */
export interface LocalFileSettingsService {
  /** False when nothing changed: there is no such folder, or the user doesn't let us read it. */
  toggleSystemDirEnabled(folderId: string, enabled: boolean): Promise<boolean>;
  toggleLocalFilesEnabled(enabled: boolean): Promise<void>;
  getLocalFileSettings(): Promise<LocalFilesSettings>;
  /** Lets the user choose a folder and adds it. */
  openFolderPicker(): Promise<AddFolderResult>;
  removeCustomFolder(folderId: string): Promise<void>;
  /** The settings after every change. */
  listen(): Observable<LocalFilesSettings>;
  getUserHomeDir(): Promise<string>;
  /** Where the system folders are that there are, by id: desktops name them in the user's language. */
  getSystemFolderPaths(): Promise<Record<string, string>>;
  /** The file as base64. Fails for one outside the folders that are searched. */
  readFileContentFromDisk(path: string): Promise<string>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'local-file-settings': LocalFileSettingsService;
  }
}
