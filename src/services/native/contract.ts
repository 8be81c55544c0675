import type { Observable } from 'rxjs';
import type { SearchFilter } from '#api/search-filter.ts';
import type { MicrophonePermission } from '#services/platform-actions/contract.ts';

/** An application that is installed on this machine. */
export interface DesktopApplication {
  name: string;
  /** What `openLocalPath` starts it by. */
  path: string;
  /** "SETTING" for a page of the system's settings. */
  type: 'APPLICATION' | 'SETTING';
  version?: string | undefined;
  /** Address of an image that pages can load. Empty without one. */
  icon: string;
  /** Schemes of the addresses that it opens, such as "mailto". */
  protocol: string[];
}

/** A file or folder. Times are milliseconds since the epoch, 0 when unknown. */
export interface LocalFileEntry {
  filename: string;
  /** The folder that it lies in. */
  path: string;
  /** What the system calls its kind, such as "pdf" or "folder"; may be empty. */
  type: string;
  /** Identifiers of its kind: MIME types or, of Apple's kind, "public.folder". */
  itemTypes: string[];
  lastUpdated: number;
  lastUsed: number;
  /** Bytes. */
  size: number;
}

/** The folders whose contents the system lets applications read only when the user agrees. */
export type GuardedFolder = 'desktop' | 'documents' | 'downloads';

/** Applications and files of this machine. Runs in a worker of its own. */
export interface PellocNativeService {
  /** One by one, at most 50, then the end. */
  searchApplications(query: string): Observable<DesktopApplication>;
  /**
   * One by one, then the end: by name or, when the system can, by content. Only in folders that the
   * user has allowed, whatever `folders` says. Never fails.
   */
  searchLocalFiles(
    query: string,
    folders?: readonly string[],
    contentSearch?: boolean,
    filters?: readonly SearchFilter[],
  ): Observable<LocalFileEntry>;
  /** One by one, at most 50, then the end. */
  searchRecentFiles(query: string): Observable<LocalFileEntry>;
  /** Asks the user where the system does. False for any other folder, and when they refuse. */
  requestFolderPermissions(folder: GuardedFolder | (string & {})): Promise<boolean>;
  /** Whether the folder can be listed. */
  checkIfHasFolderPermissions(path: string): Promise<boolean>;
  /** Where the maker's cloud storage keeps its files on this machine. `force` looks again. */
  getHavlundLocalPath(kind?: 'business' | 'personal', force?: boolean): Promise<string | null>;
  getGoogleDriveLocalPath(): Promise<string | null>;
  /** As base64. Fails for a file outside the folders that the user has allowed. */
  readFileContentFromDisk(path: string): Promise<string>;
  getMicrophonePermissionStatus(): Promise<MicrophonePermission>;
  /** The status after the user was asked, if need be. */
  requestMicrophonePermission(): Promise<MicrophonePermission>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-native': PellocNativeService;
  }
}
