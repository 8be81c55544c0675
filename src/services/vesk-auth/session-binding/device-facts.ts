/** What the host tells of itself. Each fact may be missing. */
export interface DeviceFacts {
  platform?: string;
  architecture?: string;
  bitness?: '32' | '64';
  mobile?: boolean;
  languages?: readonly string[];
  timeZone?: string;
  locale?: string;
  hardwareConcurrency?: number;
  /** GiB */
  deviceMemory?: number;
  maxTouchPoints?: number;
  /**
   * Width and height are rounded to multiples of 16, and `dpr10` is ten times the pixel ratio,
   * rounded.
   */
  screen?: { width: number; height: number; dpr10: number; colorDepth: number };
  prefersDark?: boolean;
  reducedMotion?: boolean;
  /**
   * From 0, below 32 GiB, to 4, from 512 GiB on; the limits are in `toStorageBucket`.
   */
  storageBucket?: number;
  webglVendor?: string;
  webglRenderer?: string;
}

interface HighEntropyHints {
  platform?: string;
  architecture?: string;
  bitness?: string;
}

/** What the types of a page's navigator lack, or a worker's have no word for. */
interface HostNavigator {
  userAgentData?: {
    platform?: unknown;
    mobile?: unknown;
    getHighEntropyValues?(hints: string[]): Promise<HighEntropyHints>;
  };
  platform?: string;
  language?: string;
  languages?: readonly string[];
  hardwareConcurrency?: number;
  deviceMemory?: number;
  maxTouchPoints?: number;
  storage?: { estimate?(): Promise<{ quota?: number }> };
}

const GIB = 1024 ** 3;

/** Never fails: what can't be read stays out. */
export async function collectDeviceFacts(): Promise<DeviceFacts> {
  // Without a navigator an empty object takes its place, so the facts read from it are missing or
  // get their defaults.
  const host: HostNavigator = globalThis.navigator ?? {};
  const hints = await attempt(() =>
    host.userAgentData?.getHighEntropyValues?.([
      'architecture',
      'bitness',
      'fullVersionList',
      'platform',
    ]),
  );
  const format = await attempt(() => Intl.DateTimeFormat().resolvedOptions());
  const gpu = await attempt(readGpu);
  const lowEntropyPlatform = host.userAgentData?.platform;

  // An empty platform counts as missing, hence `||`. `mobile`, `languages` and `maxTouchPoints` do
  // get a value where the host is silent: false, an empty list and 0.
  const facts: DeviceFacts = {
    platform:
      hints?.platform ||
      (typeof lowEntropyPlatform === 'string' ? lowEntropyPlatform : host.platform),
    architecture: hints?.architecture,
    bitness: hints?.bitness === '32' || hints?.bitness === '64' ? hints.bitness : undefined,
    mobile: await attempt(() => host.userAgentData?.mobile === true),
    languages: (host.languages ?? (host.language ? [host.language] : [])).slice(0, 5),
    timeZone: format?.timeZone,
    locale: format?.locale,
    hardwareConcurrency:
      typeof host.hardwareConcurrency === 'number'
        ? clamp(host.hardwareConcurrency, 1, 64)
        : undefined,
    deviceMemory: host.deviceMemory,
    maxTouchPoints: typeof host.maxTouchPoints === 'number' ? host.maxTouchPoints : 0,
    screen: await attempt(readScreen),
    prefersDark: await attempt(() => matches('(prefers-color-scheme: dark)')),
    reducedMotion: await attempt(() => matches('(prefers-reduced-motion: reduce)')),
    storageBucket: toStorageBucket(
      (await attempt(() => host.storage?.estimate?.()))?.quota ?? Number.NaN,
    ),
    webglVendor: gpu?.vendor,
    webglRenderer: gpu?.renderer,
  };
  // Drops the keys of missing facts altogether; false, 0 and an empty list stay.
  return Object.fromEntries(Object.entries(facts).filter(([, value]) => value !== undefined));
}

/** Undefined when the quota, in bytes, isn't known. */
export function toStorageBucket(quota: number): number | undefined {
  // Also catches the NaN that is passed for an unread quota.
  if (!Number.isFinite(quota) || quota <= 0) return undefined;
  // The first limit above the quota gives the bucket: 100 GiB gives 1, exactly 32 GiB gives 1 too,
  // and 600 GiB is under none, so -1 becomes 4.
  const bucket = [32, 128, 256, 512].findIndex((limit) => quota / GIB < limit);
  return bucket < 0 ? 4 : bucket;
}

/**
 * NaN passes through as NaN.
 */
export function clamp(value: number, low: number, high: number): number {
  return Math.min(high, Math.max(low, value));
}

async function attempt<Value>(
  read: () => Value | Promise<Value>,
): Promise<Awaited<Value> | undefined> {
  try {
    // The `await` matters: without it a rejected promise would escape the `catch` and reach the
    // caller.
    return await read();
  } catch {
    return undefined;
  }
}

function matches(query: string): boolean | undefined {
  // Hosts without `matchMedia`, such as workers, give no answer rather than false.
  return typeof globalThis.matchMedia === 'function' ? matchMedia(query).matches : undefined;
}

function readScreen(): DeviceFacts['screen'] {
  const { width, height, colorDepth } = globalThis.screen ?? {};
  const numbers = [width, height, colorDepth];
  // One missing number drops the whole screen, as in a worker, which has none.
  if (!numbers.every((number) => typeof number === 'number')) return undefined;
  // 1366 becomes 1360, and 1080 becomes 1088.
  const to16 = (pixels: number) => Math.round(pixels / 16) * 16;
  return {
    width: to16(width),
    height: to16(height),
    dpr10: Math.round((globalThis.devicePixelRatio || 1) * 10),
    colorDepth,
  };
}

function readGpu(): { vendor: string; renderer: string } | undefined {
  // A worker has no document, so the offscreen canvas is tried first; with neither, the optional
  // calls below lead to undefined.
  const canvas =
    typeof OffscreenCanvas === 'function'
      ? new OffscreenCanvas(1, 1)
      : globalThis.document?.createElement('canvas');
  const gl = canvas?.getContext('webgl') as WebGLRenderingContext | null | undefined;
  if (!gl) return undefined;
  // Without this extension the general vendor and renderer names are read instead.
  const names = gl.getExtension('WEBGL_debug_renderer_info');
  return {
    vendor: String(gl.getParameter(names?.UNMASKED_VENDOR_WEBGL ?? gl.VENDOR)),
    renderer: String(gl.getParameter(names?.UNMASKED_RENDERER_WEBGL ?? gl.RENDERER)),
  };
}
