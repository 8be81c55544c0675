import { EMPTY } from 'rxjs';
import { isAutomationMode } from '#runtime/automation-mode.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMacPlatform } from './darwin/mac-platform.ts';
import { createLinuxPlatform, type LinuxPlatformOptions } from './linux/linux-platform.ts';
import { type NativePlatform, unguarded } from './native-platform.ts';
import { createWindowsPlatform } from './win32/windows-platform.ts';

const log = tagged('native/service/index');

/** What a system has to bring along, as logs name it. */
const missing = [
  'getApplications',
  'searchFiles',
  'getRecentFiles',
  'permissions check',
  'getSearchDirsFromSettings',
  'getGoogleDriveLocalPath',
] as const;

/** Fails for a system that we don't know, except where a test only wants the application to start. */
export function choosePlatform(
  platform: NodeJS.Platform,
  options: LinuxPlatformOptions,
): NativePlatform {
  switch (platform) {
    case 'darwin':
      // Of the options, macOS needs only the icon cache, while Linux takes them all.
      return createMacPlatform(options.icons);
    case 'win32':
      return createWindowsPlatform();
    case 'linux':
      return createLinuxPlatform(options);
    default: {
      // The error names only the first entry, "getApplications"; the whole list is logged in
      // automation mode alone.
      const [first] = missing;
      if (!isAutomationMode()) throw new Error(`${first} not implemented on ${platform}`);
      for (const name of missing) {
        log.warnRemoteNoPii(`${name} not implemented on ${platform}, returning no-op`);
      }
      // The spread has to stay first, since later members replace those of the same name. `EMPTY`
      // completes at once, so a search ends without results instead of leaving its subscriber
      // waiting.
      return {
        ...unguarded,
        getApplications: () => EMPTY,
        searchFiles: () => EMPTY,
        getRecentFiles: () => EMPTY,
        requestFolderPermissions: async () => false,
        getGoogleDriveLocalPath: async () => null,
      };
    }
  }
}
