import { useTranslation } from '#i18n/use-translation.ts';
import { SystemBanner } from '#ui/design/banner/system-banner.tsx';
import { Button } from '#ui/design/button/button.tsx';
import type { NetworkErrorModalProps } from './network-error-modal.tsx';
import { useRefreshFlagsAtEnd } from './refresh-flags-at-end.ts';

/**
 * The same for whoever is at work: it leaves them the keyboard and all that can be done without the
 * cloud.
 */
export function NetworkBanner({
  retry,
  secondaryButtonText,
  onSecondaryButtonClick,
}: NetworkErrorModalProps) {
  const { t } = useTranslation();
  useRefreshFlagsAtEnd();
  return (
    <SystemBanner
      tone="warning"
      borderRadius="None"
      withTitle={t('network_error_title')}
      withActions={
        <>
          {secondaryButtonText && onSecondaryButtonClick && (
            <Button variant="borderless" onClick={onSecondaryButtonClick}>
              {secondaryButtonText}
            </Button>
          )}
          <Button variant="outline" onClick={retry}>
            {t('logging_in_try_again')}
          </Button>
        </>
      }
    >
      {t('network_error_message')}
    </SystemBanner>
  );
}
