import { join } from 'node:path';
import { desktopLanguages } from './desktop-languages.ts';

export interface BrowserSettings {
  /** Folder of the browser's own data: storage of the pages, caches. */
  profilePath: string;
  /** Port of our server on loopback, the only one that the browser ever talks to. */
  proxyPort: number;
  /** Pixels for each unit of a page; absent where nobody sees the windows. */
  scaleFactor: number | undefined;
  hardwareAcceleration: boolean;
  /** Flags of the pages' script engine, as on its command line. */
  scriptEngineFlags: string;
}

/** What every start of the browser needs, also one that only hands a request to the running one. */
export function commonArguments(profilePath: string): string[] {
  // The sandbox refuses to start for root; the second flag keeps the browser from saying so in a
  // bar across each window.
  const asRoot = process.getuid?.() === 0 ? ['--no-sandbox', '--test-type'] : [];
  return [`--user-data-dir=${profilePath}`, ...asRoot];
}

export function browserEnvironment(profilePath: string, display?: string): NodeJS.ProcessEnv {
  return {
    ...process.env,
    DISPLAY: display,
    // Otherwise crash reports go to the profile of the user's own browser.
    BREAKPAD_DUMP_LOCATION: join(profilePath, 'crashes'),
  };
}

export function browserArguments(settings: BrowserSettings): string[] {
  const { profilePath, proxyPort, scaleFactor, hardwareAcceleration, scriptEngineFlags } = settings;
  const languages = desktopLanguages(process.env);
  return [
    ...commonArguments(profilePath),
    '--remote-debugging-pipe',
    '--no-startup-window',
    '--no-first-run',
    '--no-default-browser-check',
    '--hide-crash-restore-bubble',
    // Otherwise the first window waits until the user has unlocked the system's key store.
    '--password-store=basic',

    // Loopback goes through the proxy too: the pages' own address exists only there.
    `--proxy-server=http://127.0.0.1:${proxyPort}`,
    '--proxy-bypass-list=<-loopback>',
    '--force-webrtc-ip-handling-policy=disable_non_proxied_udp',

    // The browser's own services. None is of use here, and each would call its maker.
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-component-extensions-with-background-pages',
    '--disable-default-apps',
    '--disable-domain-reliability',
    '--disable-extensions',
    '--disable-sync',
    '--no-pings',
    `--disable-features=${disabledFeatures.join()}`,
    `--enable-features=${enabledFeatures.join()}`,

    // A hidden window works on: it holds services, and has to be up to date when it is shown.
    '--disable-backgrounding-occluded-windows',
    '--disable-background-timer-throttling',
    '--disable-renderer-backgrounding',
    '--disable-pinch',
    // A browser without its language packs, which some systems have apart, would tell pages English.
    ...(languages.length > 0 ? [`--accept-lang=${languages.join()}`] : []),
    // Keys that are pressed before a window has drawn its page would be lost.
    '--allow-pre-commit-input',

    ...(hardwareAcceleration ? [] : ['--disable-gpu']),
    // Models can be looked at without a graphics card, too. What draws them is ours.
    '--enable-unsafe-swiftshader',
    ...(scriptEngineFlags ? [`--js-flags=${scriptEngineFlags}`] : []),
    ...(scaleFactor
      ? ['--ozone-platform=x11', `--force-device-scale-factor=${scaleFactor}`]
      : ['--headless=new']),
  ];
}

const enabledFeatures = [
  // The end of a message port is an event at its other end, as it is in Node.
  'MessagePortCloseEvent',
  // All that it ever talks to is our own server: a process of its own for that would take 30 MB.
  'NetworkServiceInProcess2',
];

const disabledFeatures = [
  'AutofillServerCommunication',
  'CertificateTransparencyComponentUpdater',
  // Searches the local network for screens.
  'DialMediaRouteProvider',
  'DnsOverHttps',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  // A process in reserve takes 40 MB and would hide which process is whose.
  'SpareRendererForSitePerProcess',
  'Translate',
];
