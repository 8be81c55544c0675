import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { exitApp } from '../exit/exit-clients.ts';
import { NetworkErrorModal } from './network-error-modal.tsx';
import { useNetworkProbe } from './use-network-probe.ts';

const log = tagged('network-awareness');

export interface NetworkNoticeProps {
  /** Asks as soon as it is there, not only after a while. */
  isImmediate?: boolean;
}

/** Says that the cloud can't be reached, for as long as that is so. */
export function NetworkNotice({ isImmediate = false }: NetworkNoticeProps) {
  const { t } = useTranslation();
  const { isOffline, retry } = useNetworkProbe({ isImmediate });
  if (!isOffline) return null;
  return (
    <NetworkErrorModal
      retry={retry}
      secondaryButtonText={t('restart_vesk')}
      onSecondaryButtonClick={() => {
        log.infoRemoteNoPii('Clicked restart vesk while the network was away');
        void exitApp('restart');
      }}
    />
  );
}
