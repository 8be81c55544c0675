import { type NativePlatform, unguarded } from '../native-platform.ts';
import { win32ListApplications } from './list-applications.ts';
import { getRecentWindowsFiles, searchWindowsFiles } from './search-files.ts';

/** Windows has an index of files, which only its own scripts can ask. */
export function createWindowsPlatform(): NativePlatform {
  return {
    ...unguarded,
    getApplications: () => win32ListApplications(),
    searchFiles: (search) => searchWindowsFiles(search),
    getRecentFiles: (folders) => getRecentWindowsFiles(folders),
    getGoogleDriveLocalPath: async () => null,
  };
}
