import { parseWindowsOsInfo } from './windows-version.ts';

export { parseWindowsOsInfo };

/** Type of the data that a list of files has when it is dragged between our pages. */
export const INTERNAL_FILE_DATA_TRANSFER_TYPE = 'application/x-havlund-file-list';

export interface BrowserInfo {
  /** The word by which it was recognised, such as "chrome"; empty when it wasn't. */
  browser: string;
  /** "0" when unknown. */
  version: string;
  userAgent: string;
}

/**
 * Which browser a user agent names. The application's own name stands in it as well: it must never
 * hold "edge", "opt" or "opr", or it is taken for another browser.
 */
export function get_browser_info(userAgent = ownUserAgent()): BrowserInfo {
  return findBrowser(userAgent, browserPatterns);
}

/** The same, but browsers that only wrap another one, such as Opera, count as that one. */
export function parsePlainUserAgent(userAgent = ownUserAgent()): BrowserInfo {
  return findBrowser(userAgent, plainPatterns);
}

function findBrowser(userAgent: string, patterns: readonly RegExp[]): BrowserInfo {
  const text = userAgent.toLowerCase();
  for (const pattern of patterns) {
    const [, token, version] = pattern.exec(text) ?? [];
    if (!token) continue;
    const release = token === 'webkit' ? /version\/([\d.]+)/.exec(text)?.[1] : undefined;
    const browser = token === 'trident' ? 'msie' : token;
    return { browser, version: release ?? version ?? '0', userAgent };
  }
  return { browser: '', version: '0', userAgent };
}

const ipadPattern = /(ipad)/;
const wrapperPatterns = [
  /(crios)[ /]([\w.]+)/,
  /(fxios)[ /]([\w.]+)/,
  /(opt|opr|opios).*[ /]([\w.]+)/,
];
const enginePatterns = [
  /(edge)[ /]([\w.]+)/,
  /(edg)[ /]([\w.]+)/,
  /(chrome)[ /]([\w.]+)/,
  /(webkit)[ /]([\w.]+)/,
  /(opera)(?:.*version)?[ /]([\w.]+)/,
  /(msie) ([\w.]+)/,
  /(trident).* rv:([\w.]+)/,
  /^(?!.*compatible).*(mozilla)(?:.* rv:([\w.]+))?/,
];
/** Nearly all browsers name others as well, so the first match counts. */
const browserPatterns = [ipadPattern, ...wrapperPatterns, ...enginePatterns];
const plainPatterns = [ipadPattern, ...enginePatterns];

/** What pages ask about their browser. Each flag is true or absent. */
export function getBrowserConstants(userAgent = ownUserAgent()) {
  const browser_info = get_browser_info(userAgent);
  const is = (...tokens: string[]) => tokens.includes(browser_info.browser) || undefined;
  const own = ownUserAgent();
  const names = (pattern: RegExp) => pattern.test(own.toLowerCase()) || undefined;

  const ipad = is('ipad');
  const chrome = is('chrome', 'crios');
  const windows = names(/win16|winnt|windows/);
  const iphone = names(/iphone/);
  const ipod = names(/ipod/);
  const edgeChromium = () => is('edg');
  const plugins = get_plugins();
  return {
    browser_info,
    ipad,
    chrome,
    safari: is('webkit') ?? ipad,
    opera: is('opt', 'opr', 'opios', 'opera'),
    msie: is('msie'),
    edge: is('edge', 'edg', 'edgios'),
    edgeChromium,
    chromium: () => chrome ?? edgeChromium(),
    mozilla: is('fxios', 'mozilla'),
    webkit: is('webkit') ?? ipad ?? chrome,
    mac: names(/macintosh/),
    windows,
    windowsInfo: parseWindowsOsInfo(own, windows),
    iphone,
    ipod,
    iOS: ipad ?? ipod ?? iphone,
    facebookWebView: /FBAN|FBAV/.test(own) || undefined,
    browser_name: browser_info.browser,
    version: browser_info.version,
    userAgent: browser_info.userAgent,
    plugins,
    pluginNames: plugins.map(({ name }) => name),
  };
}

export const {
  browser_info,
  ipad,
  chrome,
  safari,
  opera,
  msie,
  edge,
  edgeChromium,
  chromium,
  mozilla,
  webkit,
  mac,
  windows,
  windowsInfo,
  iphone,
  ipod,
  iOS,
  facebookWebView,
  browser_name,
  version,
  userAgent,
  plugins,
  pluginNames,
} = getBrowserConstants();

export type BrowserShortName = 'chrome' | 'edge' | 'firefox' | 'msie' | 'safari' | 'other';

export function getBrowserShortName(browser = getBrowserConstants()): BrowserShortName {
  if (browser.chrome) return 'chrome';
  if (browser.edge) return 'edge';
  if (browser.mozilla) return 'firefox';
  if (browser.msie) return 'msie';
  return browser.safari ? 'safari' : 'other';
}

/** Whether a browser's flag is set and its version at least, or else at most, the threshold. */
export function checkBrowserVersion(
  flag: boolean | undefined,
  threshold: number,
  isAtLeast = true,
): boolean {
  if (!flag) return false;
  const major = Number.parseInt(version, 10);
  return isAtLeast ? major >= threshold : major <= threshold;
}

export function is_supported_mobile_browser(agent = ownUserAgent()): boolean {
  const text = agent.toLowerCase();
  return (
    Boolean(ipod || iphone) ||
    mobileBrowsers.test(text) ||
    (text.includes('mobile') && /android|firefox/.test(text))
  );
}

const mobileBrowsers =
  /tizen|bb10|netfront|googlebot-mobile|iemobile|opera mobi|microsoft office mobile|windows phone|opera mini|blackberry|nokia|ucweb|ucbrowser/;

export function is_android(agent = ownUserAgent()): boolean {
  return /android|silk/i.test(agent);
}

export function is_tablet(agent = ownUserAgent()): boolean {
  return Boolean(ipad) || (is_android(agent) && !is_supported_mobile_browser(agent));
}

export function is_mobile_or_tablet(agent = ownUserAgent()): boolean {
  return is_supported_mobile_browser(agent) || is_tablet(agent);
}

/** Whether the user can choose a whole folder of files. */
export function is_input_webkitdirectory_supported(): boolean {
  return 'webkitdirectory' in document.createElement('input') && !iOS;
}

export function get_plugins(): Plugin[] {
  return Array.from(globalThis.navigator?.plugins ?? []);
}

function ownUserAgent(): string {
  return globalThis.navigator?.userAgent ?? '';
}
