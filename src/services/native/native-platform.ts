import type { Observable } from 'rxjs';
import type { MicrophonePermission } from '#services/platform-actions/contract.ts';
import type { DesktopApplication, LocalFileEntry } from './contract.ts';
import type { FileSearch } from './file-search.ts';

/** What differs from system to system. Streams stop their work when nobody listens. */
export interface NativePlatform {
  /** All applications that are installed, then the end. */
  getApplications(): Observable<DesktopApplication>;
  /** Tells when there may be others. Where it is absent, they are listed from time to time. */
  followApplications?(): Observable<void>;
  searchFiles(search: FileSearch): Observable<LocalFileEntry>;
  /** Files that were used last in these folders and below them, the newest first. */
  getRecentFiles(folders: readonly string[]): Observable<LocalFileEntry>;
  /** Whether a recent file is still there. Where it is absent, its drive is asked. */
  isKnown?(file: LocalFileEntry): boolean;
  /** True at once where the system guards no folders. */
  requestFolderPermissions(folder: string): Promise<boolean>;
  getMicrophonePermissionStatus(): Promise<MicrophonePermission>;
  requestMicrophonePermission(): Promise<MicrophonePermission>;
  getGoogleDriveLocalPath(): Promise<string | null>;
}

/** Permissions on systems that ask nobody. */
export const unguarded: Pick<
  NativePlatform,
  'requestFolderPermissions' | 'getMicrophonePermissionStatus' | 'requestMicrophonePermission'
> = {
  requestFolderPermissions: async () => true,
  getMicrophonePermissionStatus: async () => 'authorized',
  requestMicrophonePermission: async () => 'authorized',
};
