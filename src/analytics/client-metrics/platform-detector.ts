/*
 * Tells which browser and operating system the page runs on. The browser constants are fetched
 * once, when a detector is made, and later answers draw on them; only the Android check is asked
 * anew.
 */
import {
  type BrowserShortName,
  getBrowserConstants,
  getBrowserShortName,
  is_android,
} from '#analytics/events/browser-detection.ts';
import type { OperatingSystem } from './record-request.ts';

export interface PlatformDetector {
  detectBrowser(): BrowserShortName;
  detectOS(): OperatingSystem;
}

export function makeDefaultPlatformDetector(): PlatformDetector {
  const browser = getBrowserConstants();
  return {
    detectBrowser: () => getBrowserShortName(browser),
    detectOS() {
      // The first match wins; what matches nothing, such as desktop Linux, ends as unknown_os.
      if (browser.mac) return system('mac');
      if (browser.windows) return system('windows', windowsRelease(browser.windowsInfo));
      if (is_android()) return system('android');
      return system(browser.iOS ? 'ios' : 'unknown_os');
    },
  };
}

/**
 * An undefined version takes the default too, so a Windows release that isn't recognised becomes
 * 'unknown'.
 */
function system(name: OperatingSystem['name']['.tag'], version = 'unknown'): OperatingSystem {
  return { name: { '.tag': name }, version };
}

type WindowsInfo = ReturnType<typeof getBrowserConstants>['windowsInfo'];

function windowsRelease(info: WindowsInfo): string | undefined {
  if (info.windowsXP || info.windowsXPx64) return 'XP';
  if (info.windowsVista) return 'Vista';
  if (info.windows7) return '7';
  if (info.windows8) return '8';
  if (info.windows8_1) return '8.1';
  // Browsers name later ones the same.
  return info.windows10 ? '10 Unknown' : undefined;
}
