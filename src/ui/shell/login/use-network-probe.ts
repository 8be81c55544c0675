import { useEffect, useState } from 'react';
import { buildSettings } from '#runtime/build-settings.ts';
import { probeNetwork } from './probe-network.ts';

/**
 * Whether the cloud can't be reached: asked again and again, and sooner while that is so, since
 * whoever waits for the network wants to know at once when it is back. `retry` asks now.
 */
export function useNetworkProbe({ isEnabled = true, isImmediate = false } = {}): {
  isOffline: boolean;
  retry: () => void;
} {
  const [isOffline, setIsOffline] = useState(false);
  const [attempt, setAttempt] = useState(isImmediate ? 1 : 0);
  useEffect(() => {
    if (!isEnabled) {
      setIsOffline(false);
      return;
    }
    let isCurrent = true;
    const probe = async () => {
      const result = await probeNetwork();
      if (isCurrent) setIsOffline(result === 'network_error');
    };
    if (attempt > 0) void probe();
    const { networkProbeIntervalMs, networkRetryIntervalMs } = buildSettings;
    const timer = setInterval(probe, isOffline ? networkRetryIntervalMs : networkProbeIntervalMs);
    return () => {
      isCurrent = false;
      clearInterval(timer);
    };
  }, [isEnabled, isOffline, attempt]);
  return { isOffline, retry: () => setAttempt((count) => count + 1) };
}
