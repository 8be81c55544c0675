import { type ComponentType, createElement, type ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getJobIntervalOverride } from '#runtime/jobs/job-interval-override.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { exitApp } from '../exit/exit-clients.ts';
import { NetworkBanner } from './network-banner.tsx';
import { NetworkErrorModal } from './network-error-modal.tsx';
import type { NetworkErrorProps } from './network-error-parts.tsx';
import { type NetworkProbeOptions, useNetworkProbe } from './use-network-probe.ts';

const log = tagged('network-awareness');

/** Before the sign-in: asks at once. Gives the notice to draw, for as long as there is one. */
export function useNetworkAwarenessCheck(): ReactNode {
  return useNetworkNotice(NetworkErrorModal, { isImmediate: true }, () => {
    log.infoRemoteNoPii('Clicked restart vesk without user auth');
    void exitApp('restart');
  });
}

export interface SignedInNetworkCheckOptions
  extends Pick<NetworkProbeOptions, 'isEnabled' | 'intervalMs' | 'onRecovery'> {
  /** Without it the notice doesn't offer a restart. */
  restartVesk?: () => void;
}

/**
 * While somebody works: asks only after the first interval, as a start without the cloud shows by itself.
 * Gives the notice to draw, for as long as there is one.
 */
export function useSignedInNetworkCheck({
  restartVesk,
  ...options
}: SignedInNetworkCheckOptions): ReactNode {
  const intervalMs = getJobIntervalOverride('network-awareness-check');
  const probe = intervalMs === undefined ? options : { ...options, intervalMs };
  return useNetworkNotice(NetworkBanner, probe, restartVesk);
}

function useNetworkNotice(
  Notice: ComponentType<NetworkErrorProps>,
  options: NetworkProbeOptions,
  restartVesk?: () => void,
): ReactNode {
  const { t } = useTranslation();
  const { problem, retry } = useNetworkProbe(options);
  return (
    problem &&
    createElement(Notice, {
      problem,
      retry,
      ...(restartVesk && {
        secondaryButtonText: t('restart_vesk'),
        onSecondaryButtonClick: restartVesk,
      }),
    })
  );
}
