/*
 * Feeds user agent strings to a fresh detector and checks the browser, the system and its version,
 * which is told only for Windows.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { makeDefaultPlatformDetector } from './platform-detector.ts';

afterEach(() => vi.unstubAllGlobals());

test.each([
  ['Mozilla/5.0 (Macintosh) AppleWebKit/537 Chrome/120.0', 'chrome', 'mac', 'unknown'],
  ['Mozilla/5.0 (Windows NT 10.0) Chrome/120.0 Edg/120.0', 'edge', 'windows', '10 Unknown'],
  ['Mozilla/5.0 (Windows NT 5.2) Chrome/49.0', 'chrome', 'windows', 'XP'],
  ['Mozilla/5.0 (Windows NT 6.3) Chrome/49.0', 'chrome', 'windows', '8.1'],
  ['Mozilla/5.0 (Linux; Android 14) Chrome/120.0', 'chrome', 'android', 'unknown'],
  ['Mozilla/5.0 (iPhone) AppleWebKit/605 Version/17.0', 'safari', 'ios', 'unknown'],
  ['Mozilla/5.0 (X11; Linux) Chrome/120.0', 'chrome', 'unknown_os', 'unknown'],
])('%s', (userAgent, browser, name, version) => {
  // The stub has to stand before the detector is made, since that fetches the browser constants at
  // once and keeps them.
  vi.stubGlobal('navigator', { userAgent });
  const detector = makeDefaultPlatformDetector();
  expect(detector.detectBrowser()).toBe(browser);
  expect(detector.detectOS()).toEqual({ name: { '.tag': name }, version });
});
