import { sleep } from '#runtime/sleep.ts';
import { computeRttStatistics, type RttStatistics } from './round-trip-statistics.ts';

export interface HttpMeasurement {
  endpoint: string;
  /** Milliseconds. */
  rtt: number;
  /** Monotonic clock when the request started. */
  timestamp: number;
}

export interface ProbeError {
  endpoint: string;
  errorType: 'ERROR_TYPE_TIMEOUT' | 'ERROR_TYPE_NETWORK' | 'ERROR_TYPE_UNKNOWN';
  timestamp: number;
  message: string;
}

export interface HttpProbeResult {
  endpoint: string;
  measurements: HttpMeasurement[];
  errors: ProbeError[];
  statistics: RttStatistics;
}

const PAUSE_MS = 100;

/** How long small requests to one address take, one after another. Any answer counts. */
export async function probeHttpEndpoint(
  endpoint: string,
  samples: number,
  timeoutMs: number,
): Promise<HttpProbeResult> {
  const measurements: HttpMeasurement[] = [];
  const errors: ProbeError[] = [];
  for (let sample = 0; sample < samples; sample++) {
    if (sample) await sleep(PAUSE_MS);
    const timestamp = performance.now();
    const giveUp = new AbortController();
    const timer = setTimeout(() => giveUp.abort(), timeoutMs);
    try {
      const request = { method: 'HEAD', mode: 'no-cors', cache: 'no-store' } as const;
      await fetch(endpoint, { ...request, signal: giveUp.signal });
      measurements.push({ endpoint, rtt: performance.now() - timestamp, timestamp });
    } catch (error) {
      errors.push({
        endpoint,
        errorType: classifyProbeError(error),
        timestamp: performance.now(),
        message: error instanceof Error ? error.message : String(error),
      });
    } finally {
      clearTimeout(timer);
    }
  }
  const statistics = computeRttStatistics(measurements.map(({ rtt }) => rtt));
  return { endpoint, measurements, errors, statistics };
}

export function classifyProbeError(error: unknown): ProbeError['errorType'] {
  if (!(error instanceof Error)) return 'ERROR_TYPE_UNKNOWN';
  const name = error.name.toLowerCase();
  const message = error.message.toLowerCase();
  if (name === 'aborterror' || message.includes('abort')) return 'ERROR_TYPE_TIMEOUT';
  return name === 'typeerror' || /network|fetch|connection/.test(message)
    ? 'ERROR_TYPE_NETWORK'
    : 'ERROR_TYPE_UNKNOWN';
}
