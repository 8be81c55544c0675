import { useEffect, useEffectEvent, useState } from 'react';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { probeNetwork } from './probe-network.ts';

const log = tagged('network-awareness');

export interface NetworkProbeOptions {
  isEnabled?: boolean;
  /** Asks as soon as it is there, not only after a while. */
  isImmediate?: boolean;
  /** Milliseconds; 0 asks never. */
  intervalMs?: number;
  onRecovery?: () => void;
}

/**
 * Whether to say that the cloud can't be reached. It is asked again and again, and sooner while that
 * is so, since whoever waits for the network wants to know at once when it is back. `retry` takes the
 * notice away and asks now.
 */
export function useNetworkProbe({
  isEnabled = true,
  isImmediate = false,
  intervalMs = buildSettings.networkProbeIntervalMs,
  onRecovery,
}: NetworkProbeOptions): { hasNotice: boolean; retry: () => void } {
  const [isOffline, setIsOffline] = useState(false);
  const [hasNotice, setHasNotice] = useState(false);
  const [retries, setRetries] = useState(0);
  const tellRecovery = useEffectEvent(() => onRecovery?.());
  useEffect(() => {
    if (!isEnabled || intervalMs <= 0) {
      setIsOffline(false);
      setHasNotice(false);
      return;
    }
    let isCurrent = true;
    const probe = async () => {
      const isAway = (await probeNetwork()) === 'network_error';
      if (!isCurrent) return;
      setIsOffline(isAway);
      setHasNotice(isAway);
      if (isAway && !isOffline) void log.warnRemoteNoPii('Network error detected');
      if (isAway || !isOffline) return;
      void log.infoRemoteNoPii('Network recovered');
      tellRecovery();
    };
    if (isImmediate || retries > 0) void probe();
    const retryMs = isOffline ? buildSettings.networkRetryIntervalMs : 0;
    const timer = setInterval(probe, retryMs || intervalMs);
    return () => {
      isCurrent = false;
      clearInterval(timer);
    };
  }, [isEnabled, isImmediate, intervalMs, isOffline, retries]);
  return {
    hasNotice,
    retry: () => {
      setHasNotice(false);
      setRetries((count) => count + 1);
    },
  };
}
