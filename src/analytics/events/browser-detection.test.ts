/*
 * Checks what user agents are taken for: the browser and its version, the Windows release, and
 * whether the device is a phone or a tablet. Each case passes its own string, yet the phone and
 * tablet checks also look at flags read from the browser that runs the tests. On an iPhone, iPod
 * or iPad their results would differ.
 */
import { expect, test } from 'vitest';
import {
  get_browser_info,
  getBrowserConstants,
  getBrowserShortName,
  is_mobile_or_tablet,
  is_supported_mobile_browser,
  is_tablet,
  parsePlainUserAgent,
  parseWindowsOsInfo,
} from './browser-detection.ts';

/**
 * It names AppleWebKit/537.36 itself, so agents built on it count as webkit unless an earlier
 * pattern matches.
 */
const webkit = 'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko)';

test.each([
  [`${webkit} Vesk/1.2.3 Chrome/120.0 Safari/537.36`, 'chrome', '120.0', 'chrome'],
  [`${webkit} Chrome/120.0 Safari/537.36 Edg/121.5`, 'edg', '121.5', 'edge'],
  [`${webkit} Chrome/120.0 Safari/537.36 OPR/106.1`, 'opr', '106.1', 'other'],
  [`${webkit} Version/17.0 Safari/605.1`, 'webkit', '17.0', 'safari'],
  ['Mozilla/5.0 (X11; rv:128.0) Gecko/20100101 Firefox/128.0', 'mozilla', '128.0', 'firefox'],
  ['Mozilla/5.0 (Windows NT 6.1; Trident/7.0; rv:11.0) like Gecko', 'msie', '11.0', 'msie'],
  ['Mozilla/4.0 (compatible; Somebot)', '', '0', 'other'],
])('%s', (userAgent, browser, version, shortName) => {
  // Safari's 17.0 comes from "Version/", not from AppleWebKit/537.36. The word "compatible" keeps
  // the last agent from counting as mozilla.
  expect(get_browser_info(userAgent)).toEqual({ browser, version, userAgent });
  expect(getBrowserShortName(getBrowserConstants(userAgent))).toBe(shortName);
});

test.each([
  [`${webkit} Chrome/120.0 Safari/537.36 OPR/106.1`, 'chrome', '120.0'],
  [`${webkit} CriOS/120.0 Mobile Safari/604.1`, 'webkit', '537.36'],
  [`${webkit} Chrome/120.0 Safari/537.36 Edg/121.5`, 'edg', '121.5'],
])('a wrapper counts as what it wraps: %s', (userAgent, browser, version) => {
  // CriOS is no match here, so webkit is found, and without a "Version/" the engine's 537.36 is
  // the version.
  expect(parsePlainUserAgent(userAgent)).toEqual({ browser, version, userAgent });
});

test('a flag is true or absent', () => {
  const { edge, edgeChromium, chrome } = getBrowserConstants(`${webkit} Chrome/120.0 Edg/121.5`);
  expect([edge, edgeChromium(), chrome]).toEqual([true, true, undefined]);
});

test.each([
  ['Windows NT 10.0', ['windows10', 'win8OrHigher']],
  ['Windows NT 6.1', ['windows7', 'win7OrLower']],
  ['Win 9x 4.90; Windows 98', ['windowsME', 'win7OrLower']],
  ['Windows NT; x', ['windowsNT4_0', 'win7OrLower']],
])('%s', (userAgent, flags) => {
  // Flags that aren't set are dropped, and the order of the rest counts.
  const info = Object.entries(parseWindowsOsInfo(userAgent, true));
  expect(info.filter(([, isSet]) => isSet).map(([name]) => name)).toEqual(flags);
});

test('phones and tablets are told apart', () => {
  const phone = 'Mozilla/5.0 (Linux; Android 14) Mobile Safari/537.36';
  const tablet = 'Mozilla/5.0 (Linux; Android 14) Safari/537.36';
  const kinds = [phone, tablet, webkit].map((agent) => [
    is_supported_mobile_browser(agent),
    is_tablet(agent),
    is_mobile_or_tablet(agent),
  ]);
  // Android with "Mobile" is a phone, Android without it a tablet.
  expect(kinds).toEqual([
    [true, false, true],
    [false, true, true],
    [false, false, false],
  ]);
});
