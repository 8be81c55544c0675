/*
 * Ties the macOS functions of this folder together into one object, so that callers need not know
 * which program answers a call. The icon store and the tool paths are held by the closure and
 * handed on for each call: listing applications takes both, file searches take just the path of
 * mdfind, and the microphone calls take the tools. Passing other tools replaces the programs that
 * are run.
 */
import type { ApplicationIconCache } from '../application-icon-cache.ts';
import type { NativePlatform } from '../native-platform.ts';
import { findGoogleDrive } from './google-drive.ts';
import { listMacApplications } from './list-applications.ts';
import { type MacTools, macTools } from './mac-tools.ts';
import { getMacMicrophoneStatus, requestMacFolder, requestMacMicrophone } from './permissions.ts';
import { getRecentMacFiles, searchMacFiles } from './search-files.ts';

/** macOS has an index of all files and applications, and asks its users what programs may read. */
export function createMacPlatform(
  icons: Pick<ApplicationIconCache, 'find' | 'store'>,
  tools: MacTools = macTools,
): NativePlatform {
  return {
    getApplications: () => listMacApplications(icons, tools),
    searchFiles: (search) => searchMacFiles(tools.mdfind, search),
    getRecentFiles: (folders) => getRecentMacFiles(tools.mdfind, folders),
    requestFolderPermissions: (folder) => requestMacFolder(folder),
    getMicrophonePermissionStatus: () => getMacMicrophoneStatus(tools),
    requestMicrophonePermission: () => requestMacMicrophone(tools),
    getGoogleDriveLocalPath: () => findGoogleDrive(),
  };
}
