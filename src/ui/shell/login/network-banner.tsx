import { SystemBanner } from '#ui/design/banner/system-banner.tsx';
import { type NetworkErrorProps, useNetworkErrorParts } from './network-error-parts.tsx';

/**
 * There is no way to the cloud while somebody is at work. Unlike `NetworkErrorModal` it leaves them the
 * keyboard, and all that can be done without the cloud.
 */
export function NetworkBanner(props: NetworkErrorProps) {
  const variants = { retry: 'outline', secondary: 'borderless' } as const;
  const { title, message, buttons } = useNetworkErrorParts(props, variants);
  return (
    <SystemBanner tone="warning" borderRadius="None" withTitle={title} withActions={buttons}>
      {message}
    </SystemBanner>
  );
}
