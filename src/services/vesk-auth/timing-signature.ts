import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { createMetrics } from '#runtime/metrics/metrics.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { ApiAccess } from './api-access.ts';

/** How long requests take between this machine and the cloud, as far as it is read here. */
export interface TimingSignature {
  http: readonly unknown[];
  webrtc?: unknown;
}

/** What the user's session got new when it is bound to this machine. */
export type TimingContext = keyof typeof occasions;

const occasions = {
  post_oauth: {
    metric: 'oauth',
    computed: 'RTT device signature computed successfully',
    submitted: 'RTT device signature submitted to server',
    failed: 'Failed to compute or submit RTT device signature',
  },
  token_refresh: {
    metric: 'token_refresh',
    computed: 'RTT device signature computed for token refresh',
    submitted: 'RTT device signature validated for token refresh',
    failed: 'Failed to compute or validate RTT for token refresh',
  },
};

const timeLimitMs = 30_000;

const log = tagged('service-auth');
const metrics = createMetrics('authentication');

/** Lets the cloud tell a session that has moved to another machine. Never fails. */
export async function computeAndSubmitRtt(
  context: TimingContext,
  api: ApiAccess,
  getRttSignature: () => Promise<TimingSignature>,
): Promise<void> {
  const { metric, computed, submitted, failed } = occasions[context];
  const success = { status: 'success' };
  try {
    const startTime = performance.now();
    const signature = await withTimeLimit(
      getRttSignature(),
      timeLimitMs,
      'RTT computation timed out after 30 seconds',
    );
    const durationMs = Math.round(performance.now() - startTime);
    log.infoRemoteNoPii(computed, {
      httpEndpoints: signature.http.length,
      hasWebRtc: Boolean(signature.webrtc),
      durationMs,
    });
    metrics.recordCountRemote(`${metric}/rtt_signature_compute`, 1, success);
    metrics.recordStatRemote(`${metric}/rtt_signature_duration_ms`, durationMs);

    // A refresh for it would call for the next signature.
    const client = api.connect(await api.getStoredTokenParameters());
    log.infoRemoteNoPii('computeAndSubmitRtt() - submitting RTT signature to server');
    await client.callRoute('sessionManagementVerifySession', {
      rtt_signature_json: JSON.stringify(signature),
    });
    log.infoRemoteNoPii(submitted);
    metrics.recordCountRemote(`${metric}/rtt_signature_submit`, 1, success);
  } catch (error) {
    reportLogOnlyError(ensureErrorObject(error), failed, {
      feature: 'rtt_device_binding',
      context,
    });
    metrics.recordCountRemote(`${metric}/rtt_signature`, 1, { status: 'error' });
  }
}
