import { useEffect, useEffectEvent, useState } from 'react';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { somethingFailed$ } from '#ui/page/queries/load-again.ts';
import { type NetworkProblem, probeNetwork } from '#ui/page/queries/probe-network.ts';

const log = tagged('network-awareness');

export interface NetworkProbeOptions {
  isEnabled?: boolean;
  /** Asks the cloud at once, not only after the first interval. */
  isImmediate?: boolean;
  /** Milliseconds between two questions; 0 asks none. */
  intervalMs?: number;
  onRecovery?: () => void;
}

/**
 * What to say of the way to the cloud, if anything. It is asked again and again, and sooner while that
 * is so, since whoever waits for the network wants to know at once when it is back. `retry` takes the
 * notice away and asks now.
 */
export function useNetworkProbe({
  isEnabled = true,
  isImmediate = false,
  intervalMs = buildSettings.networkProbeIntervalMs,
  onRecovery,
}: NetworkProbeOptions): { problem: NetworkProblem | undefined; retry: () => void } {
  const [isOffline, setIsOffline] = useState(false);
  const [problem, setProblem] = useState<NetworkProblem>();
  const [retries, setRetries] = useState(0);
  const tellRecovery = useEffectEvent(() => onRecovery?.());
  useEffect(() => {
    if (!isEnabled || intervalMs <= 0) {
      setIsOffline(false);
      setProblem(undefined);
      return;
    }
    let isCurrent = true;
    const probe = async () => {
      const result = await probeNetwork();
      if (!isCurrent) return;
      const isAway = result !== 'ok';
      setIsOffline(isAway);
      setProblem(isAway ? result : undefined);
      if (isAway && !isOffline) log.warnRemoteNoPii('Network error detected');
      if (isAway || !isOffline) return;
      log.infoRemoteNoPii('Network recovered');
      tellRecovery();
    };
    if (isImmediate || retries > 0) void probe();
    // Whoever misses something on the page wants to know why.
    const failures = somethingFailed$.subscribe(probe);
    const retryMs = isOffline ? buildSettings.networkRetryIntervalMs : 0;
    const timer = setInterval(probe, retryMs || intervalMs);
    return () => {
      isCurrent = false;
      clearInterval(timer);
      failures.unsubscribe();
    };
  }, [isEnabled, isImmediate, intervalMs, isOffline, retries]);
  return {
    problem,
    retry: () => {
      setProblem(undefined);
      setRetries((count) => count + 1);
    },
  };
}
