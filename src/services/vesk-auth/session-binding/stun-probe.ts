import { computeRttStatistics } from './round-trip-statistics.ts';

export interface WebRtcProbeResult {
  meanLatency: number;
  jitter: number;
  /** Every sample in milliseconds, as measured. */
  pattern: number[];
  servers: string[];
  failedServers?: string[];
  timestamp: number;
}

/** How long it takes to learn the machine's public address. Nothing where there is no WebRTC. */
export async function probeStunServers(
  servers: readonly string[],
  timeoutMs: number,
): Promise<WebRtcProbeResult | undefined> {
  if (typeof globalThis.RTCPeerConnection !== 'function') return undefined;
  const pattern: number[] = [];
  const answered: string[] = [];
  const failed: string[] = [];
  for (const server of servers) {
    const samples = await measureStunServer(server, timeoutMs).catch(() => []);
    pattern.push(...samples);
    (samples.length ? answered : failed).push(server);
  }
  if (!pattern.length) return undefined;
  const { mean, jitter } = computeRttStatistics(pattern);
  return {
    meanLatency: mean,
    jitter,
    pattern,
    servers: answered,
    ...(failed.length && { failedServers: failed }),
    timestamp: Date.now(),
  };
}

export async function measureStunServer(server: string, timeoutMs: number): Promise<number[]> {
  const connection = new RTCPeerConnection({ iceServers: [{ urls: server }] });
  const samples: number[] = [];
  let start: number | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  try {
    const ended = new Promise<void>((resolve) => {
      timer = setTimeout(resolve, timeoutMs);
      connection.onicecandidate = ({ candidate }) => {
        if (!candidate) return resolve();
        if (candidate.type === 'srflx' && start !== undefined) {
          samples.push(performance.now() - start);
        }
      };
      connection.onicegatheringstatechange = () => {
        if (connection.iceGatheringState === 'complete') resolve();
      };
    });
    // Without a channel there is nothing to gather addresses for.
    connection.createDataChannel('rtt-test');
    await connection.setLocalDescription(await connection.createOffer());
    start = performance.now();
    await ended;
    return samples;
  } finally {
    clearTimeout(timer);
    connection.close();
  }
}
