import { type ComponentProps, useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { refreshAllFeatureValues } from '#runtime/flags/client.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import type { NetworkProblem } from '#ui/page/queries/probe-network.ts';

const log = tagged('network-awareness');

export interface NetworkErrorProps {
  /** What is wrong; the network unless it is said. */
  problem?: NetworkProblem;
  retry: () => void;
  secondaryButtonText?: string;
  onSecondaryButtonClick?: () => void;
}

type Variant = ComponentProps<typeof Button>['variant'];

/** What every notice says and offers while there is no way to a cloud that works. */
export function useNetworkErrorParts(
  {
    problem = 'network_error',
    retry,
    secondaryButtonText,
    onSecondaryButtonClick,
  }: NetworkErrorProps,
  variants: { retry: Variant; secondary: Variant },
) {
  const { t } = useTranslation();
  useRefreshFlagsAtEnd();
  const isNetwork = problem === 'network_error';
  return {
    title: t(isNetwork ? 'network_error_title' : 'fatal_error_modal_default_title'),
    message: t(isNetwork ? 'network_error_message' : 'search_failed_subtitle'),
    buttons: (
      <>
        {secondaryButtonText && onSecondaryButtonClick && (
          <Button variant={variants.secondary} onClick={onSecondaryButtonClick}>
            {secondaryButtonText}
          </Button>
        )}
        <Button variant={variants.retry} onClick={retry}>
          {t('logging_in_try_again')}
        </Button>
      </>
    ),
  };
}

/** When the notice goes away, there is a way to the cloud again. */
function useRefreshFlagsAtEnd(): void {
  useEffect(
    () => () => {
      log.debug(
        'The notice is getting hidden, network is back online, refreshing feature values...',
      );
      refreshAllFeatureValues().catch((error: unknown) => {
        const text = 'Failed to refresh feature values after coming back online';
        log.errorRemoteNoPii(text, error);
      });
    },
    [],
  );
}
