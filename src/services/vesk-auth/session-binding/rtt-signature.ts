import { cloudHosts } from '#api/cloud-hosts.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { computeOnce } from './compute-once.ts';
import { type HttpProbeResult, probeHttpEndpoint } from './http-probe.ts';
import { probeStunServers, type WebRtcProbeResult } from './stun-probe.ts';

export interface RttConfig {
  httpEndpoints: readonly string[];
  stunServers: readonly string[];
  samplesPerEndpoint: number;
  enableWebRtc: boolean;
  /** Limit for each request, and for each STUN server. */
  timeoutMs: number;
}

export interface BrowserInfo {
  userAgent?: string;
  platform?: string;
  language?: string;
  hardwareConcurrency: number;
  screenResolution?: string;
  timezone: string;
}

/** The way between this machine and the cloud, by which the cloud binds a session to a device. */
export interface RttSignature {
  sessionId: string;
  webrtc?: WebRtcProbeResult;
  http: HttpProbeResult[];
  browser: BrowserInfo;
  timestamp: number;
  version: '1.0';
}

/** Measured once for each process; the overrides count for that one time. */
export const getRttSignature = computeOnce((overrides: Partial<RttConfig> = {}) =>
  computeRttSignature({ ...defaultConfig(), ...overrides }),
);

export async function computeRttSignature(config: RttConfig): Promise<RttSignature> {
  const { httpEndpoints, stunServers, samplesPerEndpoint, enableWebRtc, timeoutMs } = config;
  const random = Math.random().toString(36).slice(2, 11);
  const sessionId = `rtt_session_${Date.now().toString(36)}_${random}`;
  const probes = await Promise.all(
    httpEndpoints.map((endpoint) => probeHttpEndpoint(endpoint, samplesPerEndpoint, timeoutMs)),
  );
  const webrtc = enableWebRtc ? await probeStunServers(stunServers, timeoutMs) : undefined;
  return {
    sessionId,
    ...(webrtc && { webrtc }),
    http: probes.filter(({ measurements }) => measurements.length),
    browser: readBrowserInfo(),
    timestamp: Date.now(),
    version: '1.0',
  };
}

function defaultConfig(): RttConfig {
  const list = (text: string) => text.split(',').filter(Boolean);
  return {
    httpEndpoints: list(buildSettings.healthEndpoints).map((address) =>
      new URL(address, cloudHosts().api).toString(),
    ),
    stunServers: list(buildSettings.stunServers),
    samplesPerEndpoint: 10,
    enableWebRtc: true,
    timeoutMs: 30_000,
  };
}

function readBrowserInfo(): BrowserInfo {
  const { userAgent, platform, language, hardwareConcurrency } = globalThis.navigator ?? {};
  const { width, height } = globalThis.screen ?? {};
  return {
    userAgent,
    platform,
    language,
    hardwareConcurrency: hardwareConcurrency || 0,
    ...(width && height && { screenResolution: `${width}x${height}` }),
    timezone: Intl.DateTimeFormat().resolvedOptions().timeZone || 'unknown',
  };
}
